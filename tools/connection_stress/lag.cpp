#include "tools/connection_stress/lag.h"

#include "tools/connection_stress/measures.h"

void Lag::See(bool agrees, const std::string& state, double freeSince) {
    const double now = Now();
    if (agrees || freeSince == 0 || state != state_) {
        state_ = state;
        since_ = now;
    }
    longest_ = std::max(longest_, now - std::max(since_, freeSince));
}
