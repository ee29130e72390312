#include "social/screens/chat/chat_hands.h"

#include "engine/scene/component_types.h"
#include "social/squads/squad_chats.h"

namespace braxel {

REGISTER_COMPONENT(ChatHands);

void ChatHands::Show(const Side& left, const Side& right) {
    result_ = SquadChats::GetRPSResult(left.hand.handType, right.hand.handType);
    m_LeftPlayerNameText->SetText(left.name);
    m_RightPlayerNameText->SetText(right.name);
    m_LeftFinger->Play(left.hand, false);
    m_RightFinger->Play(right.hand, true);
    ShowResult();
}

void ChatHands::ShowResult() {
    const bool isOver = m_LeftFinger->Rests() && m_RightFinger->Rests();
    m_LeftFinger->Dim(isOver && result_ < 0);
    m_RightFinger->Dim(isOver && result_ > 0);
    m_LeftWinIcon->SetActive(isOver && result_ > 0);
    m_RightWinIcon->SetActive(isOver && result_ < 0);
    m_DrawIcon->SetActive(isOver && result_ == 0);
}

}  // namespace braxel
