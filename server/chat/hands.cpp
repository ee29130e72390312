#include "server/chat/hands.h"

#include "server/chat/chat.h"
#include "server/economy/quests.h"
#include "server/world/world.h"

namespace server {

using namespace protodata;

namespace {

// Enough to find every challenge that players can still see.
constexpr int kEntriesSearched = 50;

bool IsHand(HandType hand) {
    return hand == SCISSORS || hand == STONE || hand == CLOTH;
}

void CountHands(World& world, Uid player, Uid chat) {
    if (chat != kGlobalChat && world.players.IsReal(player)) CountForQuests(world, player, "Squad", "Hands");
}

}  // namespace

Error Challenge(World& world, Uid player, Uid chat, HandType hand) {
    if (const Error error = MayWrite(world, chat, player); error != kOk) return error;
    if (!IsHand(hand)) return CODE_1_DATA_NULL;
    const UserData user = world.players.Get(player);
    const SkinData skin = world.players.Load<SkinData>(player);
    SquadMessageData entry;
    entry.set_messagetype(FINGER_GUESSING_GAME_MESSAGE);
    auto& hands = *entry.mutable_fingerguessinggamemessage();
    hands.set_playerid(player);
    hands.set_playername(user.nickname());
    hands.set_playerhead(user.headicon());
    hands.set_playerhand(hand);
    hands.set_playerhandskinid(skin.hand());
    hands.set_playerhandskinphase(skin.handphase());
    PostEntry(world, chat, std::move(entry));
    CountHands(world, player, chat);
    return kOk;
}

Error AnswerChallenge(World& world, Uid player, Uid chat, std::int64_t uid, HandType hand) {
    if (const Error error = MayWrite(world, chat, player); error != kOk) return error;
    if (!IsHand(hand)) return CODE_1_DATA_NULL;
    auto entry = FindEntry(world, chat, uid);
    if (!entry || !IsOpenChallenge(*entry) || AuthorOf(*entry) == player) return CODE_108_MESSAGE_IS_REMOVE;
    const UserData user = world.players.Get(player);
    const SkinData skin = world.players.Load<SkinData>(player);
    auto& hands = *entry->mutable_fingerguessinggamemessage();
    hands.set_replyplayerid(player);
    hands.set_replyplayername(user.nickname());
    hands.set_replyplayerhead(user.headicon());
    hands.set_replyplayerhand(hand);
    hands.set_replyplayerhandskinid(skin.hand());
    hands.set_replyplayerhandskinphase(skin.handphase());
    RenewEntry(world, chat, *entry);
    CountHands(world, player, chat);
    return kOk;
}

void AnswerHands(World& world) {
    world.requests.On([&world](const Caller& caller, const C2S_314_squad_finger_guessing_game& request,
                               S2C_315_squad_finger_guessing_game&) {
        if (request.replyid() == 0) return Challenge(world, caller.uid, request.squaduid(), request.hand());
        return AnswerChallenge(world, caller.uid, request.squaduid(), request.replyid(), request.hand());
    });
    // The request identifies the challenge by the player who opened it and their hand.
    world.requests.On([&world](const Caller& caller, const C2S_410_send_global_chat_rps_message& request,
                               S2C_411_send_global_chat_rps_message&) {
        for (const auto& entry : LatestEntries(world, kGlobalChat, kEntriesSearched)) {
            if (IsOpenChallenge(entry) && AuthorOf(entry) == request.replyplayerid() &&
                entry.fingerguessinggamemessage().playerhand() == request.replyplayerhand())
                return AnswerChallenge(world, caller.uid, kGlobalChat, entry.uid(), request.handtype());
        }
        return CODE_108_MESSAGE_IS_REMOVE;
    });
}

}  // namespace server
