#include "economy/screens/collection/mini_board_ctrl.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(MiniBoardCtrl);

void MiniBoardCtrl::OnCreate() {
    m_PinBtn->onClick.Add(this, [this] { ShowPin(true); });
    m_UnPinBtn->onClick.Add(this, [this] { ShowPin(false); });
}

void MiniBoardCtrl::SetSaveGame(std::int64_t selfUid, const GamePtr& data) {
    ShowPin(data->Pinned);
    SetGame(selfUid, *data);
}

void MiniBoardCtrl::SetPinGame(std::int64_t selfUid, const GamePtr& data) {
    for (const auto& button : {m_PinBtn, m_UnPinBtn}) button->GetObject().SetActive(false);
    SetGame(selfUid, *data);
}

void MiniBoardCtrl::SetGame(std::int64_t selfUid, const GameEntity& data) {
    const bool isWhite = selfUid == data.WhiteUserUid;
    m_PlayerName->SetText(isWhite ? data.BlackUserName : data.WhiteUserName);
    m_PlayerIcon->SetSprite(UILoad::GetHeadIcon(isWhite ? data.BlackHeadIcon : data.WhiteHeadIcon));
    m_Board->Refresh(data.PGN, isWhite);
}

void MiniBoardCtrl::ShowPin(bool pinned) {
    m_PinBtn->GetObject().SetActive(!pinned);
    m_UnPinBtn->GetObject().SetActive(pinned);
}

}  // namespace braxel
