#pragma once

#include "engine/anim/tween.h"
#include "engine/render/image.h"

namespace braxel {

// A ring that fills clockwise from the top, with rounded ends.
class CircleRounedCtrl : public engine::Component {
public:
    float FillAmount() const { return m_FillAmount; }
    void SetFillAmount(float amount);
    void SetGrey(bool grey);
    void StartAnim();  // from empty to full

    void OnStart() override { Draw(); }

private:
    void Draw();

    engine::Ref<engine::Image> m_LeftEdge = Bind("m_LeftEdge");
    engine::Ref<engine::Image> m_RightEdge = Bind("m_RightEdge");
    engine::Ref<engine::Image> m_ProgressBar = Bind("m_ProgressBar");
    engine::Vec2 m_StartPosition = Value("m_StartPosition", engine::Vec2(0, 0));
    float m_EdgeAngle = Value("m_EdgeAngle", 0.02f);  // the share of the ring that one end covers
    bool m_IsGrey = false;
    engine::Tween m_Tweener;
    float m_FillAmount = Value("fillAmount", 0.f);
};

}  // namespace braxel
