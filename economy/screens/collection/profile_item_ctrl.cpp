#include "economy/screens/collection/profile_item_ctrl.h"

#include <algorithm>

#include "chess/rules/piece.h"
#include "economy/screens/collection/stuff_page_ctrl.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "framework/config/confige_mgr.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(ProfileItemCtrl);

void ProfileItemCtrl::OnCreate() {
    GetObject().Get<engine::Button>()->onClick.Add(
        this, [] { StuffPageCtrl::Open(StuffPageCtrl::SelectPage::Piece); });
}

void ProfileItemCtrl::SetWhitePiece(int pieceID, int phaseID, int unlockSkin) {
    SetPiece(Piece::White, pieceID, phaseID, unlockSkin);
}

void ProfileItemCtrl::SetBlackPiece(int pieceID, int phaseID, int unlockSkin) {
    SetPiece(Piece::Black, pieceID, phaseID, unlockSkin);
}

void ProfileItemCtrl::SetPiece(int color, int pieceID, int phaseID, int unlockSkin) {
    m_WhiteTag->SetActive(color == Piece::White);
    m_BlackTag->SetActive(color == Piece::Black);
    m_Icon->SetSprite(UILoad::GetPieceSprite(Piece::King, pieceID, phaseID));
    const auto phases = std::ranges::count(ConfigeMgr::Instance().m_PieceSkinConfigs.Values(),
                                           std::string(color == Piece::White ? "W" : "B"), &PieceSkin::color);
    m_UnlockProgressText->SetText(engine::Format("{0}/{1}", unlockSkin, phases));
}

}  // namespace braxel
