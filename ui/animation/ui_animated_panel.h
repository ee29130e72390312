#pragma once

#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "ui/animation/animatable_element.h"

namespace braxel {

// Gives all animated elements of a panel its category. Initialize makes them known again at once, for code
// that opens a panel and plays a choreography on it in the same step.
class UIAnimatedPanel : public engine::Component {
public:
    void Initialize();

    void OnShow() override { Initialize(); }
    void OnHide() override;

private:
    std::string categoryName = Value("categoryName", "");
    std::vector<engine::Ref<IAnimatableElement>> elements_;  // that were made known
};

}  // namespace braxel
