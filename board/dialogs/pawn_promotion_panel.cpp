#include "board/dialogs/pawn_promotion_panel.h"

#include <algorithm>

#include "chess/game/game_mgr.h"
#include "engine/anim/tween.h"
#include "engine/render/theme.h"
#include "engine/scene/component_types.h"
#include "ui/kit/pointer_trigger_listener.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(PawnPromotionPanel);

void PawnPromotionPanel::Option::Show(bool pressed) const {
    engine::Tween::Scale(shadow, pressed ? 1.2f : 1.f, 0.2f);
    selectTag->SetActive(pressed);
    name->SetColor(engine::Theme::Get().GetColor(pressed ? "accent" : "soft"));
}

void PawnPromotionPanel::SetPromotion(const std::vector<Move>& moves, std::function<void(Move)> onChoice) {
    m_MoveList = moves;
    m_OnSuccess = std::move(onChoice);
    const IPlayer& self = GameMgr::Instance().Game().SelfPlayer();
    for (const Option& option : options_) {
        option.piece->SetSprite(UILoad::GetPieceSprite(option.type, self.PieceID(), self.PiecePhase()));
        option.shadow->SetSprite(UILoad::GetPieceShadow(option.type, self.PieceID(), self.PiecePhase()));
        PointerTriggerListener& listener = PointerTriggerListener::Get(*option.area);
        listener.onClick.ReplaceAll(this, [this, type = option.type](auto&) { Choose(type); });
        listener.onDown.ReplaceAll(this, [&option](auto&) { option.Show(true); });
        listener.onUp.ReplaceAll(this, [&option](auto&) { option.Show(false); });
    }
}

void PawnPromotionPanel::Choose(int pieceType) {
    const auto move = std::ranges::find(m_MoveList, pieceType, &Move::PromotionPieceType);
    if (move != m_MoveList.end() && m_OnSuccess) m_OnSuccess(*move);
    OnClose();
}

}  // namespace braxel
