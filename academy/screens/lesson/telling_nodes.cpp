#include "academy/screens/lesson/telling_nodes.h"

#include "academy/screens/lesson/academy_director.h"
#include "academy/screens/lesson/academy_game.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"

namespace braxel {

void ExplainNode::Start() {
    BaseNode::Start();
    m_Director.Say(m_Text, m_Expression, InThisRun([this] { Complete = true; }));
}

void ExplainNode::Skip() {
    if (FirstRun) Start();
    if (!Complete) m_Director.FinishSaying();
    Complete = true;
}

void SetBoardNode::Start() {
    BaseNode::Start();
    Game().SetBoard(m_SelfColor, m_Fen, false);
    Complete = true;
}

void SetBoardNode::Skip() {
    Game().SetBoard(m_SelfColor, m_Fen, true);
    Complete = true;
}

void MoveNode::Start() {
    constexpr float kSeconds = 0.6f;
    BaseNode::Start();
    if (Game().MakeScriptedMove(m_Move)) {
        return Game().LookFront(kSeconds, InThisRun([this] { Complete = true; }));
    }
    engine::log::Error("lesson: {} is no move in {}", m_Move, Game().OriginFen());
    Complete = true;
}

void MoveNode::Skip() {
    if (FirstRun) Game().MakeScriptedMove(m_Move);
    Game().SetBoard(Game().SelfPlayer().Color(), Game().OriginFen(), true);
    Complete = true;
}

void MarkNode::Start() {
    BaseNode::Start();
    m_Draw(Game().Marks());
    m_EndTime = engine::Clock::Get().GameTime() + m_Duration;
}

void MarkNode::Update() {
    if (engine::Clock::Get().GameTime() >= m_EndTime) Complete = true;
}

void MarkNode::Skip() {
    if (FirstRun) Start();
    Complete = true;
}

}  // namespace braxel
