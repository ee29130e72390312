#include "ui/kit/common_tool_tip.h"

#include <algorithm>
#include <array>

#include "engine/anim/tween.h"
#include "engine/render/canvas.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "framework/audio/audio_mgr.h"

namespace braxel {

using engine::Vec2;

REGISTER_COMPONENT(CommonToolTip);

void PopTip(engine::Rect& tip) {
    tip.SetLocalRotation({0, 0, 0});
    tip.SetLocalScale(0);
    engine::Tween::Scale(tip, 1, 0.35f).SetEase(engine::Ease::OutBounce);
    engine::Tween::ShakeRotation(tip, 0.2f, {{0, 0, 45}, 25});
}

void CommonToolTip::OnCreate() {
    m_BtnBlank->onClick.Add(this, &CommonToolTip::CloseTip);
}

void CommonToolTip::SetContent(ShowContentPos showContentPos, const std::string& content, float offsetX,
                               float offsetY, std::function<void()> onEnd) {
    m_OnEnd = std::move(onEnd);
    m_TxtContent->SetText(content);
    m_TranBg->SetAnchoredPosition(m_TranBg->AnchoredPosition() + Vec2(offsetX, offsetY));
    SetArrow(showContentPos);
    KeepOnScreen();
    PopTip(*m_TranBg);
    AudioMgr::Instance().PlayEffect("V2/v2_Popup_Bottom");
}

void CommonToolTip::SetArrow(ShowContentPos position) {
    struct Place {
        Vec2 anchor;
        float offset;
    };
    constexpr std::array<Place, 6> kPlaces{
        {{{0, 1}, 40}, {{0.5f, 1}, 0}, {{1, 1}, -40}, {{0, 0}, 30}, {{0.5f, 0}, 0}, {{1, 0}, -30}}};
    const Place& place = kPlaces[static_cast<std::size_t>(position)];
    m_RectArrow->SetAnchors(place.anchor, place.anchor);
    m_RectArrow->SetAnchoredPosition({place.offset, 0});
    m_RectArrow->SetLocalScale({1, place.anchor.y > 0 ? 1 : -1, 1});
}

void CommonToolTip::KeepOnScreen() {
    constexpr float kMargin = 24, kCorner = 56;  // keep the arrow off the rounded corners
    const engine::Rect& canvas = engine::Canvas::Of(GetObject())->GetRect();
    const engine::Area screen = canvas.GetArea();
    const auto corners = m_TranBg->WorldCorners();
    const float left = screen.Min().x + kMargin - canvas.ToLocal(corners[0]).x;
    const float right = screen.Max().x - kMargin - canvas.ToLocal(corners[2]).x;
    const float shift = left > 0 ? left : std::min(right, 0.f);
    if (shift == 0) return;
    m_TranBg->SetAnchoredPosition(m_TranBg->AnchoredPosition() + Vec2(shift, 0));
    const float width = m_TranBg->Size().x, start = m_RectArrow->AnchorMin().x * width;
    const float place = start + m_RectArrow->AnchoredPosition().x - shift;
    m_RectArrow->SetAnchoredPosition(
        {std::clamp(place, kCorner, std::max(width - kCorner, kCorner)) - start, 0});
}

void CommonToolTip::CloseTip() {
    const auto onEnd = m_OnEnd;
    if (onEnd) onEnd();
    GetObject().Destroy();
}

}  // namespace braxel
