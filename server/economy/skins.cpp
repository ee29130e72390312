// The skins that players collect and wear.
#include "server/economy/skins.h"

#include <limits>

#include "protocol/chess.pb.h"
#include "server/economy/quests.h"
#include "server/world.h"

namespace server {

using namespace protodata;

namespace {

constexpr int kFirstHand = 500001, kFirstWhite = 400001, kFirstBlack = 400002;
constexpr int kMostEmotes = 9;
constexpr const char* kTables[] = {"PieceSkin", "HandsSkin", "EmoteSkin"};

bool IsUnlocked(const S2C_87_get_skin_list& skins, int cid, int phase) {
    return std::ranges::any_of(skins.skinlist(), [&](const AccountSkinData& skin) {
        return skin.cid() == cid && std::ranges::count(skin.unlockstatuslist(), phase) > 0;
    });
}

// The shards at which a phase can be unlocked, or nothing when there is no such phase.
std::optional<int> ShardsNeeded(const World& world, int cid, int phase) {
    for (const char* table : kTables) {
        for (const auto& row : world.tables[table]) {
            if (row.at("skin_id") == cid && row.value("unlock_phase", 1) == phase)
                return row.at("unlock").get<int>();
        }
    }
    return std::nullopt;
}

// The first visits to the collection unlock these without shards.
bool IsGift(int cid, int phase) {
    return cid == kFirstHand || (cid == kFirstWhite && phase == 2);
}

Error Unlock(World& world, Uid uid, int cid, int phase) {
    auto skins = world.players.Load<S2C_87_get_skin_list>(uid);
    const auto needed = ShardsNeeded(world, cid, phase);
    AccountSkinData& skin = SkinIn(skins, cid);
    if (!needed || (skin.chips() < *needed && !IsGift(cid, phase))) return CODE_33_SELECT_NO_UNLOCK_SKIN;
    skin.add_unlockstatuslist(phase);
    world.players.Store(uid, skins);
    UserData player = world.players.Get(uid);
    player.set_totalcollection(CollectionOf(world, uid).total);
    world.players.Save(player);
    return kOk;
}

// Only piece sets have a colour.
bool IsKind(const World& world, int cid, const char* table, const char* colour = "") {
    return std::ranges::any_of(world.tables[table], [&](const auto& row) {
        return row.at("skin_id") == cid && row.value("color", "") == colour;
    });
}

Error Wear(World& world, Uid uid, const SkinData& skin) {
    const auto owned = world.players.Load<S2C_87_get_skin_list>(uid);
    if (!IsKind(world, skin.whitepiece(), "PieceSkin", "W") ||
        !IsKind(world, skin.blackpiece(), "PieceSkin", "B") || !IsKind(world, skin.hand(), "HandsSkin"))
        return CODE_33_SELECT_NO_UNLOCK_SKIN;
    if (!IsUnlocked(owned, skin.hand(), skin.handphase()) ||
        !IsUnlocked(owned, skin.whitepiece(), skin.whitepiecephase()) ||
        !IsUnlocked(owned, skin.blackpiece(), skin.blackpiecephase()))
        return CODE_33_SELECT_NO_UNLOCK_SKIN;
    if (skin.emotelist_size() > kMostEmotes) return CODE_50_SELECT_EMOTE_MAX;
    for (const int emote : skin.emotelist()) {
        // Its shards unlock an emote, also those that came while the player was away.
        if (!IsKind(world, emote, "EmoteSkin") ||
            (!IsUnlocked(owned, emote, 1) && Unlock(world, uid, emote, 1) != kOk))
            return CODE_33_SELECT_NO_UNLOCK_SKIN;
    }
    const SkinData before = world.players.Load<SkinData>(uid);
    world.players.Store(uid, skin);
    // Each phase is a hand of its own look.
    if (before.hand() != skin.hand() || before.handphase() != skin.handphase())
        CountForQuests(world, uid, "Collection", "Hand");
    if (before.hand() == skin.hand()) return kOk;
    for (const auto& hear : world.onNewHand) hear(uid);
    return kOk;
}

}  // namespace

std::vector<int> AllSkins(const World& world) {
    std::vector<int> skins;
    for (const char* table : kTables) {
        for (const auto& row : world.tables[table]) skins.push_back(row.at("skin_id"));
    }
    skins.erase(std::unique(skins.begin(), skins.end()), skins.end());
    return skins;
}

std::vector<int> CollectableSkins(const World& world) {
    auto skins = AllSkins(world);
    std::erase_if(skins,
                  [&](int cid) { return !HasPhaseBetween(world, cid, 0, std::numeric_limits<int>::max()); });
    return skins;
}

bool HasPhaseBetween(const World& world, int cid, int before, int after) {
    for (const char* table : kTables) {
        for (const auto& row : world.tables[table]) {
            const int needed = row.at("unlock");
            if (row.at("skin_id") == cid && needed > before && needed <= after) return true;
        }
    }
    return false;
}

AccountSkinData& SkinIn(S2C_87_get_skin_list& skins, int cid) {
    for (AccountSkinData& skin : *skins.mutable_skinlist()) {
        if (skin.cid() == cid) return skin;
    }
    AccountSkinData& skin = *skins.add_skinlist();
    skin.set_cid(cid);
    return skin;
}

Collection CollectionOf(const World& world, Uid uid) {
    const auto skins = world.players.Load<S2C_87_get_skin_list>(uid);
    int allUnlocked = 0, allPhases = 0;
    const auto share = [&](const char* table, const char* colour) {
        int unlocked = 0, phases = 0;
        for (const auto& row : world.tables[table]) {
            if (row.value("color", "") != colour) continue;
            ++phases;
            unlocked += IsUnlocked(skins, row.at("skin_id"), row.value("unlock_phase", 1));
        }
        allUnlocked += unlocked;
        allPhases += phases;
        return phases == 0 ? 0 : static_cast<float>(unlocked) / static_cast<float>(phases);
    };
    Collection collection{share("PieceSkin", "W"), share("PieceSkin", "B"), share("HandsSkin", ""),
                          share("EmoteSkin", ""), 0};
    collection.total = static_cast<float>(allUnlocked) / static_cast<float>(allPhases);
    return collection;
}

void AnswerSkins(World& world) {
    Requests& requests = world.requests;
    requests.On([&world](const Caller& caller, const C2S_52_select_skin& request, S2C_53_select_skin&) {
        return Wear(world, caller.uid, request.skin());
    });
    requests.On([&world](const Caller& caller, const C2S_54_get_select_skin&, S2C_55_get_select_skin& reply) {
        *reply.mutable_skin() = world.players.Load<SkinData>(caller.uid);
        return kOk;
    });
    requests.On([&world](const Caller& caller, const C2S_86_get_skin_list&, S2C_87_get_skin_list& reply) {
        reply = world.players.Load<S2C_87_get_skin_list>(caller.uid);
        return kOk;
    });
    requests.On([&world](const Caller& caller, const C2S_380_set_skin_unlock_status& request,
                         S2C_381_set_skin_unlock_status&) {
        const auto skins = world.players.Load<S2C_87_get_skin_list>(caller.uid);
        if (IsUnlocked(skins, request.cid(), request.unlockstatus())) return kOk;
        const Error error = Unlock(world, caller.uid, request.cid(), request.unlockstatus());
        if (error == kOk) CountForQuests(world, caller.uid, "Collection", "Unlock");
        return error;
    });

    world.players.onNewPlayer.push_back([&world](const UserData& player) {
        SkinData skin;
        skin.set_hand(kFirstHand);
        skin.set_handphase(1);
        skin.set_whitepiece(kFirstWhite);
        skin.set_whitepiecephase(1);
        skin.set_blackpiece(kFirstBlack);
        skin.set_blackpiecephase(1);
        for (const int cid : {kFirstHand, kFirstWhite, kFirstBlack}) Unlock(world, player.uid(), cid, 1);
        for (const auto& row : world.tables["EmoteSkin"]) {
            if (row.at("unlock") != 0) continue;
            Unlock(world, player.uid(), row.at("skin_id"), 1);
            skin.add_emotelist(row.at("skin_id"));
        }
        world.players.Store(player.uid(), skin);
    });
}

}  // namespace server
