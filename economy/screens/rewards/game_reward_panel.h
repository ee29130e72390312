#pragma once

#include "engine/render/image.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "puzzles/puzzle_reward.h"
#include "ui/animation/ui_animated_text.h"
#include "ui/kit/circle_rouned_ctrl.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// What a stage of the boss ladder has brought: experience, coins, gems and shards. It outlives the scene, and
// leads home or to the next stage.
class GameRewardPanel : public engine::Component, public IPuzzleReward {
public:
    void SetData(const protodata::S2C_313_get_boss_progress_reward& reward) override;

    void OnStart() override;

private:
    void ShowGain(UIAnimatedText& text, engine::Object& limit, int gain, bool isFull);
    void ShowShards(const google::protobuf::RepeatedPtrField<protodata::AddSkinData>& skins,
                    const engine::Refs<engine::Object>& slots);
    void Leave(void (*onEnd)());

    engine::Ref<PopUpCard> m_Card = Bind(".");
    engine::Ref<engine::Label> m_Level = Bind("m_Level");
    engine::Ref<CircleRounedCtrl> m_LevelProgress = Bind("m_LevelProgress");
    engine::Ref<UIAnimatedText> m_ExpAddText = Bind("m_ExpAddText");
    engine::Ref<UIAnimatedText> m_CoinAddText = Bind("m_CoinAddText");
    engine::Ref<UIAnimatedText> m_DiamondAddText = Bind("m_DiamondAddText");
    engine::Ref<engine::Object> m_ExpDailyLimit = Bind("m_ExpDailyLimit");
    engine::Ref<engine::Object> m_CoinsDailyLimit = Bind("m_CoinsDailyLimit");
    engine::Ref<engine::Object> m_DiamondDailyLimit = Bind("m_DiamondDailyLimit");
    engine::Ref<engine::Label> normalDailyLimitTMP = Bind("normalDailyLimitTMP");
    engine::Ref<engine::Label> subDailyLimitTMP = Bind("subDailyLimitTMP");
    engine::Refs<engine::Object> gameRewardPanelItems = BindAll("gameRewardPanelItems");
    engine::Refs<engine::Object> subGameRewardPanelItems = BindAll("subGameRewardPanelItems");
    engine::Ref<engine::Button> m_HomeBtn = Bind("m_HomeBtn");
    engine::Ref<engine::Button> m_PlayAgainBtn = Bind("m_PlayAgainBtn");
};

}  // namespace braxel
