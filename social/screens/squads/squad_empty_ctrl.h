#pragma once

#include <set>
#include <vector>

#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "engine/ui/recycling_list.h"
#include "social/squads/squad_service.h"

namespace braxel {

// Ways to get a new squad: create one, accept an invitation, or join one that has room.
class SquadEmptyCtrl : public engine::Component, public engine::ListSource {
public:
    void ShowSquadList();

    void OnCreate() override;
    void OnShow() override;

    int GetNumberOfCells(engine::RecyclingList& list) override;
    float GetCellViewSize(engine::RecyclingList& list, int dataIndex) override;
    engine::Ref<engine::Object> GetCellView(engine::RecyclingList& list, int dataIndex,
                                            int cellIndex) override;

private:
    enum class Kind { Reward, Create, Requests, Request, Recommendations, Recommendation };
    struct Row {
        Kind kind;
        SquadPtr squad;
        bool m_ShowMember = false;
    };

    void FillCreate(engine::Object& cell);
    void FillSquad(engine::Object& cell, const Row& row);
    void Join(std::int64_t uid, bool isInvited);
    void OnCreateBtn(engine::Object& button);

    engine::Ref<engine::RecyclingList> scroller = Bind("m_ScrollView");
    engine::Ref<engine::Object> cells_ = Bind("m_ScrollView/Cells");
    std::vector<Row> m_ItemList;
    std::set<std::int64_t> joining_;  // squads whose answer is pending
};

}  // namespace braxel
