#pragma once

#include <functional>
#include <vector>

#include "engine/anim/tween.h"
#include "engine/render/graphic.h"
#include "engine/render/group.h"
#include "engine/scene/object.h"

namespace braxel {

// The animations with which panels and lists appear and disappear. Cards normally use PopUpCard, which calls
// these.
class PanelAnimUtil {
public:
    using OnEnd = std::function<void()>;

    // Slides the card up to `backY` while the screen behind it dims.
    static void CardPopUpAnim(engine::Rect& back, float backY, engine::Graphic& greyBack, OnEnd onEnd,
                              bool isPopup);
    static void CardDownAnim(engine::Rect& back, engine::Graphic& greyBack, OnEnd onEnd = {});
    // Slides the card out, closes the panel and then calls `onEnd`. The panel immediately stops accepting
    // input, and a second call does nothing.
    static void CardDownAnim(engine::Rect& back, engine::Graphic& greyBack, engine::Object& panel,
                             OnEnd onEnd = {});

    static void BubblePopDownAnim(engine::Rect& back, float y);
    static void BubblePopHideAnim(engine::Group& group, engine::Object& panel, OnEnd onEnd = {});

    // Makes the children grow one after the other, or in diagonal waves.
    static engine::Sequence ListAnim(engine::Object& parent);
    static engine::Sequence GridListAnim(engine::Object& parent, int col);
    static engine::Sequence GridListAnim(const std::vector<engine::Ref<engine::Object>>& objects, int col);

    static constexpr float kCardSeconds = 0.2f;  // the time in which a card appears or disappears
    static constexpr float kDim = 172.f / 255;   // the backdrop's alpha
};

}  // namespace braxel
