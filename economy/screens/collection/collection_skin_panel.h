#pragma once

#include "economy/screens/skins/phase_options.h"
#include "economy/screens/skins/skin_stage.h"
#include "onboarding/tutorial_manager.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Shows a piece set or a hand in large, with all its phases. The player can unlock and equip each phase here.
// Used by "CollectionPiecePanel" and "CollectionHandPanel".
class CollectionSkinPanel : public engine::Component {
public:
    void SetData(int skinId, int phase);

    void OnCreate() override;

private:
    void FitStage();
    void OnPhase(int phase);
    void ShowAction();
    void OnSkinUnlock();
    void OnSkinUse();
    void OnTutorialAction(TutorialManager::ActionType action);

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Rect> m_Back = Bind("m_Back");
    engine::Ref<engine::Label> name_ = Bind("m_Back/Head/Title");
    engine::Ref<engine::Rect> paper_ = Bind("m_Back/Paper");
    engine::Ref<engine::Image> m_CollectPaper = Bind("m_Back/Paper/m_CollectPaper");
    engine::Ref<SkinStage> stage_ = Bind("m_Back/Stage");
    engine::Ref<PhaseOptions> options_ = Bind("m_Back/Options");
    engine::Ref<engine::Button> m_UnlockBtn = Bind("m_Back/m_UnlockBtn");
    engine::Ref<engine::Button> m_UseBtn = Bind("m_Back/m_UseBtn");
    engine::Ref<engine::Object> m_UsingBtn = Bind("m_Back/m_UsingBtn");
    engine::Ref<engine::Object> m_LockBtn = Bind("m_Back/m_LockBtn");
    float authoredHeight_ = 0;
    engine::Vec2 authoredStage_{0, 0};
    int m_SkinID = 0, m_Phase = 0;
};

}  // namespace braxel
