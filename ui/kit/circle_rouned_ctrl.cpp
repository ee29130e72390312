#include "ui/kit/circle_rouned_ctrl.h"

#include <glm/trigonometric.hpp>

#include <algorithm>
#include <cmath>

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(CircleRounedCtrl);

void CircleRounedCtrl::SetFillAmount(float amount) {
    if (amount == m_FillAmount) return;
    m_FillAmount = std::clamp(amount, 0.f, 1.f);
    Draw();
}

void CircleRounedCtrl::SetGrey(bool grey) {
    if (grey == m_IsGrey) return;
    m_IsGrey = grey;
    const auto material = grey ? UILoad::GetUIGreyMaterial() : nullptr;
    for (const auto& image : {m_LeftEdge, m_RightEdge, m_ProgressBar}) image->SetMaterial(material);
}

void CircleRounedCtrl::StartAnim() {
    m_Tweener = engine::Tween::Value(this, 0.f, 1.f, 0.8f, [this](float amount) { SetFillAmount(amount); });
}

void CircleRounedCtrl::Draw() {
    const bool hasEnds = m_FillAmount >= m_EdgeAngle / 2 && m_FillAmount < 1;
    m_LeftEdge->GetObject().SetActive(hasEnds);
    m_RightEdge->GetObject().SetActive(hasEnds);
    if (!hasEnds) return m_ProgressBar->SetFill(m_FillAmount < 1 ? 0.f : 1.f);

    const float share = std::max(m_FillAmount - m_EdgeAngle, 0.f);
    const float angle = glm::radians(share * 360);
    const engine::Vec2 start = m_StartPosition;
    m_LeftEdge->GetRect().SetAnchoredPosition(start);
    m_RightEdge->GetRect().SetAnchoredPosition({start.x * std::cos(angle) + start.y * std::sin(angle),
                                                start.y * std::cos(angle) - start.x * std::sin(angle)});
    m_RightEdge->GetRect().SetLocalRotation({0, 0, -share * 360});
    m_ProgressBar->SetFill(share);
}

}  // namespace braxel
