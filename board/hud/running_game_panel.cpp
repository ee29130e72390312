#include "board/hud/running_game_panel.h"

namespace braxel {

void RunningGamePanel::OnStart() {
    BaseGamePanel::OnStart();
    m_ResignBtn->onClick.Add(this, [this] {
        if (!m_Game->IsGameOver()) OpenPanel("DrawAndResignPanel");
    });
    m_ResignRequested->onClick.Add(this, &RunningGamePanel::OnResignRequestedBtn);
    m_FlipBoardBtn->onClick.Add(this, [this] { m_Game->FlipBoard(); });
    m_Game->onOfferDrawRefresh.Add(this, &RunningGamePanel::RefreshOfferDraw);
    RefreshOfferDraw();
}

void RunningGamePanel::RefreshGameOver() {
    m_ResignBtn->SetInteractable(!m_Game->IsGameOver());
}

void RunningGamePanel::RefreshOfferDraw() {
    const bool opponentOffers = m_Game->OpponentPlayer().OfferDraw();
    const bool isOffered = m_Game->SelfPlayer().OfferDraw() || opponentOffers;
    m_ResignBtn->GetObject().SetActive(!isOffered);
    m_ResignRequested->GetObject().SetActive(isOffered);
    if (opponentOffers && !m_Game->SelfPlayer().OfferDraw()) OpenPanel("DrawPopPanel");
}

void RunningGamePanel::OnResignRequestedBtn() {
    if (m_Game->SelfPlayer().OfferDraw()) {
        OpenPanel("DrawAndResignPanel");
    } else if (m_Game->OpponentPlayer().OfferDraw()) {
        OpenPanel("DrawPopPanel");
    }
}

}  // namespace braxel
