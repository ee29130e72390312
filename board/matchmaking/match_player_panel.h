#pragma once

#include "board/matchmaking/hand_draw.h"
#include "board/matchmaking/match_card.h"
#include "chess/game/game_dialogs.h"
#include "engine/ui/button.h"
#include "engine/ui/toggle.h"
#include "ui/animation/ui_animated_element.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

// Searches for an opponent, and shows who was found and who plays white.
class MatchPlayerPanel : public engine::Component, public IMatchPanel, public IInterruptiblePanel {
public:
    void SetGameMode(protodata::GameType mode) override { m_Mode = mode; }
    void SetMatchResult(std::int64_t gameID) override;

    void OnPause() override;
    void OnResume() override;
    void OnQuit() override;
    void OnStart() override;
    void OnDestroy() override;

private:
    // A choice of the player: rock, scissors or paper.
    struct Gesture : Fields {
        engine::Ref<engine::Toggle> toggle = Bind("toggle");
        engine::Ref<engine::Image> picture = Bind("picture");
        engine::Ref<engine::Image> hand = Bind("hand");
        engine::Ref<UIAnimatedElement> element = Bind("element");
        std::string drawing = Value("drawing", "");
        int rps = Value("rps", 0);
    };

    void ShowSelf();
    void ShowGestures();
    void OnGesture(const Gesture& gesture, bool on);
    void BeginSearch();
    engine::Routine Ask();
    engine::Routine CountDown(int seconds);
    void ShowResult();
    void EnterGame();
    void OnCancelBtn();

    engine::Ref<MatchCard> selfCard_ = Bind("SelfCard");
    engine::Ref<MatchCard> opponentCard_ = Bind("OpponentCard");
    engine::Ref<engine::Label> m_SearchTime = Bind("m_SearchTime");
    engine::Ref<engine::Label> m_CurrentPlayerNum = Bind("m_CurrentPlayerNum");
    engine::Ref<engine::Button> m_CancelBtn = Bind("m_CancelBtn");
    engine::Ref<HandDraw> hands_ = Bind("Hands");
    engine::Records<Gesture> gestures_ = List("gesture");
    protodata::GameType m_Mode = protodata::SLOW;
    std::int64_t m_GameID = 0;
    bool started_ = false;
    bool canceled = false;
};

}  // namespace braxel
