#include "lobby/tabs/lobby_panel_toggle.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {

REGISTER_COMPONENT(LobbyPanelToggle);

void FromText(std::string_view text, PageType& page) {
    engine::ReadChoice(text, {"Play", "Market", "Stuff", "Squad", "Academy"}, page);
}

void FromText(std::string_view text, ToggleSpriteType& type) {
    engine::ReadChoice(text,
                       {"Single", "MiddleNoDot", "MiddleWithDot", "LeftBorder", "LeftBorderNoDot",
                        "RightBorder", "RightBorderNoDot"},
                       type);
}

void LobbyPanelToggle::SetSpriteGroup(const ToggleSpriteGroup& group) {
    spriteGroup = &group;
    SetToggleValue(toggle->IsOn());
}

void LobbyPanelToggle::SetToggleValue(bool on) {
    if (spriteGroup) back_->SetSprite(on ? spriteGroup->OnSprite : spriteGroup->OffSprite);
    icon_->SetSprite(on ? lightIcon_ : plainIcon_);
    caption_->SetColor(on ? lightColor_ : plainColor_);
    engine::Rect& dot = dot_->GetRect();
    dot.SetAnchoredPosition({dot.AnchoredPosition().x, on ? dotOnY_ : dotY_});
}

void LobbyPanelToggle::ShowDot(bool show) {
    dot_->GetObject().SetActive(show);
}

void LobbyPanelToggle::Sparkle(bool play) {
    if (play) {
        if (notVisitedParticles_->IsStopped()) notVisitedParticles_->Play();
    } else {
        notVisitedParticles_->Stop();
        notVisitedParticles_->Clear();
    }
}

}  // namespace braxel
