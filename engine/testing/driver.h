#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"

namespace engine {

// Plays the program for tests: frames pass on a clock that only the test moves. One at a time; everything
// that was created goes with it.
class Driver {
public:
    Driver();
    ~Driver();
    Driver(const Driver&) = delete;

    static constexpr double kFrame = 1.0 / 60;

    void Step(int frames = 1, double seconds = kFrame);
    void StepSeconds(double seconds);
    // Answers whether it came true in time.
    bool StepUntil(const std::function<bool()>& test, double atMostSeconds = 10);

    // The object at an absolute path, or at a path below `start`; throws where there is none.
    static Object& Find(std::string_view path);
    static Object& Find(std::string_view path, const Object& start);
    template <class T>
    static T& Find(std::string_view path) {
        return *Find(path).Get<T>();
    }

    // Builds an object from the text of a template.
    static Object& Build(const std::string& xml, Ref<Object> parent = {});

    // Every line written since the start.
    const std::vector<log::Line>& Log() const { return log_; }
    bool Logged(std::string_view part) const;

    ManualClock clock;

private:
    std::vector<log::Line> log_;
};

}  // namespace engine
