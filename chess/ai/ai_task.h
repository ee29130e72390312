#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace braxel {

// One question to the chess engine, and its answer.
class AITask {
public:
    // Stores the answer and calls the callback, unless the task was cancelled.
    void SetResult(std::string a, std::string b, std::string c);

    std::int64_t m_GameID = 0;  // 0 for lessons
    std::string m_Fen;
    std::function<void(AITask&)> m_Callback;
    int m_Elo = 0;
    int m_ErrorRate = 0;        // chance of a random legal move, in percent
    std::string m_SearchMoves;  // restricts the search to these moves, unless empty
    double m_ExcuteTime = 0;    // earliest start, in Clock::RealTime
    float m_ThinkTime = 0;      // seconds
    int m_Depth = 0;            // 0 for no limit

    bool m_IsComplete = false;
    // Cleared to cancel the task: the callback is then not called.
    bool m_IsAvailable = true;

    // Moves such as "e2e4" or "e7e8q", the best one first, or empty.
    std::string m_Result1;
    std::string m_Result2;
    std::string m_Result3;
};

}  // namespace braxel
