#pragma once

#include "engine/ui/button.h"

namespace braxel {

// The panel around the board that is shown during the search for a daily opponent.
class DailySearchGamePanel : public engine::Component {
public:
    void OnStart() override;

private:
    engine::Ref<engine::Button> m_HomeBtn = Bind("m_HomeBtn");
};

}  // namespace braxel
