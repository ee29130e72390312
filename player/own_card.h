#pragma once

#include <string>

namespace braxel {

// What a card beside a rival calls the player, who has chosen neither name nor country before the first
// games.
struct OwnCard {
    static OwnCard Get();

    std::string name, country;
};

}  // namespace braxel
