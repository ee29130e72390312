#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>

#include "chess/rules/move.h"
#include "engine/testing/driver.h"
#include "protocol/chess.pb.h"

// Somebody who plays the whole client, from its first scene on, against a running server. One in each
// program.
class Robot {
public:
    // The player's data stays in the folder: who comes back with it goes on where he was. The speed is the
    // server's.
    Robot(const std::filesystem::path& folder, std::uint16_t gatePort, glm::ivec2 window = {540, 960},
          int speed = 1);
    ~Robot() { driver.Quit(); }

    // Does what the screens ask for, one thing after the other, and the rest where nothing is asked. Throws
    // where the screens have asked for nothing in so many seconds and it still isn't done.
    void PlayUntil(const std::function<bool()>& isDone, const std::function<void()>& atLeisure,
                   double atMostIdleSeconds = 300);
    // The same, one by one. Each answers whether there was anything to do.
    bool FollowTutorial();  // reads, and taps or drags what hand, window or mascot show
    bool AnswerPanel();     // a name, a reward, a promotion
    bool LearnOn();         // in a lesson or a practice
    bool SolveOn();         // in a puzzle
    bool PlayOn();          // in a game, one good move

    // From the lobby, each one tap nearer to it. Cards that lie over it are closed first.
    void GoToTab(const std::string& tab);  // such as "m_PlayBtn"
    void GoToLesson();                     // a new one, else a practice
    void GoToGame(protodata::GameType mode);

    // On the board that is shown.
    void Move(braxel::Move move);
    bool FollowHint();

    // Throws, naming it, where the object doesn't show up in so many seconds of real time.
    void WaitFor(const std::string& path, double atMostSeconds = 30);
    void Tap(const std::string& path);  // once it is there and nothing lies over it
    static bool Sees(const std::string& path);
    // Answers whether it could be tapped at once.
    bool TapIfSeen(const engine::Ref<engine::Object>& object);
    bool TapIfSeen(const std::string& path) { return TapIfSeen(engine::Object::FindInScene(path)); }

    // Saves what is on the screen where PICTURES=folder was asked for, numbered in their order.
    void TakePicture(const std::string& name);

    engine::Driver driver;

private:
    bool CloseCard(const std::string& except = {});
    std::string ThinkAbout(const std::string& fen);

    int speed_;
    int pictures_ = 0;
};
