#include "player/screens/profile/profile_history_game_ctrl.h"

#include "chess/records/history_game_repository.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {

REGISTER_COMPONENT(ProfileHistoryGameCtrl);

void ProfileHistoryGameCtrl::OnCreate() {
    m_ShowMoreBtn->onClick.Add(this, &ProfileHistoryGameCtrl::ShowMore);
}

void ProfileHistoryGameCtrl::RefreshContent(const ProfilePtr& profile) {
    profile_ = profile;
    GetObject().SetActive(false);
    if (profile->IsOwn()) return;
    auto& repository = ProfileHistoryGameRepository::Instance();
    const auto show = [this, profile, &repository] {
        if (profile != profile_) return;
        std::vector<GamePtr> games;
        for (const std::int64_t id : repository.GetGameList()) games.push_back(repository.Get(id));
        Show(std::move(games));
    };
    repository.Init(profile->Data.uid(), engine::Weak(this, show));
}

void ProfileHistoryGameCtrl::Show(std::vector<GamePtr> games) {
    games_ = std::move(games);
    m_HistoryListParent->DestroyChildren();
    rows_.clear();
    m_HistoryListMaxCount = 0;
    GetObject().SetActive(!games_.empty());
    if (!games_.empty()) ShowMore();
}

void ProfileHistoryGameCtrl::ShowMore() {
    constexpr std::size_t kStep = 5;
    const std::size_t count = std::min(games_.size(), static_cast<std::size_t>(m_HistoryShowLimit));
    m_HistoryListMaxCount = std::min(m_HistoryListMaxCount + kStep, count);
    more_->SetActive(m_HistoryListMaxCount < count);
    AddMissingRows();
}

void ProfileHistoryGameCtrl::AddMissingRows() {
    adding_.Stop();
    adding_ = StartRoutine(AddRows());
}

// Adds one row per frame, since each replays a whole game to find the captured pieces.
engine::Routine ProfileHistoryGameCtrl::AddRows() {
    while (rows_.size() < m_HistoryListMaxCount) {
        engine::Object& object = rowPrefab_->GetObject().Copy(&*m_HistoryListParent);
        object.SetActive(true);
        const auto row = object.Get<ProfileHistoryGameCell>();
        row->OnItemExpand.Add(this, [this, row] { CloseOthers(*row); });
        row->SetData(games_[rows_.size()]);
        row->ShowLineBelow(false);
        if (!rows_.empty()) rows_.back()->ShowLineBelow(true);
        rows_.push_back(row);
        co_await engine::NextFrame{};
    }
}

void ProfileHistoryGameCtrl::CloseOthers(const ProfileHistoryGameCell& open) {
    for (const auto& row : rows_) {
        if (row.Get() != &open) row->Collapse();
    }
}

}  // namespace braxel
