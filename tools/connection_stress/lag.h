#pragma once

#include <string>

// Measures the longest time for which a connected client's state differs from the server's.
class Lag {
public:
    // `state` is the state that both know; a change restarts the measurement. `freeSince` is 0 during a
    // fault.
    void See(bool agrees, const std::string& state, double freeSince);

    double Longest() const { return longest_; }

private:
    std::string state_;
    double since_ = 0, longest_ = 0;
};
