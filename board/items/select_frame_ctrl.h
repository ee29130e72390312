#pragma once

#include <optional>

#include "engine/render/sprite_renderer.h"

namespace braxel {

// The lines of squares through the drop frame, which show where a piece lands although the finger covers it.
// What would stick out of the board stays hidden.
class SelectFrameCtrl : public engine::Component {
public:
    void OnUpdate() override;

private:
    engine::Refs<engine::SpriteRenderer> m_RenderList = BindAll("m_RenderList");
    std::optional<engine::Vec3> m_LastPostion;
};

}  // namespace braxel
