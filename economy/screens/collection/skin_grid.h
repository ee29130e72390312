#pragma once

#include "engine/ui/list_view.h"

namespace braxel {

// Cards of skins, by their ids.
class SkinGrid : public engine::GridView<int> {
protected:
    // They grow one after the other.
    void ShowFromStart(std::vector<int> skins);
};

}  // namespace braxel
