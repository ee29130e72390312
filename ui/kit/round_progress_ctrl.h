#pragma once

#include "engine/render/image.h"

namespace braxel {

// A progress bar with rounded ends.
class RoundProgressCtrl : public engine::Component {
public:
    enum class ProgressType { Horizen, Vertical };
    enum class AlignWith { Default, Parent };  // whether its full width follows that of the parent
    enum class SpriteColor { Orange, Red, DrakOrange, MultiColor };

    void SetProgress(float p, SpriteColor color = SpriteColor::Orange);
    void SetProgress(float p, bool add);  // green for a gain, pink for a loss

    float Max() const { return m_Max; }
    void SetMax(float max);

    void OnUpdate() override;

private:
    friend void FromText(std::string_view text, ProgressType& type);
    friend void FromText(std::string_view text, AlignWith& align);
    void Size();
    engine::Image& Picture();

    ProgressType m_Type = Value("m_Type", ProgressType::Horizen);
    AlignWith m_Align = Value("m_Align", AlignWith::Default);
    float m_Max = Value("m_Max", 100.f);
    float m_Right = Value("m_Right", 0.f);  // added to the parent's width
    engine::Ref<engine::Image> m_Image = BindOptional("m_Image");
    float m_Progress = 0;
};

}  // namespace braxel
