#include <gtest/gtest.h>

#include "engine/testing/temp_folder.h"
#include "tools/robot/robot.h"
#include "tools/server_process/server_process.h"

namespace {

TEST(FirstRun, BeginsWithTheChoiceOfAPath) {
    const engine::TempFolder folder;
    ServerProcess server(folder / "world.db");
    Robot robot(folder, server.gatePort);
    robot.WaitFor("/Canvas/PanelLayer/TutorialPathPanel");
    robot.Tap("/Canvas/PanelLayer/TutorialPathPanel/selectButton");
    EXPECT_TRUE(robot.driver.StepUntil([] { return !Robot::Sees("/Canvas/PanelLayer/TutorialPathPanel"); }));
}

}  // namespace
