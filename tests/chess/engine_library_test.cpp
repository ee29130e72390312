/*
 * Sends the engine a position and a search command in the UCI protocol, then polls its output
 * until the best move arrives.
 */
#include "chess/ai/engine_library.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

namespace braxel {
namespace {

TEST(EngineLibrary, FindsAMateWithTheEngineBesideTheProgram) {
    EngineLibrary engine;
    engine.Send("position fen 6k1/5ppp/8/8/8/8/5PPP/R5K1 w - - 0 1");
    engine.Send("go depth 4");
    std::string output;
    // The answer may come in pieces, so the output is collected. The loop gives up after 1000
    // waits of 10 ms, about ten seconds.
    for (int wait = 0; wait < 1000 && output.find("bestmove") == std::string::npos; ++wait) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        output += engine.TakeOutput();
    }
    EXPECT_NE(output.find("bestmove a1a8"), std::string::npos) << output;
    EXPECT_EQ(engine.TakeOutput(), "");
}

}  // namespace
}  // namespace braxel
