#pragma once

#include <cstdint>
#include <functional>

#include "server/storage/database.h"

namespace server {

// Seconds since the machine has started, those that it has slept included.
double SecondsSinceBoot();
// The machine's date, which is read once and counted on, so that nobody can change it. So many seconds pass
// in each of the machine's.
std::function<double()> CountedDate(int speed);

// The server's time, in Unix seconds with their fractions: the date, but it never goes back, also when the
// date was put back before the server starts again. Clients' clocks count on, and so does all that waits for
// a moment.
class Clock {
public:
    Clock(Database& database, std::function<double()> date, std::int64_t ahead);

    double operator()() const { return date_() + ahead_; }
    // To be called about once a second, for as long as players can do something.
    void Note();
    // Seconds since that was noted last.
    std::int64_t Unnoted() const;

private:
    Database& database_;
    std::function<double()> date_;
    double ahead_;
};

}  // namespace server
