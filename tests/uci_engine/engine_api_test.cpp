#include "chess/uci_engine/engine_api.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>

// Uses the client's sequence of commands, through the same shared library.
TEST(EngineApi, ServesTheClient) {
    const auto command = [](std::string text) {
        engine_cmd(0, text.data());
        text.assign(text.size(), '?');
    };
    engine_initialize(0, 0, 0, 0);
    command("setoption name Threads value 3");
    command("setoption name MultiPV value 1");
    command("setoption name UCI_LimitStrength value true");
    EXPECT_EQ(engine_getSearchMessage(0), nullptr);

    command("setoption name UCI_Elo value 2850");
    command("position fen 6k1/5ppp/8/8/8/8/5PPP/3R2K1 w - - 0 1");
    command("go movetime 10000 depth 30");
    command("stop");
    const char* output = engine_getSearchMessage(0);
    ASSERT_NE(output, nullptr);
    EXPECT_THAT(output, testing::HasSubstr("bestmove "));
    EXPECT_EQ(engine_getSearchMessage(0), nullptr);

    command("go movetime 10000");
    command("stop");
    engine_clearAllMessages(0);
    EXPECT_EQ(engine_getSearchMessage(0), nullptr);
}
