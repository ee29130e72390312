#include "economy/screens/rewards/game_reward_panel.h"

#include <numeric>

#include "academy/tutorial/tutorial_manager.h"
#include "chess/game/game_mgr.h"
#include "chess/rules/piece.h"
#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/audio/audio_mgr.h"
#include "framework/config/look_ups.h"
#include "player/player_repository.h"
#include "ui/kit/ui_load.h"

namespace braxel {
namespace {

const PlayerEntity& Player() {
    return *PlayerRepository::Instance().Get();
}

int ShardsIn(const google::protobuf::RepeatedPtrField<protodata::AddSkinData>& skins) {
    return std::accumulate(skins.begin(), skins.end(), 0,
                           [](int sum, const auto& skin) { return sum + skin.addskinchips(); });
}

}  // namespace

void GameRewardPanel::SetData(const protodata::S2C_313_get_boss_progress_reward& reward) {
    m_Level->SetText(std::to_string(Player().Level()));
    m_LevelProgress->SetFillAmount(Player().UpgradeLevelProgress());
    ShowGain(*m_ExpAddText, *m_ExpDailyLimit, reward.exp(), reward.dailyexpfull());
    ShowGain(*m_CoinAddText, *m_CoinsDailyLimit, reward.addcoins(), reward.dailycoinsfull());
    ShowGain(*m_DiamondAddText, *m_DiamondDailyLimit, reward.adddiamonds(), reward.dailydiamondsfull());
    normalDailyLimitTMP->SetText(engine::Format("DAILY PLAY BONUS {0}/10",
                                                ShardsIn(reward.addskinlist()) + reward.dailyaddskinindex()));
    subDailyLimitTMP->SetText(
        engine::Format("BONUS {0}/10", ShardsIn(reward.subaddskinlist()) + reward.subdailyaddskinindex()));
    ShowShards(reward.addskinlist(), gameRewardPanelItems);
    ShowShards(reward.subaddskinlist(), subGameRewardPanelItems);
}

void GameRewardPanel::ShowGain(UIAnimatedText& text, engine::Object& limit, int gain, bool isFull) {
    const bool isLimited = gain < 1 && isFull;
    text.GetObject().SetActive(!isLimited);
    limit.SetActive(isLimited);
    if (gain >= 1) {
        text.SetTargetValue(static_cast<float>(gain), "+");
    } else {
        text.SetTargetValue("<color=#3E4046>+0</color>");
    }
}

void GameRewardPanel::ShowShards(const google::protobuf::RepeatedPtrField<protodata::AddSkinData>& skins,
                                 const engine::Refs<engine::Object>& slots) {
    constexpr float kFirst = 0.2f, kNext = 0.15f;
    for (std::size_t i = 0; i < slots.size(); ++i) {
        const bool isFilled = i < static_cast<std::size_t>(skins.size());
        slots[i]->Find("Tile")->SetActive(isFilled);
        slots[i]->Find("Empty")->SetActive(!isFilled);
        if (!isFilled) continue;
        const auto& skin = skins[static_cast<int>(i)];
        const bool isHand = GetChipType(skin.skinid()) == ChipType::Hand;
        slots[i]
            ->Find<engine::Image>("Tile/Picture")
            ->SetSprite(isHand ? UILoad::LoadHand(skin.skinid(), 1, HandGestureType::Paper_Back)
                               : UILoad::GetPieceSprite(Piece::King, skin.skinid(), 1));
        slots[i]->Find<engine::Label>("Tile/Amount")->SetText(engine::Format("+{0}", skin.addskinchips()));
        slots[i]->GetTransform().SetLocalScale(0);
        engine::Tween::Scale(slots[i], 1, 0.3f).SetDelay(kFirst + kNext * static_cast<float>(i));
    }
}

void GameRewardPanel::OnStart() {
    m_HomeBtn->onClick.Add(this, [this] { Leave([] { GameMgr::Instance().LeaveGame(); }); });
    m_PlayAgainBtn->onClick.Add(this, [this] { Leave([] { GameMgr::Instance().EnterPuzzle(); }); });
    TutorialManager::OnActionTriggered.Add(this, [this](TutorialManager::ActionType action) {
        if (action == TutorialManager::ActionType::GameRewardsHome) m_HomeBtn->onClick.Raise();
        if (action == TutorialManager::ActionType::GameRewardsCollect) m_PlayAgainBtn->onClick.Raise();
    });
    // The boss regenerates.
    m_PlayAgainBtn->GetObject().SetActive(Player().PuzzleCD == 0);
    AudioMgr::Instance().PlayEffect("reward_pop_up");
    AudioMgr::Instance().PlayEffectDelayed("V2/Rewards/reward_ui_open", 0.1f);
}

void GameRewardPanel::Leave(void (*onEnd)()) {
    m_HomeBtn->onClick.Clear();
    m_PlayAgainBtn->onClick.Clear();
    m_Card->Close(onEnd);
}

REGISTER_COMPONENT(GameRewardPanel);

}  // namespace braxel
