#pragma once

#include <cstdint>
#include <functional>

namespace braxel {

// Fetches data again that the server renews at a known time. This works on every screen, and catches up after
// the window was minimised or the connection lost:
//
//     Renewals::On([] { return Quests().m_RefreshTime; }, [] { Quests().ReqQuestStatus(); });
class Renewals {
public:
    // `moment` returns the time of the next renewal on the server's clock, or 0 if there is none. `fetch` is
    // repeated until `moment` returns a later time.
    static void On(std::function<std::int64_t()> moment, std::function<void()> fetch);
    static void FetchDue();  // called every frame
};

}  // namespace braxel
