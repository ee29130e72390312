#include "engine/testing/driver.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <stdexcept>
#include <thread>

#include "engine/app/app.h"
#include "engine/app/frame_loop.h"
#include "engine/app/screen.h"
#include "engine/audio/audio_device.h"
#include "engine/core/main_thread_queue.h"
#include "engine/core/random.h"
#include "engine/platform/window.h"
#include "engine/render/camera.h"
#include "engine/render/picture_file.h"
#include "engine/scene/world.h"
#include "engine/ui/input_router.h"

namespace engine {

Driver::Driver(glm::ivec2 window) {
    // SDL would turn Ctrl+C into a request to quit, which only Window::Run carries out.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    clock.BeginFrame();  // the first frame of a clock has no duration
    log::SetSink([this, main = std::this_thread::get_id()](const log::Line& line) {
        const auto keep = [this, line] { log_.push_back(line); };
        std::this_thread::get_id() == main ? keep() : MainThreadQueue::Get().Post(keep);
    });
    Random::Get().Seed(1);
    AudioDevice::UseSilence();
    connections_ +=
        AudioDevice::Get().onPlay.Add([this](const std::string& clip) { sounds_.push_back(clip); });
    if (Window::Current()) Window::Current()->Resize(window);  // the window may outlive drivers
    Screen::Get().SetWindowSize(window);
}

Driver::~Driver() {
    log::SetSink({});
    MainThreadQueue::Get().Clear();
    World::Get().DestroyAll();
    World::Get().Release();
    InputRouter::Get() = {};
    PictureTime::Get() = {};
    Input::Get().Leave();  // ends a press for the next driver
    if (App::Get().IsPaused()) App::Get().Resume();
    Resources::Get().SetRoot(assets_);
}

// ---- Time

void Driver::Step(int frames, double seconds) {
    for (int i = 0; i < frames; ++i) {
        clock.Advance(seconds);
        if (App::Get().IsPaused()) {
            App::Get().GoOn();
        } else {
            FrameLoop::Get().RunFrame();
        }
        if (speed_ > 0) WaitForFrameEnd(seconds / speed_);
    }
}

// Later frames are shortened to make up for a late one. Beyond half a second the clock jumps ahead without
// frames instead, since the server's clock has gone on.
void Driver::WaitForFrameEnd(double seconds) {
    constexpr std::chrono::milliseconds kMaxLate(500);
    using Clock = std::chrono::steady_clock;
    if (const auto late = Clock::now() - kMaxLate; late > frameEnd_) {
        clock.Advance(std::chrono::duration<double>(late - frameEnd_).count() * speed_);
        frameEnd_ = late;
    }
    frameEnd_ += std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(seconds));
    std::this_thread::sleep_until(frameEnd_);
}

void Driver::StepSeconds(double seconds) {
    Step(static_cast<int>(std::lround(seconds / kFrame)));
}

bool Driver::StepUntil(const std::function<bool()>& test, double atMostSeconds) {
    for (double passed = 0; passed < atMostSeconds; passed += kFrame) {
        if (test()) return true;
        Step();
    }
    return test();
}

void Driver::KeepPace(double speed) {
    speed_ = speed;
    frameEnd_ = std::chrono::steady_clock::now();
    clock.wall = std::chrono::system_clock::now();
}

// ---- Objects

Object& Driver::Find(std::string_view path) {
    if (const Ref<Object> found = Object::FindInScene(path)) return *found;
    throw std::out_of_range(fmt::format("there is no object \"{}\"", path));
}

Object& Driver::Build(const std::string& xml, Ref<Object> parent) {
    return Object::Instantiate(Template::Parse("Test", xml), parent);
}

// ---- Input

void Driver::Press(Vec2 at) {
    Input::Get().Press(at);
    Step();
}

