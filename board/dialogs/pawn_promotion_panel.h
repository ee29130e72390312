#pragma once

#include "chess/game/game_dialogs.h"
#include "engine/render/image.h"
#include "engine/scene/object.h"
#include "engine/scene/rect.h"
#include "engine/text/label.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Chooses the piece that a pawn is promoted to.
class PawnPromotionPanel : public engine::Component, public IPawnPromotion {
public:
    void SetPromotion(const std::vector<Move>& moves, std::function<void(Move)> onChoice) override;
    void OnClose() override { card_->Close(); }

private:
    struct Option : Fields {
        void Show(bool pressed) const;

        int type = Value("type", 0);
        engine::Ref<engine::Object> area = Bind("area");
        engine::Ref<engine::Object> selectTag = Bind("selectTag");
        engine::Ref<engine::Image> shadow = Bind("shadow");
        engine::Ref<engine::Image> piece = Bind("piece");
        engine::Ref<engine::Label> name = Bind("name");
    };

    void Choose(int pieceType);

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Records<Option> options_ = List("option");
    std::vector<Move> m_MoveList;
    std::function<void(Move)> m_OnSuccess;
};

}  // namespace braxel
