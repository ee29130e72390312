#pragma once

#include "economy/screens/collection/stuff_page_emotes_grid_view.h"
#include "economy/screens/collection/stuff_page_hand_grid_view.h"
#include "economy/screens/collection/stuff_page_piece_grid_view.h"
#include "lobby/lobby_page.h"
#include "ui/kit/tabs.h"

namespace braxel {

// The lobby's collection page. Each tab has a view that fills itself whenever it is shown.
class StuffPageCtrl : public engine::Component, public ILobbyPage {
public:
    enum class SelectPage { None, Piece, Hand, Emotion, Save };  // None opens the pieces

    // Opens this page of the lobby.
    static void Open(SelectPage page);
    // Sets the initial tab if it is called before the page is first shown.
    void Select(SelectPage page);

    void OnStart() override;

private:
    void OnTab();
    void ShowDots();
    void Move(int tabs);

    engine::Ref<Tabs> tabs_ = Bind("Tabs");
    engine::Ref<StuffPagePieceGridView> m_PieceView = Bind("m_PieceView");
    engine::Ref<StuffPageHandGridView> m_HandView = Bind("m_HandView");
    engine::Ref<StuffPageEmotesGridView> m_EmoteView = Bind("m_EmoteView");
    engine::Ref<engine::Object> m_SaveView = Bind("m_SaveView");
    SelectPage m_CurrentSelect = SelectPage::None;
    bool isInit = false;
};

}  // namespace braxel
