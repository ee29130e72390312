#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "framework/local_player.h"
#include "tools/robot/robot.h"

// Plays the first hour of a new player: one of the three ways to begin, then lessons until the whole lobby is
// unlocked, since they are the fastest way to level up.
class Newcomer {
public:
    Newcomer(Robot& robot, braxel::TutorialPathType path);

    void PlayUntil(const std::function<bool()>& isDone);
    static bool KnowsTheLobby();

    // The tutorial steps shown so far, such as "Hints 1".
    std::vector<std::string> steps;

private:
    void GoOn();
    void ChoosePath();

    Robot& robot_;
    braxel::TutorialPathType path_;
    engine::Connections connections_;
};
