#include "chess/records/history_game_repository.h"

#include <map>

#include "framework/local_player.h"
#include "framework/time_mgr.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"

namespace braxel {

using namespace protodata;

void FinishedGames::Save(GamePtr entity) {
    entity->OutcomeTime.SetValue(TimeMgr::Instance().TimeStamp());
    IGameRepository::Save(std::move(entity));
}

std::vector<std::int64_t> FinishedGames::GetGameList() const {
    auto ids = m_Dic.Keys();
    std::ranges::stable_sort(ids, std::greater(),
                             [this](std::int64_t id) { return m_Dic[id]->OutcomeTime.Value(); });
    return ids;
}

void FinishedGames::Fill(const Records& records, std::int64_t ownerUID) {
    std::map<std::int64_t, GamePtr> known;
    for (const auto& [id, game] : m_Dic) {
        if (game->OwnerUID == ownerUID) known[id] = game;
    }
    const std::vector<std::int64_t> before = GetGameList();
    m_Dic.Clear();
    for (const GameInfoData& record : records) {
        GamePtr game = known[record.uid()];
        if (game) {
            game->NewUpdate(record);
        } else {
            game = std::make_shared<GameEntity>(record, ownerUID);
        }
        m_Dic.Set(record.uid(), std::move(game));
    }
    if (GetGameList() != before) onRepositoryChange.Raise();
}

void HistoryGameRepository::Init(const S2C_33_get_game_history& games) {
    Fill(games.gamelist(), LocalPlayer::Get().uid);
}

void ProfileHistoryGameRepository::Init(std::int64_t uid, std::function<void()> onInit) {
    m_Dic.Clear();
    m_PlayerUID = uid;
    auto request = SignedRequest<C2S_32_get_game_history>(uid);
    NetworkMgr::Instance().Send(
        request, [this, uid, onInit = std::move(onInit)](const S2C_33_get_game_history& games) {
            if (uid != m_PlayerUID) return;  // another profile was opened meanwhile
            Fill(games.gamelist(), uid);
            if (onInit) onInit();
        });
}

}  // namespace braxel