void Driver::MoveTo(Vec2 to, int frames) {
    const Vec2 from = Input::Get().PointerPosition();
    for (int i = 1; i <= frames; ++i) {
        Input::Get().Move(from + (to - from) * (static_cast<float>(i) / static_cast<float>(frames)));
        Step();
    }
}

void Driver::Release() {
    Input::Get().Release(Input::Get().PointerPosition());
    Step();
}

void Driver::Tap(Vec2 at) {
    Press(at);
    Release();
}

void Driver::Tap(const Object& object) {
    if (!object.IsActiveInHierarchy()) {
        throw std::runtime_error("\"" + object.Path() + "\" can't be tapped: it is hidden");
    }
    // Objects that have just appeared by themselves ignore presses for a moment, and may disappear meanwhile.
    const std::string path = object.Path();
    const Ref<const Object> target = &object;
    StepUntil([&] { return !target || !InputRouter::Get().IsInGracePeriod(ScreenPosition(*target)); });
    if (!target) throw std::runtime_error("\"" + path + "\" can't be tapped: it has disappeared");
    const Vec2 place = ScreenPosition(object);
    const auto hits = HitsAt(place);
    if (hits.empty()) {
        throw std::runtime_error("\"" + object.Path() +
                                 "\" can't be tapped: nothing there takes the pointer");
    }
    // The hit object may be a part of this one, or the background of the row that contains it.
    const Object& hit = *hits.front().object;
    if (&hit != &object && !hit.IsBelow(object) && !object.IsBelow(hit)) {
        throw std::runtime_error(
            fmt::format("\"{}\" can't be tapped: it lies under \"{}\"", object.Path(), hit.Path()));
    }
    Tap(place);
}

void Driver::Drag(Vec2 from, Vec2 to, int frames) {
    Press(from);
    MoveTo(to, frames);
    Release();
}

void Driver::Wheel(Vec2 at, float notches) {
    Input::Get().Move(at);
    Input::Get().Wheel({0, notches});
    Step();
}

void Driver::PressKey(Key key, bool control) {
    Input::Get().PressKey({.key = key, .control = control});
    Input::Get().ReleaseKey(key);
    Step();
}

void Driver::Type(const std::string& text) {
    Input::Get().Type(text);
    Step();
}

// ---- Window

void Driver::Resize(glm::ivec2 window) {
    if (Window::Current()) Window::Current()->Resize(window);
    Screen::Get().SetWindowSize(window);
    Step();
}

void Driver::Pause() {
    App::Get().Pause();
}

void Driver::Resume() {
    App::Get().Resume();
    Step();
}

void Driver::Quit() {
    auto& goOn = App::Get().goOn;
    const auto goOnBefore = goOn;
    // No more frames run, but the clock must go on.
    if (speed_ > 0 && goOn) {
        goOn = [&, last = std::chrono::steady_clock::now()]() mutable {
            const auto now = std::chrono::steady_clock::now();
            clock.Advance(std::chrono::duration<double>(now - std::exchange(last, now)).count() * speed_);
            return goOnBefore();
        };
    }
    App::Get().DeliverQuit();
    goOn = goOnBefore;
}

Picture Driver::TakePicture() {
    if (!Window::Current()) {
        const glm::ivec2 size = Screen::Get().WindowSize();
        window_ = std::make_unique<Window>(WindowOptions{.title = "Test", .size = size, .headless = true});
        Step();
    }
    return Renderer::Get().TakePicture();
}

void Driver::CloseWindow() {
    window_.reset();
}

// ---- Recordings

bool Driver::Logged(std::string_view part) const {
    return std::ranges::any_of(log_,
                               [&](const log::Line& line) { return line.text.find(part) != line.text.npos; });
}

Vec2 ScreenPosition(const Object& object) {
    const Transform& transform = object.GetTransform();
    const Vec3 middle = object.HasRect() ? Vec3(object.GetRect().GetArea().Center(), 0) : Vec3(0, 0, 0);
    return ViewOf(object).ToScreen(transform.ToWorld(middle));
}

}  // namespace engine
