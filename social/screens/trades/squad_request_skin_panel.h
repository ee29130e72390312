#pragma once

#include <vector>

#include "engine/ui/recycling_list.h"
#include "framework/config/look_ups.h"
#include "social/screens/trades/squad_trade_item_ctrl.h"
#include "ui/kit/tabs.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Creates a trade: the player chooses a skin to ask for, and then three of the same kind to offer.
class SquadRequestSkinPanel : public engine::Component, public engine::ListSource {
public:
    void OnCreate() override;

    int GetNumberOfCells(engine::RecyclingList& list) override;
    float GetCellViewSize(engine::RecyclingList& list, int dataIndex) override;
    engine::Ref<engine::Object> GetCellView(engine::RecyclingList& list, int dataIndex,
                                            int cellIndex) override;

private:
    struct Row {
        std::vector<int> skins;  // up to three; empty for a heading
        int color = 0;           // only for a heading
    };

    bool IsOffering() const { return m_RequestSkinID != 0; }
    void RefreshSkinList();
    std::vector<int> ToChooseFrom(std::vector<int> skins) const;
    void AddRows(const std::vector<int>& skins);
    void AddGroup(int color);
    void Choose(SquadTradeItemCtrl& item);
    void AddOfferSkin(int skinID);
    void RefreshOfferList();
    void FillHeading(engine::Object& heading, int color);

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Label> m_TitleText = Bind("Head/Title");
    engine::Ref<Tabs> kinds_ = Bind("Kinds");
    engine::Ref<engine::Object> m_OfferParent = Bind("m_OfferParent");
    engine::Refs<engine::Button> offerSlots_ = BindAll("m_OfferParent");
    engine::Ref<engine::Label> tooFew_ = Bind("TooFew");
    engine::Ref<engine::RecyclingList> list_ = Bind("List");
    engine::Ref<engine::Object> heading_ = Bind("List/Cells/Heading");
    engine::Ref<engine::Object> row_ = Bind("List/Cells/Row");
    std::vector<Row> rows_;
    std::vector<int> hidden_;  // colours whose sets are folded
    int m_RequestSkinID = 0;
    std::vector<int> m_OfferList;
};

}  // namespace braxel
