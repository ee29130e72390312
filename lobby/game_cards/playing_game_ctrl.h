#pragma once

#include "engine/scene/object.h"
#include "lobby/game_cards/game_card.h"
#include "ui/kit/clock_ctrl.h"

namespace braxel {

// The card of a running game.
class PlayingGameCtrl : public GameCard {
public:
    // Call once, right after creating the card.
    void Init(std::int64_t gameID, PlayPageCtrl& page);

    void OnShow() override;

private:
    enum class PlayGameState { SelfTurn, OpponentTurn, Finish };

    void OnGameOver();
    void OnTurnChange();
    void ChangeGameState(PlayGameState state);
    void OnOpenedOrClosed() override { RefreshGameTag(); }
    void RefreshGameTag();
    void RefreshNudgeState();
    void OnPlayBtn();
    void OnNudgeBtn();
    engine::Routine UpdateTime();

    engine::Ref<engine::Button> m_PlayBtn = Bind("m_PlayBtn");
    engine::Ref<engine::Button> m_NudgeBtn = Bind("m_NudgeBtn");
    engine::Ref<engine::Button> m_RewardBtn = Bind("m_RewardBtn");
    engine::Ref<engine::Object> m_Nudged = Bind("m_Nudged");
    engine::Ref<ClockCtrl> m_ClockCtrl = Bind("m_ClockCtrl");
    engine::Ref<engine::Object> m_NewGameTag = Bind("m_NewGameTag");
    engine::Ref<engine::Object> m_CapturedPieceTag = Bind("m_CapturedPieceTag");
    PlayGameState m_GameState = PlayGameState::SelfTurn;
    bool m_IsInitTurn = false;
    engine::RoutineHandle m_UpdateTimeCoroutine;
};

}  // namespace braxel
