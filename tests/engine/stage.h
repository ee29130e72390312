#pragma once

#include <gtest/gtest.h>

#include "engine/testing/driver.h"

namespace engine {

// A screen of 1080 x 1920 with one canvas.
class Stage : public testing::Test {
protected:
    static void SetUpTestSuite() { Resources::Get().SetRoot(ASSETS); }

    Object& Build(const std::string& xml) { return Driver::Build(xml, &canvas); }

    Driver driver{{1080, 1920}};
    Object& canvas = Driver::Build("<object name='Canvas'><Canvas/></object>");
};

}  // namespace engine
