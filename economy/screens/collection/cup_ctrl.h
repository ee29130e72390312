#pragma once

#include "economy/screens/collection/stuff_pop_ctrl.h"

namespace braxel {

// A cup, and how often the player has won it. A tap explains what it is for.
// No screen uses it yet.
class CupCtrl : public engine::Component {
public:
    // `id` is the cup's row in "AchievementsCup".
    void SetCup(int id, int num, StuffPopCtrl& pop);

private:
    engine::Ref<engine::Label> m_CupNum = Bind("m_CupNum");
};

}  // namespace braxel
