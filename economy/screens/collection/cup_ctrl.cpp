#include "economy/screens/collection/cup_ctrl.h"

#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/config/confige_mgr.h"

namespace braxel {

REGISTER_COMPONENT(CupCtrl);

void CupCtrl::SetCup(int id, int num, StuffPopCtrl& pop) {
    m_CupNum->SetText(engine::Format("x{0}", num));
    GetObject().Get<engine::Button>()->onClick.ReplaceAll(this, [this, id, bubble = engine::Ref(&pop)] {
        const AchievementsCup* cup = ConfigeMgr::Instance().m_AchievementsCupConfig.Find(id);
        if (!bubble || !cup) return;
        bubble->SetAnchorOffest(GetRect().Position(), {179, 92});
        bubble->DoAnimation();
        bubble->SetText(cup->describe);
    });
}

}  // namespace braxel
