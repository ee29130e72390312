#include "server/notices.h"

#include "protocol/account.pb.h"
#include "protocol/chess.pb.h"
#include "protocol/squad.pb.h"

namespace server {

using namespace protodata;

namespace {

template <class Request, class List>
void DeliverOnce(World& world) {
    world.requests.On([&world](const Caller& caller, const Request&, List& reply) {
        reply = world.players.Load<List>(caller.uid);
        if (reply.ByteSizeLong() > 0) world.players.Store(caller.uid, List());
        return kOk;
    });
}

}  // namespace

void ShowRedDot(World& world, Uid player, RedDotType type, std::int64_t game) {
    if (!world.players.IsReal(player)) return;
    auto dots = world.players.Load<S2C_341_get_unread_red_dot>(player);
    switch (type) {
        case MARKET_RED_DOT:
            dots.set_market(true);
            break;
        case SKIN_RED_DOT:
            dots.set_skin(true);
            break;
        case SQUAD_RED_DOT:
            dots.set_squad(true);
            break;
        default:
            dots.set_skin(true);
            if (std::ranges::count(dots.collectedgame(), game) == 0) dots.add_collectedgame(game);
    }
    world.players.Store(player, dots);
    S2C_343_new_red_dot_notify dot;
    dot.set_reddottype(type);
    dot.set_gameuid(game);
    world.presence.Notify(player, dot);
}

void AnswerNotices(World& world) {
    DeliverOnce<C2S_64_get_new_game_notify_history, S2C_65_get_new_game_notify_history>(world);
    DeliverOnce<C2S_318_get_new_friend_notify_history, S2C_319_get_new_friend_notify_history>(world);
    DeliverOnce<C2S_400_get_add_friend_request_notify_history, S2C_401_get_add_friend_request_notify_history>(
        world);
    DeliverOnce<C2S_404_get_friend_game_moved_notify_history, S2C_405_get_friend_game_moved_notify_history>(
        world);
    DeliverOnce<C2S_406_get_game_notify_history, S2C_407_get_game_notify_history>(world);
    DeliverOnce<C2S_408_get_squad_invite_notify_history, S2C_409_get_squad_invite_notify_history>(world);
}

}  // namespace server
