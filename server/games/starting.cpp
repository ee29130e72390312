// Starting games: with a chosen player, or with whom a search finds.
#include "protocol/chess.pb.h"
#include "server/notices.h"
#include "server/world.h"

namespace server {

using namespace protodata;

namespace {

constexpr int kTurnTimeControl = 13;
constexpr int kBotTimeControl = 5;  // its row in the table "General"
// Who searches for so many seconds gets a made-up opponent.
constexpr std::int64_t kLiveSearch = 4, kDailySearch = 8;

GameInfoData NewTurnGame(World& world, Uid uid, Uid other) {
    const bool white = world.random() % 2 == 0;
    GameInfoData game =
        world.games.Create(white ? uid : other, white ? other : uid, other == kBot ? FRIENDAI : FRIEND,
                           other == kBot ? world.tables.General(kBotTimeControl) : kTurnTimeControl);
    game.set_invitateuid(uid);
    world.games.Save(game);
    return game;
}

// With a friend, with the opponent of an earlier game, or with the bot.
Error StartWithPlayer(World& world, Uid uid, Uid other, S2C_7_start_game_data& reply) {
    if (uid == other) return CODE_122_CANT_GAME_FOR_SELF;
    if (other != kBot && !world.players.Find(other)) return CODE_64_ACCOUNT_IS_NULL;
    for (GameInfoData& game : world.games.Running(uid)) {
        if (IsOver(game) || game.waittimemodule() != FRIEND_TIME || OpponentOf(game, uid) != other) continue;
        *reply.mutable_gamedata() = std::move(game);
        return CODE_15_HAVE_GAME_BY_TARGET_NOW;
    }
    const GameInfoData game = NewTurnGame(world, uid, other);
    *reply.mutable_gamedata() = world.games.SeenBy(uid, game);
    if (other == kBot) return kOk;
    S2C_47_new_game_notify started;
    started.set_uid(game.uid());
    started.set_opponentuid(uid);
    started.set_opponentname(world.players.Get(uid).nickname());
    started.set_invitationtime(world.now());
    *started.mutable_gamedata() = world.games.SeenBy(other, game);
    if (world.presence.IsOnline(other)) {
        world.presence.Notify(other, started);
    } else {
        KeepNotice<S2C_65_get_new_game_notify_history>(world, other, started);
    }
    return kOk;
}

// Rock beats scissors, scissors beat paper, paper beats rock; who wins plays white.
bool BeatsOrDraws(HandType own, HandType other, bool draw) {
    if (own == other || own == RAND || other == RAND) return draw;
    return (own == STONE && other == SCISSORS) || (own == SCISSORS && other == CLOTH) ||
           (own == CLOTH && other == STONE);
}

int LiveTimeControl(World& world, GameType type) {
    const std::string mode = type == FAST ? "Fast" : type == BOSS ? "Boss" : "Slow";
    std::vector<int> controls;
    for (const auto& row : world.tables["LiveTimeChance"]) {
        if (row.at("mode") == mode) controls.push_back(row.at("cid"));
    }
    return controls.at(world.random() % controls.size());
}

struct Search {
    Uid player;
    GameType type;
    HandType hand;
    std::int64_t due;  // when a made-up player may join
};

void Meet(World& world, const Search& own, const Search& other) {
    for (const Uid player : {own.player, other.player})
        world.database.Do("DELETE FROM searches WHERE player = ?", player);
    GameInfoData game;
    if (own.type == FRIEND) {
        game = NewTurnGame(world, own.player, other.player);
        for (const Uid uid : {own.player, other.player}) {
            UserData player = world.players.Get(uid);
            player.set_indailymatch(false);
            world.players.Save(player);
        }
    } else {
        const bool white = BeatsOrDraws(own.hand, other.hand, world.random() % 2 == 0);
        const Search& whiteSide = white ? own : other;
        const Search& blackSide = white ? other : own;
        game = world.games.Create(whiteSide.player, blackSide.player, own.type,
                                  LiveTimeControl(world, own.type));
        game.set_whitehand(whiteSide.hand);
        game.set_blackhand(blackSide.hand);
        world.games.Save(game);
    }
    for (const Uid player : {own.player, other.player}) {
        S2C_77_match_over_notify found;
        *found.mutable_gamedata() = world.games.SeenBy(player, game);
        world.presence.Notify(player, found);
    }
}

// A made-up player of about the same rating, if possible one whom the player does not play already.
Uid FindMadeUpPlayer(World& world, const Search& search) {
    const UserData self = world.players.Get(search.player);
    std::set<Uid> busy;
    for (const GameInfoData& game : world.games.Running(search.player))
        busy.insert(OpponentOf(game, search.player));
    std::vector<std::pair<float, Uid>> candidates;
    auto rows = world.database.Ask("SELECT data FROM made_up");
    while (rows.Next()) {
        const UserData other = rows.Parse<UserData>(0);
        const float distance =
            search.type == FAST ? other.fastelo() - self.fastelo() : other.slowelo() - self.slowelo();
        candidates.emplace_back(std::abs(distance) + (busy.contains(other.uid()) ? 10'000.f : 0.f),
                                other.uid());
    }
    std::sort(candidates.begin(), candidates.end());
    return candidates.at(world.random() % std::min<std::size_t>(5, candidates.size())).second;
}

void RunSearches(World& world) {
    std::vector<Search> searches;
    auto rows = world.database.Ask("SELECT player, type, hand, due FROM searches ORDER BY due");
    while (rows.Next())
        searches.push_back({rows.Int(0), static_cast<GameType>(rows.Int(1)),
                            static_cast<HandType>(rows.Int(2)), rows.Int(3)});

    // Players who search for the same meet at once.
    std::map<GameType, Search> waiting;
    for (const Search& search : searches) {
        if (const auto match = waiting.extract(search.type)) {
            Meet(world, match.mapped(), search);
        } else {
            waiting.emplace(search.type, search);
        }
    }
    for (const auto& [type, search] : waiting) {
        if (search.due > world.now()) continue;
        const auto hand = static_cast<HandType>(SCISSORS + world.random() % 3);
        Meet(world, search, {FindMadeUpPlayer(world, search), type, hand, 0});
    }
}

void StartClock(World& world, GameInfoData& game, Uid confirmer) {
    game.set_waitouttime(world.now() + game.whitetimeremaining());
    world.games.Save(game);
    S2C_331_confirm_game_start_notify started;
    started.set_uid(game.uid());
    started.set_whitetimeremaining(game.whitetimeremaining());
    started.set_blacktimeremaining(game.blacktimeremaining());
    started.set_nowtime(world.now());
    started.set_outtime(game.waitouttime());
    world.presence.Notify(OpponentOf(game, confirmer), started);
}

Error Decline(World& world, Uid uid, std::int64_t gameUid) {
    const auto game = world.games.Find(gameUid);
    if (!game || !Plays(*game, uid)) return CODE_115_NOT_SELF_GAME;
    if (game->waittimemodule() != FRIEND_TIME) return CODE_45_ONLY_FRIEND_GAME_DECLINCE_MATCH;
    if (game->invitateuid() == uid) return CODE_44_ONLY_BE_INVITED_DECLINCE_MATCH;
    if (IsOver(*game)) return CODE_16_GAME_IS_OVER;
    world.games.Remove(gameUid);
    S2C_125_decline_match_notify declined;
    declined.set_uid(gameUid);
    world.presence.Notify(OpponentOf(*game, uid), declined);
    return kOk;
}

}  // namespace

void AnswerStarting(World& world) {
    world.database.Do(R"(CREATE TABLE IF NOT EXISTS searches (
        player INTEGER PRIMARY KEY, type INTEGER, hand INTEGER, due INTEGER))");
    const auto search = [&world](Uid player, GameType type, HandType hand, std::int64_t seconds) {
        world.database.Do("REPLACE INTO searches (player, type, hand, due) VALUES (?, ?, ?, ?)", player, type,
                          hand, world.now() + seconds);
    };

