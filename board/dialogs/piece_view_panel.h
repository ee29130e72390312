#pragma once

#include "engine/text/label.h"
#include "ui/kit/skin_picture.h"
#include "ui/kit/tabs.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Shows the piece sets of both players.
class PieceViewPanel : public engine::Component {
public:
    void OnStart() override;

private:
    struct Row : Fields {
        engine::Ref<engine::Image> icon = Bind("icon");
        engine::Ref<engine::Image> shadow = Bind("shadow");
        engine::Ref<engine::Label> name = Bind("name");
    };

    void SetData(int skinID, int phase);

    engine::Ref<Tabs> tabs_ = Bind("Tabs");  // the opponent's set, then the player's
    engine::Ref<engine::Label> m_SkinName = Bind("m_SkinName");
    engine::Records<Row> rows_ = List("piece");  // in the order of Piece::PieceList
};

}  // namespace braxel
