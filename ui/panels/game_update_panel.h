#pragma once

#include <cstdint>

#include "engine/ui/button.h"
#include "ui/kit/clock_manager.h"

namespace braxel {

// Counts down to the end of the server's maintenance. Its button ends the program.
class GameUpdatePanel : public engine::Component {
public:
    void SetTime(std::int64_t time);  // the end in Unix time

    void OnStart() override;

private:
    void ShowTime();

    engine::Ref<engine::Button> m_CloseBtn = Bind("m_CloseBtn");
    engine::Ref<ClockManager> m_Clock = Bind("m_Clock");
    std::int64_t end_ = 0;
};

}  // namespace braxel
