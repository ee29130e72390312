#pragma once

#include <gtest/gtest.h>

#include "engine/app/screen.h"
#include "engine/testing/driver.h"
#include "engine/ui/input.h"

namespace engine {

// A screen of 1080 x 1920 with one canvas, and a finger.
class Stage : public testing::Test {
protected:
    Stage() { Screen::Get().SetWindowSize({1080, 1920}); }

    Object& Build(const std::string& xml) { return Driver::Build(xml, &canvas); }

    void Press(Vec2 at) {
        Input::Get().Press(at);
        driver.Step();
    }
    // Over several frames, as fingers do.
    void MoveTo(Vec2 to, int frames = 1) {
        const Vec2 from = Input::Get().PointerPosition();
        for (int i = 1; i <= frames; ++i) {
            Input::Get().Move(from + (to - from) * (static_cast<float>(i) / static_cast<float>(frames)));
            driver.Step();
        }
    }
    void Release() {
        Input::Get().Release(Input::Get().PointerPosition());
        driver.Step();
    }
    void Tap(Vec2 at) {
        Press(at);
        Release();
    }
    void PressKey(Key key, bool control = false) {
        Input::Get().PressKey({key, false, control});
        Input::Get().ReleaseKey(key);
        driver.Step();
    }

    Driver driver;
    Object& canvas = BuildCanvas();

private:
    static Object& BuildCanvas() {
        Resources::Get().SetRoot(ASSETS);
        return Driver::Build("<object name='Canvas'><Canvas/></object>");
    }
};

}  // namespace engine
