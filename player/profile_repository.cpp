#include "player/profile_repository.h"

#include "chess/records/pin_game_repository.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"

namespace braxel {

using namespace protodata;

void ProfileRepository::Get(std::int64_t uid, std::function<void(ProfilePtr)> onGeted,
                            std::function<void(Error)> onFailed) {
    NetworkMgr::Instance().Send(
        SignedRequest<C2S_106_get_profile_data>(uid),
        [onGeted = std::move(onGeted)](const S2C_107_get_profile_data& reply) {
            const auto profile = std::make_shared<ProfileEntity>(reply.data());
            PinGameRepository& pinned = PinGameRepository::Instance();
            pinned.Clean();
            for (const GamePtr& game : profile->PinnedGames) pinned.Save(game);
            if (onGeted) onGeted(profile);
        },
        [onFailed = std::move(onFailed)](Error error) {
            if (onFailed) onFailed(error);
        });
}

}  // namespace braxel
