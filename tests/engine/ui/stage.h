#pragma once

#include <gtest/gtest.h>

#include "engine/app/screen.h"
#include "engine/testing/driver.h"
#include "engine/ui/input.h"

namespace engine {

// A screen of 1080 x 1920 with one canvas.
class Stage : public testing::Test {
protected:
    Stage() { Screen::Get().SetWindowSize({1080, 1920}); }

    Object& Build(const std::string& xml) { return Driver::Build(xml, &canvas); }

    Driver driver;
    Object& canvas = BuildCanvas();

private:
    static Object& BuildCanvas() {
        Resources::Get().SetRoot(ASSETS);
        return Driver::Build("<object name='Canvas'><Canvas/></object>");
    }
};

}  // namespace engine
