#include "engine/testing/driver.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/app/frame_loop.h"
#include "engine/scene/world.h"

namespace engine {

Driver::Driver() {
    clock.BeginFrame();  // the first frame of a clock has no length
    log::SetSink([this](const log::Line& line) { log_.push_back(line); });
}

Driver::~Driver() {
    World::Get().DestroyAll();
    World::Get().Release();
    log::SetSink({});
}

void Driver::Step(int frames, double seconds) {
    for (int i = 0; i < frames; ++i) {
        clock.Advance(seconds);
        FrameLoop::Get().RunFrame();
    }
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

Object& Driver::Find(std::string_view path) {
    if (const Ref<Object> found = Object::FindInScene(path)) return *found;
    throw std::out_of_range(fmt::format("there is no object \"{}\"", path));
}

Object& Driver::Find(std::string_view path, const Object& start) {
    if (const Ref<Object> found = start.Find(path)) return *found;
    throw std::out_of_range(fmt::format("there is no \"{}\" below \"{}\"", path, start.Path()));
}

Object& Driver::Build(const std::string& xml, Ref<Object> parent) {
    return Object::Instantiate(*Template::Parse("Test", xml), parent);
}

bool Driver::Logged(std::string_view part) const {
    return std::ranges::any_of(log_,
                               [&](const log::Line& line) { return line.text.find(part) != line.text.npos; });
}

}  // namespace engine
