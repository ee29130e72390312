#include "academy/tutorial/tutorial_so.h"
#include "engine/scene/template.h"
#include "tests/ui/screen.h"

namespace braxel {
namespace {

using Step = TutorialSO::TutorialStep;

class TutorialFiles : public Screen {};

// A misspelt field, mascot or panel would only be noticed by a new player, who could be stuck there.
TEST_F(TutorialFiles, LeadOnFromEachStep) {
    const auto tutorials = engine::Resources::Get().LoadAll<TutorialSO>("Tutorial");
    const auto hasTemplate = [](const std::string& name) {
        return engine::Resources::Get().Load<engine::Template>("UIPrefab/" + name) != nullptr;
    };
    EXPECT_EQ(tutorials.size(), 40);
    for (const auto& tutorial : tutorials) {
        SCOPED_TRACE(tutorial->tutorialId);
        EXPECT_FALSE(tutorial->tutorialSteps.empty());
        EXPECT_TRUE(tutorial->tutorialIdOnFinish.empty() ||
                    std::ranges::count(tutorials, tutorial->tutorialIdOnFinish,
                                       [](const auto& other) { return other->tutorialId; }) == 1);
        for (const Step& step : tutorial->tutorialSteps) {
            SCOPED_TRACE(step.shortDescription);
            // What only the screen can end must not keep taps from the screen.
            EXPECT_TRUE(!step.useCustomCompletionTrigger || step.dontBlockAnything);
            EXPECT_TRUE(step.handIndicationType != Step::HandIndicationType::UI || !step.target.empty());
            for (const auto& pinkie : step.pinkieAnimations) {
                EXPECT_TRUE(engine::Resources::Get().Load<engine::Template>(pinkie.pinkiePrefab));
            }
            if (step.target.empty()) continue;
            const std::string inPanel =
                step.target.starts_with("/Canvas/") ? step.target.substr(8) : step.target;
            EXPECT_TRUE(hasTemplate(inPanel.substr(0, inPanel.find('/')))) << step.target;
        }
    }
    for (const auto& line : driver.Log()) EXPECT_NE(line.level, engine::log::Level::Error) << line.text;
}

}  // namespace
}  // namespace braxel
