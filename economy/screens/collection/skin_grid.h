#pragma once

#include "engine/ui/list_view.h"

namespace braxel {

// A grid of skins, by their ids.
class SkinGrid : public engine::GridView<int> {
protected:
    // Scrolls to the start, and makes the cards appear one by one.
    void ShowFromStart(std::vector<int> skins);
};

}  // namespace braxel