    Requests& requests = world.requests;
    requests.On(
        [&world](const Caller& caller, const C2S_6_start_game_data& request, S2C_7_start_game_data& reply) {
            return StartWithPlayer(world, caller.uid, request.targetuid(), reply);
        });
    requests.On([&world](const Caller& caller, const C2S_122_decline_match& request, S2C_123_decline_match&) {
        return Decline(world, caller.uid, request.uid());
    });

    requests.On(
        [&world, search](const Caller& caller, const C2S_70_start_match& request, S2C_71_start_match& reply) {
            if (request.type() != SLOW && request.type() != FAST && request.type() != BOSS)
                return CODE_1_DATA_NULL;
            search(caller.uid, request.type(), request.hand(), kLiveSearch);
            reply.set_matchid(caller.uid);
            reply.set_startmatchtime(world.now());
            return kOk;
        });
    requests.On(
        [&world](const Caller& caller, const C2S_198_change_match_hand& request, S2C_199_change_match_hand&) {
            world.database.Do("UPDATE searches SET hand = ? WHERE player = ?", request.hand(), caller.uid);
            return kOk;
        });
    requests.On([&world](const Caller& caller, const C2S_74_cannel_match&, S2C_75_cannel_match&) {
        world.database.Do("DELETE FROM searches WHERE player = ? AND type != ?", caller.uid, FRIEND);
        return kOk;
    });
    requests.On(
        [&world, search](const Caller& caller, const C2S_426_start_daily_match&, S2C_427_start_daily_match&) {
            UserData player = world.players.Get(caller.uid);
            player.set_indailymatch(true);
            world.players.Save(player);
            search(caller.uid, FRIEND, RAND, kDailySearch);
            return kOk;
        });

    requests.On([&world](const Caller& caller, const C2S_328_confirm_game_start& request,
                         S2C_329_confirm_game_start& reply) {
        auto game = world.games.Find(request.uid());
        if (!game || !Plays(*game, caller.uid)) return CODE_115_NOT_SELF_GAME;
        if (game->waitouttime() == 0) StartClock(world, *game, caller.uid);
        reply.set_uid(game->uid());
        reply.set_whitetimeremaining(game->whitetimeremaining());
        reply.set_blacktimeremaining(game->blacktimeremaining());
        reply.set_nowtime(world.now());
        reply.set_outtime(game->waitouttime());
        return kOk;
    });

    world.players.onErased.push_back(
        [&world](Uid uid) { world.database.Do("DELETE FROM searches WHERE player = ?", uid); });
    world.everySecond.push_back([&world] { RunSearches(world); });
}

}  // namespace server
