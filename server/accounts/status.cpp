// Heartbeats, player counts and the login data.
#include "server/accounts/status.h"

#include "protocol/account.pb.h"
#include "protocol/login_data.h"
#include "protocol/system.pb.h"
#include "server/log.h"
#include "server/world/world.h"

namespace server {

using namespace protodata;

namespace {

void Welcome(World& world, Uid player) {
    for (const auto& prepare : world.onLogin) {
        try {
            prepare(player);
        } catch (const UnreadableRecord& error) {
            Log("preparing the login of player {} failed in part: {}", player, error.what());
        }
    }
}

// An unreadable part of the data must not keep the player from getting the rest.
std::string AnswerPart(World& world, const Caller& caller, int id) {
    try {
        return world.requests.Answer(caller, id, {}).message;
    } catch (const UnreadableRecord& error) {
        Log("login data {} failed: {}", id, error.what());
        return Refuse(CODE_8_SERVER_ERROR).message;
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
        world.SetActiveNow(caller.uid);
        if (request.open()) world.presence.TakeOver(caller.uid, *caller.connection);
        return kOk;
    });

    world.requests.OnAnyone(
        [&world](const Caller&, const C2S_120_get_server_info&, S2C_121_get_server_info& reply) {
            // The players online in slow, fast and boss games. Simulated ones are spread over all three.
            int playing[3] = {static_cast<int>(world.presence.Online()), 0, 0};
            for (const auto& player : world.database.All<UserData>("SELECT data FROM simulated_players"))
                playing[player.uid() % 3] += world.LastActive(player) == 0;
            reply.set_numberofslow(playing[0]);
            reply.set_numberoffast(playing[1]);
            reply.set_numberofboss(playing[2]);
            reply.set_numberofregistered(world.players.Count());
            return kOk;
        });

    // Answers each of the listed requests as if it had been sent with the token only.
    world.requests.On(
        [&world](const Caller& caller, const C2S_354_get_login_data& request, S2C_355_get_login_data& reply) {
            // After a reconnection the client asks again, but only for data that others can change.
            const bool isLogin = std::ranges::any_of(kLoginData, [&](const LoginDatum& datum) {
                return datum.kind == LoginDatum::Own && std::ranges::count(request.ids(), datum.id) > 0;
            });
            if (isLogin) Welcome(world, caller.uid);
            std::set<int> left;
            for (const LoginDatum& datum : kLoginData) left.insert(datum.id);
            for (const int id : request.ids()) {
                if (left.erase(id) == 0) return CODE_1_DATA_NULL;
                reply.add_data(AnswerPart(world, caller, id));
            }
            // Notifications are only held back during a login, not during a refresh.
            if (!isLogin) return kOk;
            world.presence.Hold(caller.uid);
            world.games.SetKnown(caller.uid);
            return kOk;
        });

    // This is the first request that clients send after they have applied the login data.
    world.requests.On(
        [&world](const Caller& caller, const C2S_428_log_version_info&, S2C_429_log_version_info&) {
            world.presence.Release(caller.uid);
            return kOk;
        });
}

}  // namespace server
