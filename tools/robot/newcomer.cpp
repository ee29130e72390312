#include "tools/robot/newcomer.h"

#include <fmt/format.h>

#include "framework/braxel.h"
#include "framework/tutorial_progress.h"
#include "onboarding/tutorial_manager.h"
#include "player/player_repository.h"
#include "player/player_service.h"

using namespace braxel;

namespace {

const std::string kPaths = "/Canvas/PanelLayer/TutorialPathPanel";
const std::string kLobby = "/Canvas/PanelLayer/LobbyPanel/";
constexpr double kMaxPause = 1000;  // seconds, since opponents may think for long

}  // namespace

Newcomer::Newcomer(Robot& robot, TutorialPathType path) : robot_(robot), path_(path) {
    connections_ +=
        TutorialManager::OnTutorialStepReady.Add([this](const std::string& id, int step, const auto&) {
            steps.push_back(fmt::format("{} {}", id, step));
        });
}

void Newcomer::PlayUntil(const std::function<bool()>& isDone) {
    robot_.PlayUntil(
        isDone, [this] { GoOn(); }, kMaxPause);
}

void Newcomer::GoOn() {
    constexpr int kKnowsItAll = 3;
    if (Robot::Sees(kPaths)) return ChoosePath();
    // After this tutorial a mascot on another page points to the Play page.
    const bool isCalled = !steps.empty() && steps.back().starts_with("Friends_Unlocked");
    if (isCalled && !Robot::Sees(kLobby + "m_ScrollView/Viewport/m_PlayPage"))
        return robot_.GoToTab("m_PlayBtn");
    const PlayerPtr player = PlayerRepository::Instance().Get();
    if (!player) return;  // not signed in yet
    if (path_ == TutorialPathType::Learn || player->Level() >= kKnowsItAll) return robot_.GoToLesson();
    robot_.GoToGame(path_ == TutorialPathType::Pvp ? protodata::SLOW : protodata::BOSS);
}

// The card for puzzles is the middle one.
void Newcomer::ChoosePath() {
    constexpr double kMotion = 2;  // seconds for the cards to appear, and to disappear
    robot_.driver.StepSeconds(kMotion);
    if (path_ != TutorialPathType::Puzzles)
        robot_.TapIfSeen(kPaths + (path_ == TutorialPathType::Learn ? "/nextButton" : "/previousButton"));
    robot_.driver.StepSeconds(0.5);
    robot_.TapIfSeen(kPaths + "/selectButton");
    robot_.driver.StepSeconds(kMotion);
}

bool Newcomer::KnowsTheLobby() {
    const auto hasTab = [](const char* tab) { return Robot::Sees(kLobby + "BottomBar/" + tab); };
    return std::ranges::all_of(
               std::initializer_list<const char*>{"m_MarketBtn", "m_StuffBtn", "m_AcademyBtn", "m_SquadBtn"},
               hasTab) &&
           Braxel::PlayerService().GetTutorialProgress() >= TutorialProgress::kSquadsShown &&
           !TutorialManager::IsTutorialActive();
}
