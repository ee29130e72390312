// The skins that players collect and wear.
#include "server/economy/skins.h"

#include <map>

#include "protocol/chess.pb.h"
#include "protocol/free_phases.h"
#include "protocol/limits.h"
#include "server/economy/quests.h"
#include "server/world/notices.h"
#include "server/world/world.h"

namespace server {

using namespace protodata;

namespace {

constexpr const char* kTables[] = {"PieceSkin", "HandsSkin", "EmoteSkin"};

bool IsUnlocked(const S2C_87_get_skin_list& skins, int cid, int phase) {
    return std::ranges::any_of(skins.skinlist(), [&](const AccountSkinData& skin) {
        return skin.cid() == cid && std::ranges::count(skin.unlockstatuslist(), phase) > 0;
    });
}

// Returns the phases of a skin, with the number of shards that each requires.
std::map<int, int> PhasesOf(const World& world, int cid) {
    std::map<int, int> phases;
    for (const char* table : kTables) {
        for (const auto& row : world.tables[table]) {
            if (row.at("skin_id") == cid) phases[row.value("unlock_phase", 1)] = row.at("unlock");
        }
    }
    return phases;
}

Error Unlock(World& world, Uid uid, int cid, int phase) {
    auto skins = world.players.Load<S2C_87_get_skin_list>(uid);
    const auto phases = PhasesOf(world, cid);
    const auto wanted = phases.find(phase);
    if (wanted == phases.end()) return CODE_33_SELECT_NO_UNLOCK_SKIN;
    AccountSkinData& skin = SkinIn(skins, cid);
    if (IsFreePhase(cid, phase)) {
        const int before = wanted == phases.begin() ? 0 : std::prev(wanted)->second;
        skin.set_chips(skin.chips() + wanted->second - before);
    } else if (skin.chips() < wanted->second) {
        return CODE_33_SELECT_NO_UNLOCK_SKIN;
    }
    skin.add_unlockstatuslist(phase);
    world.players.Store(uid, skins);
    UserData player = world.players.Get(uid);
    player.set_totalcollection(CollectionOf(world, uid).total);
    world.players.Save(player);
    return kOk;
}

// Unlocks emotes that have enough shards. Clients do the same while they are connected.
void UnlockEmotes(World& world, Uid uid) {
    const auto skins = world.players.Load<S2C_87_get_skin_list>(uid);
    for (const AccountSkinData& skin : skins.skinlist()) {
        if (skin.cid() < kFirstEmote || IsUnlocked(skins, skin.cid(), 1)) continue;
        if (Unlock(world, uid, skin.cid(), 1) == kOk) CountForQuests(world, uid, "Collection", "Unlock");
    }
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
    if (skin.emotelist_size() > kMaxSelectedEmotes) return CODE_50_SELECT_EMOTE_MAX;
    for (const int emote : skin.emotelist()) {
        if (!IsKind(world, emote, "EmoteSkin") || !IsUnlocked(owned, emote, 1))
            return CODE_33_SELECT_NO_UNLOCK_SKIN;
    }
    const SkinData before = world.players.Load<SkinData>(uid);
    world.players.Store(uid, skin);
    // Each phase of a hand has its own look.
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

std::vector<int> SkinsToGive(World& world, Uid uid) {
    auto skins = AllSkins(world);
    std::erase_if(skins,
                  [&](int cid) { return MissingShards(world, {}, cid) == 0; });  // complete from the start
    std::ranges::shuffle(skins, world.random);
    const auto owned = world.players.Load<S2C_87_get_skin_list>(uid);
    std::ranges::stable_partition(skins, [&](int cid) { return MissingShards(world, owned, cid) > 0; });
    return skins;
}

AccountSkinData& SkinIn(S2C_87_get_skin_list& skins, int cid) {
    for (AccountSkinData& skin : *skins.mutable_skinlist()) {
        if (skin.cid() == cid) return skin;
    }
    AccountSkinData& skin = *skins.add_skinlist();
    skin.set_cid(cid);
    return skin;
}

int MissingShards(const World& world, const S2C_87_get_skin_list& skins, int cid) {
    const auto owned = std::ranges::find(skins.skinlist(), cid, &AccountSkinData::cid);
    const int shards = owned == skins.skinlist().end() ? 0 : owned->chips();
    int missing = 0;
    for (const auto& [phase, needed] : PhasesOf(world, cid)) {
        if (!IsFreePhase(cid, phase) && !IsUnlocked(skins, cid, phase))
            missing = std::max(missing, needed - shards);
    }
    return missing;
}

void AddShards(World& world, Uid uid, int cid, int amount) {
    auto skins = world.players.Load<S2C_87_get_skin_list>(uid);
    AccountSkinData& skin = SkinIn(skins, cid);
    const int before = skin.chips(), now = before + amount;
    skin.set_chips(now);
    world.players.Store(uid, skins);
    const auto isNew = [&](const auto& phase) {
        return phase.second > before && phase.second <= now && !IsUnlocked(skins, cid, phase.first);
    };
    if (std::ranges::any_of(PhasesOf(world, cid), isNew)) ShowRedDot(world, uid, SKIN_RED_DOT);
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
        UnlockEmotes(world, caller.uid);  // shards may have come while the client was disconnected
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

    world.onLogin.push_back([&world](Uid uid) { UnlockEmotes(world, uid); });
    world.players.onNewPlayer.push_back([&world](const UserData& player) {
        SkinData skin;
        skin.set_hand(kFirstHand);
        skin.set_handphase(1);
        skin.set_whitepiece(kFirstWhitePieces);
        skin.set_whitepiecephase(1);
        skin.set_blackpiece(kFirstBlackPieces);
        skin.set_blackpiecephase(1);
        for (const int cid : {kFirstHand, kFirstWhitePieces, kFirstBlackPieces})
            Unlock(world, player.uid(), cid, 1);
        for (const auto& row : world.tables["EmoteSkin"]) {
            if (row.at("unlock") != 0) continue;
            Unlock(world, player.uid(), row.at("skin_id"), 1);
            skin.add_emotelist(row.at("skin_id"));
        }
        world.players.Store(player.uid(), skin);
    });
}

}  // namespace server
