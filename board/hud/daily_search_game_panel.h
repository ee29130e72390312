#pragma once

#include "engine/ui/button.h"

namespace braxel {

// Around the board that waits for the opponent of the day.
class DailySearchGamePanel : public engine::Component {
public:
    void OnStart() override;

private:
    engine::Ref<engine::Button> m_HomeBtn = Bind("m_HomeBtn");
};

}  // namespace braxel
