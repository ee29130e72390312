#include "player/screens/profile/profile_points_ctrl.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/text/format.h"
#include "framework/audio/audio_mgr.h"
#include "framework/audio/handheld_mgr.h"
#include "player/player_repository.h"
#include "ui/animation/motion.h"
#include "ui/kit/ui_load.h"

namespace braxel {

using namespace protodata;

REGISTER_COMPONENT(ProfilePointsTile);
REGISTER_COMPONENT(ProfilePointsCtrl);

void ProfilePointsTile::Show(GameType league, float rating, bool isChosen, const char* side) {
    points_->SetText(engine::Format("{0:N0}", rating));
    selected_->SetActive(isChosen);
    notSelectedHead_->GetObject().SetActive(!isChosen);
    (isChosen ? selectedHead_ : notSelectedHead_)
        ->SetSprite(UILoad::GetGameModeIconByElo(league, isChosen ? "Mid" : side, rating));
}

void ProfilePointsTile::Jump() {
    constexpr float kSmall = 0.68f, kSeconds = 0.25f;  // it grows from the size of the other tiles
    selectedHead_->GetTransform().SetLocalScale(kSmall);
    engine::Tween::Scale(selectedHead_, 1, kSeconds).SetEase(kPop);
}

void ProfilePointsCtrl::OnCreate() {
    m_SelectFast->OnClick().Add(this, [this] { Choose(FAST); });
    m_SelectSlow->OnClick().Add(this, [this] { Choose(SLOW); });
    m_SelectPuzzle->OnClick().Add(this, [this] { Choose(BOSS); });
}

void ProfilePointsCtrl::RefreshContent(const ProfilePtr& profile) {
    m_ProfileEntity = profile;
    m_TxtPoints->SetText(engine::Format("{0:N0}", profile->Data.betaseason()));
    Show(GetGameTypeByHeadIconID(profile->Data.headicon()));
}

// The other heads look towards the chosen one. Blitz is on the left, Rapid in the middle, and puzzles on the
// right.
void ProfilePointsCtrl::Show(GameType chosen) {
    const ProfileData& data = m_ProfileEntity->Data;
    chosen_ = chosen;
    m_SelectFast->Show(FAST, data.fastelo(), chosen == FAST, "Right");
    m_SelectSlow->Show(SLOW, data.slowelo(), chosen == SLOW, chosen == FAST ? "Left" : "Right");
    m_SelectPuzzle->Show(BOSS, data.bosselo(), chosen == BOSS, "Left");
}

void ProfilePointsCtrl::Choose(GameType league) {
    if (!m_ProfileEntity || !m_ProfileEntity->IsOwn()) return;
    AudioMgr::Instance().PlayEffect("scroll_head_icon");
    HandheldMgr::VibrateSuccess();
    PlayerRepository::Instance().UpdateHeadIconInSetting(league);
    if (league == chosen_) return;
    Show(league);
    (league == FAST ? m_SelectFast : league == SLOW ? m_SelectSlow : m_SelectPuzzle)->Jump();
}

}  // namespace braxel
