#pragma once

#include <functional>

#include "chess/records/game_repository.h"
#include "framework/singleton.h"
#include "protocol/account.pb.h"

namespace braxel {

// The games that the player has saved, page by page in the order of the server.
class CollecttionGameRepository : public VuvuSingleton<CollecttionGameRepository>, public IGameRepository {
public:
    void InitCollectionGameList(const protodata::S2C_113_get_collection_game_list& firstPage);
    // Fetches the first page again, in the order of SortType.
    void Init(std::function<void()> onInit = {});
    // `onRequsetEnd` is called when the page has arrived. After a failure the page can be requested again.
    void RequestOtherPage(int page, std::function<void()> onRequsetEnd = {});
    bool Requesting = false;

    void Remove(std::int64_t gameID);
    void Clear() { m_Dic.Clear(); }

    ObservableProperty<protodata::SortType> SortType;
    ObservableProperty<int> m_TotalPage;
    ObservableProperty<int> m_TotalNum;  // games on the server, those on other pages included

private:
    void SaveAll(const Records& records);

    int request_ = 0;  // answers to earlier requests are outdated
};

}  // namespace braxel
