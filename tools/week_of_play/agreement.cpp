#include "tools/week_of_play/agreement.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <map>

#include "chess/records/playing_game_repository.h"
#include "economy/market/luck_cat_service.h"
#include "economy/quests/quest_repository.h"
#include "economy/skins/skin_repository.h"
#include "framework/braxel.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"
#include "player/player_repository.h"
#include "social/friends/friends_repository.h"
#include "social/squads/squad_repository.h"
#include "social/squads/squad_service.h"

using namespace braxel;
using namespace protodata;

namespace {

using Holdings = std::map<std::string, std::string>;

std::string Text(const UserData& player) {
    return fmt::format(
        "{} coins, {} gems, {} experience, ratings {:.2f} and {:.2f}, named {}, at puzzle {}-{}-{}",
        player.coins(), player.diamonds(), player.exp(), player.slowelo(), player.fastelo(),
        player.nickname(), player.bosstier(), player.bossstage(), player.bosspuzzle());
}

void Add(Holdings& holdings, const AccountSkinData& skin) {
    if (skin.chips() == 0 && skin.unlockstatuslist().empty()) return;
    std::vector<int> phases(skin.unlockstatuslist().begin(), skin.unlockstatuslist().end());
    std::ranges::sort(phases);
    holdings[fmt::format("skin {}", skin.cid())] =
        fmt::format("{} shards, phases {}", skin.chips(), fmt::join(phases, " "));
}

void Add(Holdings& holdings, const QuestEntity& quest) {
    holdings[fmt::format("quest {}", quest.Uid.Value())] =
        fmt::format("{}: {} done, completed {}, claimed {}", quest.Cid.Value(), quest.Progress.Value(),
                    quest.Completed.Value(), quest.RewardGetted.Value());
}

void Add(Holdings& holdings, const GameEntity& game) {
    // Games whose reward was fetched stay on the device until the lobby has shown them.
    if (game.IsReward) return;
    holdings[fmt::format("game {}", game.GameID.Value())] =
        fmt::format("{} [{}]", OutcomeType_Name(game.Outcome.Value()), game.PGN.Value());
}

void Add(Holdings& holdings, const SquadData& squad) {
    if (squad.uid() == SquadRepository::kGlobalChat) return;
    holdings[fmt::format("squad {}", squad.uid())] =
        fmt::format("{}, \"{}\", {} members", squad.name(), squad.motto(), squad.memberlist_size());
}

Holdings OnDevice() {
    Holdings holdings;
    const PlayerEntity& player = *PlayerRepository::Instance().Get();
    UserData data;
    data.set_coins(player.Gold);
    data.set_diamonds(player.Diamonds);
    data.set_exp(player.Exp);
    data.set_slowelo(player.SlowElo);
    data.set_fastelo(player.FastElo);
    data.set_nickname(player.NickName.Value());
    data.set_bosstier(player.BossTier);
    data.set_bossstage(player.BossStage);
    data.set_bosspuzzle(player.BossPuzzle - 1);  // the server counts those that are solved
    holdings["player"] = Text(data);
    for (const auto& [cid, skin] : SkinRepository::Instance().m_SkinData) Add(holdings, skin);
    for (const auto& quest : QuestRepository::Instance().m_QuestList) Add(holdings, *quest);
    for (const auto& [id, game] : PlayingGameRepository::Instance().Games()) Add(holdings, *game);
    for (const auto& squad : SquadRepository::Instance().list_squads) Add(holdings, *squad);
    return holdings;
}

Holdings OnServer(engine::Driver& driver) {
    Holdings holdings;
    int open = 0;
    const auto ask = [&]<class Request, class Reply>(Request request, void (*read)(Holdings&, const Reply&)) {
        ++open;
        NetworkMgr::Instance().Send(
            request,
            [&, read](const Reply& reply) {
                read(holdings, reply);
                --open;
            },
            [&](Error) { --open; });
    };
    ask(
        SignedRequest<C2S_30_get_account_data>(),
        +[](Holdings& all, const S2C_31_get_account_data& reply) { all["player"] = Text(reply.userdata()); });
    ask(
        SignedRequest<C2S_86_get_skin_list>(), +[](Holdings& all, const S2C_87_get_skin_list& reply) {
            for (const auto& skin : reply.skinlist()) Add(all, skin);
        });
    ask(
        SignedRequest<C2S_366_get_quest_status>(), +[](Holdings& all, const S2C_367_get_quest_status& reply) {
            for (const auto& quest : reply.questlist()) Add(all, QuestEntity(quest));
        });
    ask(
        SignedRequest<C2S_8_get_game_list>(), +[](Holdings& all, const S2C_9_get_game_list& reply) {
            const std::int64_t uid = PlayerRepository::Instance().Get()->UID;
            for (const auto& game : reply.gamelist()) Add(all, GameEntity(game, uid));
        });
    ask(
        SignedRequest<C2S_244_get_squad_list>(), +[](Holdings& all, const S2C_245_get_squad_list& reply) {
            for (const auto& squad : reply.squadlist()) Add(all, squad);
        });
    driver.StepUntil([&] { return open == 0; }, 60);
    if (open > 0) throw std::runtime_error("the server doesn't say what it holds");
    return holdings;
}

std::vector<std::string> Compare(const Holdings& device, const Holdings& server) {
    std::vector<std::string> found;
    const auto value = [](const Holdings& holdings, const std::string& name) {
        const auto entry = holdings.find(name);
        return entry == holdings.end() ? "nothing" : entry->second;
    };
    Holdings all = device;
    all.insert(server.begin(), server.end());
    for (const auto& [name, held] : all) {
        const std::string here = value(device, name), there = value(server, name);
        if (here != there) found.push_back(fmt::format("{}: device {}; server {}", name, here, there));
    }
    return found;
}

}  // namespace

std::vector<std::string> Differences(engine::Driver& driver) {
    std::vector<std::string> found;
    // News that is on its way makes a difference for a moment.
    for (int i = 0; i < 5; ++i) {
        const Holdings server = OnServer(driver);
        found = Compare(OnDevice(), server);
        if (found.empty()) break;
        driver.StepSeconds(1);
    }
    return found;
}

std::string WhatIsKnown() {
    std::string known;
    for (const auto& [name, held] : OnDevice()) known += name + held;
    for (const auto& squad : SquadRepository::Instance().list_squads) {
        const auto* chat = Braxel::SquadService().GetSquadMessageListWithUid(squad->uid());
        known += fmt::format(" {} said", chat ? chat->messages.size() : 0);
    }
    const PlayerEntity& player = *PlayerRepository::Instance().Get();
    known += fmt::format(" news in the market {}, in squads {}", player.Market.Value(), player.Squad.Value());
    const FriendsRepository& friends = FriendsRepository::Instance();
    known += fmt::format(" {} friends, {} ask, {} proposed", friends.m_FriendLists.Count(),
                         friends.m_FriendRequests.Count(), friends.m_RecommendLists.Count());
    for (const LuckCatType bank : {LuckCatType::Piggy, LuckCatType::LuckCat, LuckCatType::SubLuckCat})
        known += fmt::format(" full {}", Braxel::LuckCatService().IsCanGet(bank));
    return known;
}
