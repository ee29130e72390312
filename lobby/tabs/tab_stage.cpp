#include "lobby/tabs/tab_stage.h"

#include "engine/scene/authored.h"

namespace braxel {

void FromText(std::string_view text, ToggleButtons& stage) {
    engine::ReadChoice(text, {"One", "Two", "Three", "Four", "Full"}, stage);
}

ToggleButtons StageOf(const FirstSteps& steps) {
    constexpr int kMarketUnlocked = 500;
    if (!steps.areLed) return ToggleButtons::Full;
    switch (steps.level) {
        case 1:
            return steps.path == TutorialPathType::Learn ? ToggleButtons::Two : ToggleButtons::One;
        case 2:
            return ToggleButtons::Two;
        case 3:
        case 4:
            return ToggleButtons::Three;
        case 5:
            return steps.progress >= kMarketUnlocked ? ToggleButtons::Four : ToggleButtons::Three;
        default:
            return ToggleButtons::Full;
    }
}

}  // namespace braxel
