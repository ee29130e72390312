// Heartbeats, who is here, and the login data.
#include "protocol/account.pb.h"
#include "protocol/system.pb.h"
#include "server/log.h"
#include "server/world.h"

namespace server {

using namespace protodata;

namespace {

// What clients ask for at once when they start.
constexpr int kLoginData[] = {Protocol::C2S_30_GET_ACCOUNT_DATA,
                              Protocol::C2S_54_GET_SELECT_SKIN,
                              Protocol::C2S_8_GET_GAME_LIST,
                              Protocol::C2S_32_GET_GAME_HISTORY,
                              Protocol::C2S_138_GET_FRIEND_LIST,
                              Protocol::C2S_136_GET_RECOMMEND_FRIEND_LIST,
                              Protocol::C2S_134_GET_ADD_FRIEND_REQUEST_LIST,
                              Protocol::C2S_208_GET_ADD_FRIEND_LOG,
                              Protocol::C2S_86_GET_SKIN_LIST,
                              Protocol::C2S_64_GET_NEW_GAME_NOTIFY_HISTORY,
                              Protocol::C2S_194_JUDGE_RECOMMENDED_FRIEND_REFRESH,
                              Protocol::C2S_318_GET_NEW_FRIEND_NOTIFY_HISTORY,
                              Protocol::C2S_400_GET_ADD_FRIEND_REQUEST_NOTIFY_HISTORY,
                              Protocol::C2S_404_GET_FRIEND_GAME_MOVED_NOTIFY_HISTORY,
                              Protocol::C2S_406_GET_GAME_NOTIFY_HISTORY,
                              Protocol::C2S_408_GET_SQUAD_INVITE_NOTIFY_HISTORY,
                              Protocol::C2S_90_GET_TRAIN_STATUS,
                              Protocol::C2S_144_GET_CHIPS_MARKET_STATUS,
                              Protocol::C2S_148_GET_PACKAGE_MARKET_STATUS,
                              Protocol::C2S_104_GET_SYETEM_SETTING,
                              Protocol::C2S_168_GET_UNREAD_EMOTE,
                              Protocol::C2S_244_GET_SQUAD_LIST,
                              Protocol::C2S_242_GET_INVITE_JOIN_SQUAD_LIST,
                              Protocol::C2S_252_GET_RECOMMEND_SQUAD_LIST,
                              Protocol::C2S_112_GET_COLLECTION_GAME_LIST,
                              Protocol::C2S_340_GET_UN_READ_RED_DOT,
                              Protocol::C2S_366_GET_QUEST_STATUS,
                              Protocol::C2S_80_GET_LUCKY_CAT_STATUS};

// One part that can't be read must not keep the player from all others.
std::string AnswerPart(World& world, const Caller& caller, int id) {
    try {
        return world.requests.Answer(caller, id, {});
    } catch (const UnreadableRecord& error) {
        Log("login data {} failed: {}", id, error.what());
        return Refusal(CODE_8_SERVER_ERROR);
    }
}

}  // namespace

void AnswerStatus(World& world) {
    world.requests.OnAnyone([&world](const Caller&, const C2S_4_heart&, S2C_5_heart& reply) {
        reply.set_nowtime(world.now());
        return kOk;
    });

    world.requests.On([&world](const Caller& caller, const C2S_66_change_client_status& request,
                               S2C_67_change_client_status&) {
        world.presence.SetOpen(caller.uid, request.open());
        UserData player = world.players.Get(caller.uid);
        player.set_lastactivetime(world.now());
        world.players.Save(player);
        if (request.open()) world.presence.TakeOver(caller.uid, *caller.connection);
        return kOk;
    });

    world.requests.OnAnyone(
        [&world](const Caller&, const C2S_120_get_server_info&, S2C_121_get_server_info& reply) {
            // Everybody who is around counts as playing one of the three leagues.
            int playing[3] = {static_cast<int>(world.presence.Online()), 0, 0};
            for (const auto& player : world.database.All<UserData>("SELECT data FROM made_up"))
                playing[player.uid() % 3] += world.LastActive(player) == 0;
            reply.set_numberofslow(playing[0]);
            reply.set_numberoffast(playing[1]);
            reply.set_numberofboss(playing[2]);
            reply.set_numberofregistered(world.players.Count());
            return kOk;
        });

    // Each listed request is answered as if it had come with the token alone.
    world.requests.On(
        [&world](const Caller& caller, const C2S_354_get_login_data& request, S2C_355_get_login_data& reply) {
            std::set<int> left(std::begin(kLoginData), std::end(kLoginData));
            for (const int id : request.ids()) {
                if (left.erase(id) == 0) return CODE_1_DATA_NULL;
                reply.add_data(AnswerPart(world, caller, id));
            }
            world.presence.Hold(caller.uid);
            world.games.SetKnown(caller.uid);
            return kOk;
        });

    // The first thing that a client sends once it has applied its login data.
    world.requests.On(
        [&world](const Caller& caller, const C2S_428_log_version_info&, S2C_429_log_version_info&) {
            world.presence.Release(caller.uid);
            return kOk;
        });
}

}  // namespace server
