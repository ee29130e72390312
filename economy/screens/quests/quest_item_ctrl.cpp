#include "economy/screens/quests/quest_item_ctrl.h"

#include <algorithm>
#include <cmath>

#include "chess/game/chess_game_service.h"
#include "chess/game/game_mgr.h"
#include "economy/screens/collection/stuff_page_ctrl.h"
#include "economy/screens/quests/quest_panel.h"
#include "engine/core/log.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/audio/audio_mgr.h"
#include "framework/audio/handheld_mgr.h"
#include "framework/braxel.h"
#include "framework/config/confige_mgr.h"
#include "framework/services/analytic_mgr.h"
#include "lobby/lobby_panel.h"
#include "lobby/rewards/lobby_rewards_animation_manager.h"
#include "player/player_repository.h"
#include "player/profile_service.h"

namespace braxel {

REGISTER_COMPONENT(QuestItemCtrl);

namespace {

// Turns the lobby to a mode and starts its game.
void PlayMode(protodata::GameType mode) {
    const auto lobby = LobbyPanel::Instance;
    if (!lobby) return;
    lobby->AnimateToMode(mode, [lobby] {
        if (lobby) lobby->m_PlayPage->OnPlayBtn();
    });
}

// Where a quest of that row is done.
void Lead(int cid, std::int64_t questUid) {
    switch (cid) {
        case 0:
        case 1:
        case 2:
        case 23:
            return PlayMode(protodata::BOSS);
        case 3:
        case 8:
        case 26:
        case 29:
            return PlayMode(protodata::SLOW);
        case 4:
        case 9:
        case 27:
        case 30:
            return PlayMode(protodata::FAST);
        case 5:
        case 10:
        case 24:
            return Braxel::ChessGameService().StartGameWithFriend(-1);
        case 6:
        case 11:
        case 17:
        case 21:
        case 22:
        case 25:
            PanelMgr::Instance().OpenPanel("FriendListPanel");
            return;
        case 12:
        case 18:
        case 28:
        case 31:
        case 38:
        case 39:
            return LobbyPanel::GoTo(PageType::Squad);
        case 20:
            if (LobbyPanel::Instance) LobbyPanel::Instance->ScrollTo(1);
            return;
        case 32:
            return LobbyPanel::GoTo(PageType::Stuff);
        case 33:
            return StuffPageCtrl::Open(StuffPageCtrl::SelectPage::Hand);
        case 34:
        case 35:
        case 36:
        case 37:
            return LobbyPanel::GoTo(PageType::Market);
        case 40:
            return Braxel::ProfileService().ShowProfilePanel(PlayerRepository::Instance().Get()->UID);
        case 42:
            return GameMgr::Instance().EnterPuzzleQuest(questUid);
        default:
            return;
    }
}

int FlyingCoins(int amount) {
    const float share = (static_cast<float>(std::clamp(amount, 60, 300)) - 50) / 170;
    return static_cast<int>(std::ceil(2 + 5 * std::min(share, 1.f)));
}

}  // namespace

void QuestItemCtrl::OnCreate() {
    m_PlayBtn->onClick.Add(this, &QuestItemCtrl::OnPlayBtn);
    m_BtnRewardDone->onClick.Add(this, &QuestItemCtrl::OnClickRewardDone);
}

void QuestItemCtrl::OnFace(Face face) {
    waiting_->SetWaiting(false);
    if (face != Face::Done && face != Face::New) return;
    const Quest* row = ConfigeMgr::Instance().m_Quest.Find(static_cast<int>(m_Quest->Cid));
    if (!row) engine::log::Error("#Quest# there is no quest {}", m_Quest->Cid.Value());
    _coinsRewardAmount = row ? row->amount : 0;
    for (const auto& text : {m_TxtDescDone, m_TxtDescNew}) text->SetText(row ? row->text : "");
    for (const auto& text : {m_TxtCoinDone, m_TxtCoinNew}) {
        text->SetText(engine::Format("+{0}", _coinsRewardAmount));
    }
    playText_->SetText(m_Quest->PuzzleList.empty() ? "Go" : "Play");
}

void QuestItemCtrl::OnPlayBtn() {
    GetObject().GetInParents<QuestPanel>()->OnClose(
        [cid = static_cast<int>(m_Quest->Cid), uid = m_Quest->Uid.Value()] { Lead(cid, uid); });
}

// Sound and shaking answer the tap, the coins fly when the server has agreed.
void QuestItemCtrl::OnClickRewardDone() {
    if (!m_BtnRewardDone->GetObject().IsActiveInHierarchy()) return;  // a tutorial presses it anyway
    if (waiting_->IsWaiting()) return;
    waiting_->SetWaiting(true);
    AudioMgr::Instance().PlayEffect("V2/v2_Reward_claim_success");
    HandheldMgr::VibrateSuccess();
    GetObject().GetInParents<QuestPanel>()->ShakePackage();
    QuestRepository::Instance().GetQuestReward(
        m_Quest->Uid,
        [item = engine::Ref(this), cid = m_Quest->Cid.Value(), coins = _coinsRewardAmount](bool granted) {
            if (item) item->waiting_->SetWaiting(false);
            if (!granted) return;
            AnalyticMgr& analytics = AnalyticMgr::Instance();
            const std::int64_t uid = PlayerRepository::Instance().Get()->UID;
            analytics.LogEvent(engine::Format("quest_reached_{0}", cid), "playerID", uid);
            analytics.LogEvent(
                engine::Format("finish_quest_#{0}", QuestRepository::Instance().m_NowQuestTimes - 3),
                "playerID", uid);
            EarnedRewards::Get() = {};
            if (!item || !LobbyRewardsAnimationManager::Instance) return;
            LobbyRewardsAnimationManager::OverwriteNumberOfCoins = FlyingCoins(coins);
            LobbyRewardsAnimationManager::OriginRT = &item->m_BtnRewardDone->GetRect();
            // The coins are booked in this same step.
            item->StartRoutine([]() -> engine::Routine {
                co_await engine::NextFrame{};
                if (LobbyRewardsAnimationManager::Instance) {
                    LobbyRewardsAnimationManager::Instance->PlayRewardsAnimation();
                }
            });
        });
}

}  // namespace braxel
