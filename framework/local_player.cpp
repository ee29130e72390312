#include "framework/local_player.h"

namespace braxel {

LocalPlayer& LocalPlayer::Get() {
    static LocalPlayer player;
    return player;
}

}  // namespace braxel
