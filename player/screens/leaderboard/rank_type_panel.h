#pragma once

#include "engine/ui/button.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Chooses the scope of the leaderboard.
class RankTypePanel : public engine::Component {
public:
    void OnCreate() override;

private:
    void Init();
    void Choose(int scope);

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Button> m_WorldBtn = Bind("m_WorldBtn");
    engine::Ref<engine::Button> m_CountryBtn = Bind("m_CountryBtn");
    engine::Ref<engine::Button> m_LocalBtn = Bind("m_LocalBtn");
};

}  // namespace braxel
