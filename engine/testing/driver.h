#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/render/renderer.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "engine/ui/input.h"

namespace engine {

class Window;

// Runs the program without display, sound or waiting: only the driver advances the clock. There can be one
// driver at a time, and its destruction destroys all objects. Positions refer to the virtual screen, 1080
// units wide.
class Driver {
public:
    explicit Driver(glm::ivec2 window = {540, 960});
    ~Driver();
    Driver(const Driver&) = delete;

    static constexpr double kFrame = 1.0 / 60;

    // While the program is paused, no frames run: only time passes, and App::goOn is called.
    void Step(int frames = 1, double seconds = kFrame);
    void StepSeconds(double seconds);
    // Returns whether the test became true in time.
    bool StepUntil(const std::function<bool()>& test, double atMostSeconds = 10);
    // Runs frames in real time, beginning at the system's date, so that other processes can answer in
    // between. `speed` is the number of seconds that pass in each real one.
    void KeepPace(double speed = 1);

    // Finds an object by its absolute path, or one of its components. Throws if there is none.
    static Object& Find(std::string_view path);
    template <class T>
    static T& Find(std::string_view path) {
        return *Find(path).Get<T>();
    }
    // Builds an object from the text of a template.
    static Object& Build(const std::string& xml, Ref<Object> parent = {});

    // Each of these takes as many frames as a real finger or key.
    void Press(Vec2 at);
    void MoveTo(Vec2 to, int frames = 5);
    void Release();
    void Tap(Vec2 at);
    // Taps the middle of the object. Throws if a player couldn't tap it because it is hidden, covered or off
    // the screen.
    void Tap(const Object& object);
    void Tap(std::string_view path) { Tap(Find(path)); }
    void Drag(Vec2 from, Vec2 to, int frames = 5);
    void Wheel(Vec2 at, float notches);  // a positive number scrolls to the top
    void PressKey(Key key, bool control = false);
    void Type(const std::string& text);

    void Resize(glm::ivec2 window);
    void Pause();
    void Resume();
    void Quit();

    // A screenshot. The first one opens a window in memory, which draws every frame until it is closed.
    Picture TakePicture();
    void CloseWindow();

    // All log lines and the clips of all sounds since the start.
    const std::vector<log::Line>& Log() const { return log_; }
    bool Logged(std::string_view part) const;
    const std::vector<std::string>& Sounds() const { return sounds_; }

    ManualClock clock;

private:
    void WaitForFrameEnd(double seconds);

    std::vector<log::Line> log_;
    std::vector<std::string> sounds_;
    Connections connections_;
    std::unique_ptr<Window> window_;
    std::filesystem::path assets_ = Resources::Get().Root();  // restored at the end
    double speed_ = 0;                                        // 0 to run as fast as possible
    std::chrono::steady_clock::time_point frameEnd_;
};

// Returns the position of an object's middle on the screen.
Vec2 ScreenPosition(const Object& object);

}  // namespace engine
