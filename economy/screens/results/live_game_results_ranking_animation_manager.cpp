#include "economy/screens/results/live_game_results_ranking_animation_manager.h"

#include <algorithm>

#include "engine/app/screen.h"
#include "engine/scene/component_types.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"
#include "player/leagues.h"

namespace braxel {

using namespace protodata;
using engine::Tween;

namespace {

constexpr float kFoldSeconds = 0.3f;

}  // namespace

REGISTER_COMPONENT(LiveGameResultsRankingAnimationManager);

// After a resize the list may be lower, and would hide the player's row.
void LiveGameResultsRankingAnimationManager::OnStart() {
    boxHeight_ = playerDataHolderRectTransform->Size().y;
    rowsBottom_ = _resultsRankingScrollView->GetRect().OffsetMin().y;
    rowsTop_ = _resultsRankingScrollView->GetRect().OffsetMax().y;
    PlaceRows();
    engine::Screen::Get().onResized.Add(this, [this] {
        PlaceRows();
        if (_resultsRankingScrollView->GetContext().hasEntered) JumpToPlayer();
    });
}

void LiveGameResultsRankingAnimationManager::Initialize(GameType gameType, int earnedPoints,
                                                        int currentPoints) {
    _earnedPoints = earnedPoints;
    _currentPoints = currentPoints;
    resultTMP->SetText(gameType == FAST ? "LOCAL BLITZ LEAGUE RANKING" : "LOCAL RAPID LEAGUE RANKING");

    auto request = SignedRequest<C2S_172_get_ranking_list>();
    request.set_gametype(gameType);
    request.set_ranktype(LOCAL_RANK);
    const auto onRanking = engine::Weak(
        this, [this, gameType](const S2C_173_get_ranking_list& ranking) { TakeOver(ranking, gameType); });
    NetworkMgr::Instance().Send(request, onRanking);
}

void LiveGameResultsRankingAnimationManager::TakeOver(const S2C_173_get_ranking_list& ranking,
                                                      GameType gameType) {
    const int own = ranking.selfrankinglistitem().rank();
    std::vector<ResultsRankingItemData> rows;
    for (const RankingListItem& player : ranking.rankinglist()) {
        ResultsRankingItemData row{.player = player, .IsOnTopOfPlayer = player.rank() + 1 == own};
        if (player.uid() == ranking.selfrankinglistitem().uid()) {
            _playerRankingListIndex = static_cast<int>(rows.size());
            row = {player, true, false, _currentPoints, _earnedPoints};
            // The lobby uploads the avatar of a new league, so the ranking may still have the old one.
            if (GetGameTypeByHeadIconID(player.headicon()) == gameType) {
                const int league = GetRankLevel(static_cast<float>(_currentPoints));
                row.player.set_headicon(GetHeadIconID(gameType, league));
            }
        }
        rows.push_back(std::move(row));
    }
    if (rows.empty()) return;
    _resultsRankingScrollView->UpdateContents(std::move(rows));
    DataReady = true;
}

void LiveGameResultsRankingAnimationManager::StartInAnimation(float delay) {
    delay_ = delay;
    OnShow();
}

void LiveGameResultsRankingAnimationManager::OnShow() {
    if (delay_) StartRoutine(Run(*delay_));
}

engine::Routine LiveGameResultsRankingAnimationManager::Run(float delay) {
    co_await engine::Until{[this] { return DataReady; }};
    const engine::Color light = stageLight_->GetColor();
    light_->SetColor({light.r, light.g, light.b, light_->GetColor().a});
    resultImage->SetSprite(stageTitle_->GetSprite());
    for (const auto& element : leaving_) element->PlayAnimation("Out");
    co_await engine::Seconds{0.3f};
    rankingAnimator->PlayAnimation("In");
    JumpToPlayer();
    StartRoutine(BringInRows());
    co_await engine::Seconds{delay};
    FoldPlayerBox();
    co_await engine::Seconds{kFoldSeconds + 0.05f};
    JumpToPlayer();  // needs the final size of the list
    delay_.reset();
}

engine::Routine LiveGameResultsRankingAnimationManager::BringInRows() {
    std::vector<engine::Ref<ResultsRankingCell>> cells;
    for (const auto& cell : _resultsRankingScrollView->ActiveCells()) {
        cells.push_back(cell->GetObject().Get<ResultsRankingCell>());
        cells.back()->Hide();
    }
    std::ranges::sort(cells, {}, [](const auto& cell) { return cell->Index(); });
    for (const auto& cell : cells) {
        cell->Enter();
        co_await engine::Seconds{0.05f};
    }
    _resultsRankingScrollView->GetContext().hasEntered = true;
}

void LiveGameResultsRankingAnimationManager::JumpToPlayer() {
    _resultsRankingScrollView->JumpTo(_playerRankingListIndex);
}

// The list takes the space that the shrinking box leaves. On low screens it first shows only the player's
// row, until there is room for both neighbours.
void LiveGameResultsRankingAnimationManager::PlaceRows() {
    engine::Rect& list = _resultsRankingScrollView->GetRect();
    const float gained = boxHeight_ - playerDataHolderRectTransform->Size().y;
    const auto place = [&](float inset) {
        list.SetOffsets({list.OffsetMin().x, rowsBottom_ - gained + inset},
                        {list.OffsetMax().x, rowsTop_ - inset});
    };
    place(0);
    const float height = list.Size().y, row = _resultsRankingScrollView->CellSize();
    if (height < 3 * row) place((height - row) / 2);
}

void LiveGameResultsRankingAnimationManager::FoldPlayerBox() {
    playerDataAnimator->PlayAnimation("Out");
    engine::Rect& box = *playerDataHolderRectTransform;
    Tween::Value(this, box.Size().y, foldedHeight_, kFoldSeconds, [this, &box](float now) {
        box.SetHeight(now);
        PlaceRows();
        JumpToPlayer();
    });
    for (const Folded& folded : folded_) {
        engine::Vec2 value;
        if (!folded.position.empty()) {
            engine::FromText(folded.position, value);
            Tween::MoveAnchored(folded.part, value, kFoldSeconds);
        }
        if (!folded.size.empty()) {
            engine::FromText(folded.size, value);
            Tween::Resize(folded.part, value, kFoldSeconds);
        }
        if (folded.scale > 0) Tween::Scale(folded.part, folded.scale, kFoldSeconds);
    }
}

}  // namespace braxel
