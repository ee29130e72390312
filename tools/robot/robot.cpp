#include "tools/robot/robot.h"

#include <fmt/format.h>

#include <stdexcept>

#include "academy/screens/map/academy_lessons_panel_item.h"
#include "academy/screens/tutorial/tutorial_hand.h"
#include "academy/screens/tutorial/tutorial_pinkie.h"
#include "academy/tutorial/tutorial_manager.h"
#include "client/start.h"
#include "engine/data/files.h"
#include "engine/data/json.h"
#include "engine/scene/scenes.h"
#include "lobby/modes/pop_scroll_ctrl.h"
#include "ui/panels/panel_mgr.h"

using namespace braxel;

namespace {

// What ends each panel that waits for an answer; the first button that is shown.
struct Answer {
    const char* panel;
    std::vector<const char*> buttons;
};
const std::vector<const char*> kRewardButtons = {"m_Back/Buttons/m_WideMapBtn", "m_Back/Buttons/m_WideHomeBtn",
                                                 "m_Back/Buttons/Pair/m_PlayAgainBtn"};
const std::vector<Answer> kAnswers = {
    {"EnterNamePanel", {"Content/m_ConfirmBtn"}},
    {"PackageRewardPanel", {"m_CollectBtn"}},
    {"PawnPromotionPanel", {"m_Back/m_Queen"}},
    {"GameRewardPanel", kRewardButtons},
    {"GameRewardPanelTutorial", kRewardButtons},
    {"LiveGameResultPanel", {"Buttons/m_RewardButtonHolder/m_bigRewardBtn", "Buttons/m_RewardButtonsHolder/m_RewardBtn",
                             "Buttons/m_NoRewardButtonsHolder/m_bigHomeBtn"}},
};

std::string PanelPath(const std::string& panel) {
    return "/Canvas/PanelLayer/" + panel;
}

}  // namespace

Robot::Robot(const std::filesystem::path& folder, std::uint16_t gatePort, glm::ivec2 window, int speed)
    : driver(window) {
    engine::Folders& folders = engine::Folders::Get();
    folders.persistentData = folder;
    engine::Json deployment = engine::ReadJson(folders.data / "Config/deployment.json");
    deployment["profiles"]["local"]["gate"] = fmt::format("http://127.0.0.1:{}/GET", gatePort);
    engine::ReplaceFile(folder / "deployment.json", deployment.dump());
    StartClient(folder / "deployment.json", "local");
    driver.KeepPace(speed);
    engine::Scenes::Get().Load("Boot");
}

// ---- One thing after the other

void Robot::PlayUntil(const std::function<bool()>& isDone, const std::function<void()>& atLeisure,
                      double atMostSeconds) {
    const double end = driver.clock.GameTime() + atMostSeconds;
    while (!isDone()) {
        if (driver.clock.GameTime() > end) throw std::runtime_error("the robot got nowhere");
        const bool isBusy = PanelMgr::Instance().HasPanel("LoadingPanel");
        if (!isBusy && !FollowTutorial() && !AnswerPanel() && !LearnOn() && !SolveOn() && !PlayOn()) atLeisure();
        driver.StepSeconds(0.2);
    }
}

bool Robot::FollowTutorial() {
    const auto panel = PanelMgr::Instance().GetPanel<engine::Object>("Tutorial/TutorialPanel");
    if (!TutorialManager::IsTutorialActive() || !panel) return false;
    const auto mascot = panel->GetInChildren<TutorialPinkie>();
    driver.StepUntil([&] { return !mascot || mascot->DialogueProgress() >= 0.9f; }, 5);
    if (!panel) return true;
    const auto& hand = panel->Find<TutorialHand>("HandUI")->PointsAt();
    const auto window = panel->Find("highlight/highlightMaskImage");
    const bool isShown = mascot || hand.place || window->IsActiveInHierarchy();
    if (!isShown) return false;
    if (mascot) TakePicture("tutorial");
    if (hand.goal) {
        driver.Drag(hand.place(), hand.goal(), 12);
    } else if (hand.place) {
        driver.Tap(hand.place());
    } else if (window->IsActiveInHierarchy()) {
        driver.Tap(engine::ScreenPosition(*window));
    } else {
        driver.Tap(engine::ScreenPosition(mascot->GetObject()));
    }
    return true;
}

bool Robot::AnswerPanel() {
    for (const auto& [panel, buttons] : kAnswers) {
        for (const char* button : buttons) {
            if (TapIfSeen(PanelPath(panel) + "/" + button)) return true;
        }
    }
    return false;
}

// ---- From the lobby

void Robot::GoToLesson() {
    const std::string map = PanelPath("LobbyPanel/AcademyMap");
    const auto lessons = PanelMgr::Instance().GetPanel<engine::Object>("AcademyLessonsPanel");
    if (lessons) {
        for (const auto& row : lessons->GetAllInChildren<AcademyLessonsPanelItem>()) {
            if (TapIfSeen(row->GetObject().Find("openButton"))) return;
        }
        TapIfSeen(lessons->Find("m_Back/Head/CloseBtn"));
    } else if (Sees(map)) {
        for (const char* chapter : {"6", "5", "4", "3", "2", "1"}) {
            const std::string path = map + "/mapScrollRect/Viewport/Content/Chapter" + chapter;
            if (!Sees(path + "/Lock") && TapIfSeen(path)) return;
        }
    } else {
        TapIfSeen(PanelPath("LobbyPanel/BottomBar/m_AcademyBtn"));
    }
}

void Robot::GoToGame(protodata::GameType mode) {
    if (PanelMgr::Instance().HasPanel("AcademyLessonsPanel")) return GoToLesson();
    const std::string page = PanelPath("LobbyPanel/m_ScrollView/Viewport/m_PlayPage");
    if (!Sees(page)) {
        TapIfSeen(PanelPath("LobbyPanel/BottomBar/m_PlayBtn"));
    } else if (const std::string modes = page + "/m_Content/m_PopScrollCtrl";
               driver.Find<PopScrollCtrl>(modes).GetMidMode() != mode) {
        TapIfSeen(modes + "/Right");
    } else {
        TapIfSeen(page + "/m_Content/Start/m_PlayBtn");
    }
}

// ---- Eyes and fingers

void Robot::TakePicture(const std::string& name) {
    if (const char* folder = std::getenv("PICTURES")) {
        driver.TakePicture().Save(std::filesystem::path(folder) / fmt::format("{:03}_{}.png", pictures_++, name));
    }
}

void Robot::WaitFor(const std::string& path, double atMostSeconds) {
    if (!driver.StepUntil([&] { return Sees(path); }, atMostSeconds))
        throw std::runtime_error(path + " never came");
}

void Robot::Tap(const std::string& path) {
    WaitFor(path);
    std::string problem;
    const auto isDone = [&] {
        try {
            driver.Tap(path);
            return true;
        } catch (const std::exception& error) {
            problem = error.what();
            return false;
        }
    };
    if (!driver.StepUntil(isDone)) throw std::runtime_error(problem);
}

bool Robot::TapIfSeen(const engine::Ref<engine::Object>& object) {
    if (!object || !object->IsActiveInHierarchy()) return false;
    try {
        driver.Tap(*object);
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

bool Robot::Sees(const std::string& path) {
    const auto object = engine::Object::FindInScene(path);
    return object && object->IsActiveInHierarchy();
}
