#include "social/screens/chat/chat_hands.h"

#include "engine/scene/component_types.h"
#include "social/squads/squad_chats.h"

namespace braxel {

REGISTER_COMPONENT(ChatHands);

void ChatHands::Show(const Side& left, const Side& right) {
    const int result = SquadChats::GetRPSResult(left.hand.handType, right.hand.handType);
    m_LeftPlayerNameText->SetText(left.name);
    m_RightPlayerNameText->SetText(right.name);
    m_LeftFinger->Play(left.hand, false, result < 0);
    m_RightFinger->Play(right.hand, true, result > 0);
    m_LeftWinIcon->SetActive(result > 0);
    m_RightWinIcon->SetActive(result < 0);
    m_DrawIcon->SetActive(result == 0);
}

}  // namespace braxel
