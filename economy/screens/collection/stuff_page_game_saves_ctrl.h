#pragma once

#include "economy/screens/collection/stuff_page_game_saves_cell.h"

namespace braxel {

class StuffPageGameSavesGridView : public engine::GridView<std::int64_t> {};

// The games that the player has saved. More pages are fetched when the end of the list becomes visible.
class StuffPageGameSavesCtrl : public engine::Component {
public:
    void OnCreate() override;
    void OnShow() override;

private:
    void LoadFirstPage();
    void LoadUpTo(int page);
    void LoadNextPage();
    void LoadPage(std::function<void()> onEnd);
    void ShowGames();
    bool HasMore() const;

    engine::Ref<engine::Label> m_TxtTotalNum = Bind("m_TxtTotalNum");
    engine::Ref<engine::Button> m_BtnSort = Bind("m_BtnSort");
    engine::Ref<StuffPageGameSavesGridView> m_GridView = Bind("m_GridView");
    engine::Ref<engine::Object> empty_ = Bind("Empty");
    int m_curPage = 0;
    protodata::SortType shownOrder_ = protodata::RECENT_SORT;
};

}  // namespace braxel
