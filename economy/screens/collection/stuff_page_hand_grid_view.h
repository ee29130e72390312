#pragma once

#include "economy/screens/collection/skin_grid.h"

namespace braxel {

// All hands, by their ids. The one in use waves.
class StuffPageHandGridView : public SkinGrid {
public:
    void OnShow() override;
};

}  // namespace braxel
