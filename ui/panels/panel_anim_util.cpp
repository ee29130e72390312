#include "ui/panels/panel_anim_util.h"

#include "engine/ui/input_router.h"
#include "framework/audio/audio_mgr.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

using engine::Object;
using engine::Ref;
using engine::Sequence;
using engine::Tween;

namespace {

constexpr float kBelowScreen = -2500;

std::vector<Ref<Object>> ChildrenOf(Object& parent) {
    std::vector<Ref<Object>> children;
    for (const auto& child : parent.Children()) children.push_back(child.get());
    return children;
}

void Grow(Sequence& sequence, Object& object, float at) {
    object.GetTransform().SetLocalScale(0);
    sequence.Insert(at, Tween::Scale(object, 1, 0.1f));
}

// Returns the end of a closing animation. It closes the panel before it calls `onEnd`.
PanelAnimUtil::OnEnd Closing(Object& panel, PanelAnimUtil::OnEnd onEnd) {
    return [leaving = Ref(&panel), onEnd = std::move(onEnd)] {
        const PanelAnimUtil::OnEnd then = onEnd;  // copied, since closing the panel may destroy this function
        PanelMgr::Instance().ClosePanel(*leaving);
        if (then) then();
    };
}

}  // namespace

void PanelAnimUtil::CardPopUpAnim(engine::Rect& back, float backY, engine::Graphic& greyBack, OnEnd onEnd,
                                  bool isPopup) {
    if (isPopup) AudioMgr::Instance().PlayEffect("V3/v3_Bottom_popup");
    back.SetAnchoredPosition({0, kBelowScreen});
    Tween::MoveAnchored(back, {engine::kKeep, backY}, kCardSeconds);
    greyBack.SetColor({0, 0, 0, 0});
    Tween fade = Tween::Fade(Ref(&greyBack), kDim, kCardSeconds);
    if (onEnd) fade.OnComplete(&greyBack, std::move(onEnd));
}

void PanelAnimUtil::CardDownAnim(engine::Rect& back, engine::Graphic& greyBack, OnEnd onEnd) {
    AudioMgr::Instance().PlayEffect("V2/v2_Buttons_Card_Close");
    Tween::MoveAnchored(back, {engine::kKeep, kBelowScreen}, kCardSeconds);
    Tween fade = Tween::Tint(Ref(&greyBack), {0, 0, 0, 0}, kCardSeconds);
    if (onEnd) fade.OnComplete(&greyBack, std::move(onEnd));
}

void PanelAnimUtil::CardDownAnim(engine::Rect& back, engine::Graphic& greyBack, Object& panel, OnEnd onEnd) {
    if (!PanelMgr::Instance().BeginLeaving(panel)) return;
    CardDownAnim(back, greyBack, Closing(panel, std::move(onEnd)));
}

void PanelAnimUtil::BubblePopDownAnim(engine::Rect& back, float y) {
    constexpr float kSeconds = 0.3f;
    AudioMgr::Instance().PlayEffect("V3/v3_Top_popup");
    back.SetAnchoredPosition({0, y});
    engine::InputRouter::Get().BeginGracePeriod(back, kSeconds + engine::InputRouter::kReaction);
    back.SetAnchoredPosition({0, 300});
    Tween::MoveAnchored(back, {0, y}, kSeconds).SetEase(engine::Ease::OutBounce);
}

void PanelAnimUtil::BubblePopHideAnim(engine::Group& group, Object& panel, OnEnd onEnd) {
    if (!PanelMgr::Instance().BeginLeaving(panel)) return;
    AudioMgr::Instance().PlayEffect("V2/v2_Buttons_Card_Close");
    Tween::Fade(Ref(&group), 0, kCardSeconds).OnComplete(&group, Closing(panel, std::move(onEnd)));
}

Sequence PanelAnimUtil::ListAnim(Object& parent) {
    Sequence sequence;
    int number = 0;
    for (const auto& child : ChildrenOf(parent)) Grow(sequence, *child, 0.05f * static_cast<float>(++number));
    return sequence;
}

Sequence PanelAnimUtil::GridListAnim(Object& parent, int col) {
    return GridListAnim(ChildrenOf(parent), col);
}

Sequence PanelAnimUtil::GridListAnim(const std::vector<Ref<Object>>& objects, int col) {
    Sequence sequence;
    int number = 0;
    for (const auto& object : objects) {
        Grow(sequence, *object, 0.1f + 0.05f * static_cast<float>(number / col + number % col));
        ++number;
    }
    return sequence;
}

}  // namespace braxel
