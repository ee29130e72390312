#pragma once

#include <cstdint>
#include <functional>

namespace braxel {

// What the server renews at a moment that it tells beforehand. Once that has passed the data are fetched
// again, whatever is on the screen, and also if the window was minimised or the line down then:
//
//     Renewals::On([] { return Quests().m_RefreshTime; }, [] { Quests().ReqQuestStatus(); });
class Renewals {
public:
    // `moment` returns it in the server's time, or 0 when nothing is due. `fetch` is repeated until it has
    // brought a later one.
    static void On(std::function<std::int64_t()> moment, std::function<void()> fetch);
    static void FetchDue();  // every frame
};

}  // namespace braxel
