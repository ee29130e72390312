#pragma once

#include <string>

// How long a client stays behind what the server holds once nothing keeps it from learning it.
class Lag {
public:
    // `state` is what both know: while it changes they are busy with each other. `freeSince` is 0 while
    // something is in the client's way.
    void See(bool agrees, const std::string& state, double freeSince);

    double Longest() const { return longest_; }

private:
    std::string state_;
    double since_ = 0, longest_ = 0;
};
