#include "economy/screens/collection/stuff_page_piece_grid_view.h"

#include <algorithm>

#include "chess/rules/piece.h"
#include "economy/skins/skin_repository.h"
#include "economy/skins/skin_service.h"
#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "onboarding/tutorial_manager.h"
#include "player/player_skin_repository.h"
#include "ui/panels/panel_anim_util.h"

namespace braxel {
namespace {

constexpr int kCardsInRow = 3, kToCome = 3;

std::vector<int> SkinsOf(int color) {
    std::vector<PieceSkin> rows = Braxel::SkinService().GetPieceSkinSet(color);
    std::ranges::sort(rows, {}, &PieceSkin::cid);
    std::vector<int> skins;
    for (const PieceSkin& row : rows) skins.push_back(row.skin_id);
    return skins;
}

}  // namespace

REGISTER_COMPONENT(StuffPagePieceGridView);

void StuffPagePieceGridView::OnCreate() {
    scroller->SetSource(this);
    TutorialManager::OnActionTriggered.Add(this, [this](TutorialManager::ActionType action) {
        if (action != TutorialManager::ActionType::OpenFirstCollectionSet) return;
        const auto cards = Cards();
        if (!cards.empty()) cards.front()->Get<StuffPageSkinCell>()->OnSelectActiveCard();
    });
}

void StuffPagePieceGridView::OnShow() {
    white_ = {Piece::White, true};
    black_ = {Piece::Black, true};
    ShowPiece();
    scroller->SetScrollPosition(0);
    PanelAnimUtil::GridListAnim(Cards(), kCardsInRow);
    const auto refresh = [this] { scroller->RefreshActiveCells(); };
    UntilHidden(SkinRepository::Instance().OnSkinStatusChanged.Add(this, refresh));
    UntilHidden(PlayerSkinRepository::Instance().OnSkinSelected.Add(this, refresh));
}

void StuffPagePieceGridView::ShowPiece() {
    rows_.clear();
    for (Section* section : {&white_, &black_}) {
        rows_.push_back({section, {}});
        std::vector<int> skins = section->isOpen ? SkinsOf(section->color) : std::vector<int>();
        skins.insert(skins.end(), kToCome, 0);
        for (std::size_t i = 0; i < skins.size(); ++i) {
            if (i % kCardsInRow == 0) rows_.emplace_back();
            rows_.back().skins.push_back(skins[i]);
        }
    }
    const float position = scroller->ScrollPosition();
    scroller->ReloadData();
    scroller->SetScrollPosition(position);
}

float StuffPagePieceGridView::GetCellViewSize(engine::RecyclingList&, int dataIndex) {
    constexpr float kHead = 141.24f, kCards = 366;
    return rows_[static_cast<std::size_t>(dataIndex)].head ? kHead : kCards;
}

engine::Ref<engine::Object> StuffPagePieceGridView::GetCellView(engine::RecyclingList& list, int dataIndex,
                                                                int) {
    const Row& row = rows_[static_cast<std::size_t>(dataIndex)];
    if (Section* section = row.head) {
        FoldHead& head = list.TakeCell(section == &white_ ? whiteHead_ : blackHead_);
        head.GetObject().SetActive(true);
        head.SetOpen(section->isOpen);
        head.onFold.ReplaceAll(this, [this, section](bool open) {
            section->isOpen = open;
            ShowPiece();
        });
        return &head.GetObject();
    }
    engine::Object& cards = list.TakeCell(*cellViewPrefab);
    cards.SetActive(true);
    for (std::size_t i = 0; i < kCardsInRow; ++i) {
        engine::Object& card = cards.Child(i);
        card.SetActive(i < row.skins.size());
        if (i < row.skins.size()) card.Get<StuffPageSkinCell>()->UpdateContent(row.skins[i]);
    }
    return &cards;
}

std::vector<engine::Ref<engine::Object>> StuffPagePieceGridView::Cards() const {
    std::vector<engine::Ref<engine::Object>> cards;
    for (int i = 0; i <= scroller->LastVisibleIndex(); ++i) {
        const auto row = scroller->CellAt(i);
        if (!row) continue;
        for (const auto& card : row->GetAllInChildren<StuffPageSkinCell>())
            cards.push_back(&card->GetObject());
    }
    return cards;
}

}  // namespace braxel
