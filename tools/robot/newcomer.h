#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "framework/local_player.h"
#include "tools/robot/robot.h"

// Plays the first hour of a new player: one of the three ways to begin, then lessons, the fastest way to
// level up, until the whole lobby is open.
class Newcomer {
public:
    Newcomer(Robot& robot, braxel::TutorialPathType path);

    void PlayUntil(const std::function<bool()>& isDone);
    static bool KnowsTheLobby();

    // Every step of a tutorial that was shown, such as "Hints 1".
    std::vector<std::string> steps;

private:
    void GoOn();
    void ChoosePath();

    Robot& robot_;
    braxel::TutorialPathType path_;
    engine::Connections connections_;
};
