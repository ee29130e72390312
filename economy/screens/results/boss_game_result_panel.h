#pragma once

#include "board/hud/capture_pieces_layout.h"
#include "chess/game/game_dialogs.h"
#include "economy/screens/results/result_buttons.h"
#include "economy/screens/results/result_stage.h"

namespace braxel {

// The result of a game against the boss: the boss, the time left and the captured pieces.
class BossGameResultPanel : public engine::Component, public IGameResult {
public:
    void SetData(GamePtr game) override;
    void OnStart() override;

private:
    void ShowTime(const GameEntity& game);
    void ShowCaptured(const GameEntity& game);

    engine::Ref<ResultStage> stage_ = Bind("Stage");
    engine::Ref<ResultButtons> buttons_ = Bind("Buttons");
    engine::Ref<engine::Label> m_BossName = Bind("m_BossName");
    engine::Ref<engine::Image> m_BossHeadIcon = Bind("m_BossHeadIcon");
    engine::Ref<engine::Object> stars_ = Bind("Stars");
    engine::Ref<engine::Object> noStrengthLeft_ = Bind("NoStrengthLeft");
    float beatenTilt_ = Value("beatenTilt", 0.f);
    engine::Ref<engine::Label> m_RemainTimeText = Bind("m_RemainTimeText");
    engine::Ref<engine::Rect> m_RemainTimeProgress = Bind("m_RemainTimeProgress");
    engine::Ref<engine::Image> selfHead_ = Bind("SelfHead");
    engine::Ref<engine::Image> bossHead_ = Bind("BossHead");
    engine::Ref<CapturePiecesLayout> m_SelfCapturedParent = Bind("m_SelfCapturedParent");
    engine::Ref<CapturePiecesLayout> m_BossCapturedParent = Bind("m_BossCapturedParent");
};

}  // namespace braxel
