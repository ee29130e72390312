#pragma once

#include "engine/render/graphic.h"

namespace braxel {

// Sits on the mark of what is chosen, locked or the player's own, and colours other parts while that mark is
// seen: whoever shows and hides the mark need not know of them.
class TintWhileShown : public engine::Component {
public:
    void OnShow() override { Tint(color_); }
    void OnHide() override { Tint(plain_); }

private:
    void Tint(engine::Color color);

    engine::Refs<engine::Graphic> parts_ = BindAll("parts");
    engine::Color color_ = Value("color", engine::kWhite);
    engine::Color plain_ = Value("plain", engine::kWhite);
};

}  // namespace braxel
