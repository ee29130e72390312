#pragma once

#include "economy/screens/rewards/item_progress_slider.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace braxel {

// One phase of a skin: its picture or a lock, and its progress.
class PhaseOption : public engine::Component {
public:
    enum class Shape { Left, Middle, Right };

    void Show(int skinId, int phase, int offered, Shape shape);
    void SetChosen(bool chosen);
    // Shows text such as "35+6 / 40". An empty text hides the bubble.
    void ShowTip(const std::string& text);
    bool HasTip() const { return toolTip_->IsActive(); }

    engine::Button& Area() const { return *button_; }

private:
    void ShowProgress(int skinId, int phase, int offered);

    engine::Ref<engine::Button> button_ = Bind(".");
    engine::Ref<engine::Image> back_ = Bind(".");
    engine::Ref<engine::Image> shadow_ = Bind("Shadow");
    engine::Ref<engine::Image> icon_ = Bind("Icon");
    engine::Ref<engine::Object> lock_ = Bind("Lock");
    engine::Ref<ItemProgressSlider> progress_ = Bind("Progress");
    engine::Ref<engine::Object> toolTip_ = Bind("ToolTip");
    engine::Ref<engine::Label> tipText_ = Bind("TipText");
    Shape shape_ = Shape::Middle;
    int offered_ = 0;
};

}  // namespace braxel
