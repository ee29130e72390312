#pragma once

#include <memory>
#include <string_view>

#include "engine/anim/particle_system.h"
#include "engine/render/image.h"
#include "engine/text/label.h"
#include "engine/ui/toggle.h"
#include "ui/animation/ui_animated_element.h"

namespace braxel {

enum class PageType { Play, Market, Stuff, Squad, Academy };
void FromText(std::string_view text, PageType& page);

// The background sprite of a tab, which depends on its position in the bar.
enum class ToggleSpriteType {
    Single,
    MiddleNoDot,
    MiddleWithDot,
    LeftBorder,
    LeftBorderNoDot,
    RightBorder,
    RightBorderNoDot,
};
void FromText(std::string_view text, ToggleSpriteType& type);

// One tab of the lobby's bar.
class LobbyPanelToggle : public engine::Component {
public:
    using Sprite = std::shared_ptr<const engine::Sprite>;
    struct ToggleSpriteGroup : Fields {
        ToggleSpriteType type = Value("type", ToggleSpriteType::Single);
        Sprite OffSprite = Value("off", Sprite());
        Sprite OnSprite = Value("on", Sprite());
    };

    const PageType page = Value("page", PageType::Play);
    // The number of tabs once this one is unlocked; 0 if it is always unlocked.
    const int stageNumber = Value("stageNumber", 0);

    engine::Toggle& GetToggle() const { return *toggle; }
    void SetSpriteGroup(const ToggleSpriteGroup& group);
    void SetToggleValue(bool on);  // back, icon, caption and red dot

    void ShowDot(bool show);
    void Click() { clickElement_->PlayAnimation("Click"); }
    void Unlock() { tabElement_->PlayAnimation("In"); }
    void Sparkle(bool play);

private:
    engine::Ref<engine::Toggle> toggle = Bind(".");
    engine::Ref<engine::Image> back_ = Bind(".");
    engine::Ref<engine::Image> icon_ = Bind("Icon");
    engine::Ref<engine::Label> caption_ = Bind("Caption");
    engine::Ref<engine::Image> dot_ = Bind("Dot");
    engine::Ref<UIAnimatedElement> clickElement_ = Bind("Icon");
    engine::Ref<UIAnimatedElement> tabElement_ = Bind(".");
    engine::Ref<engine::ParticleSystem> notVisitedParticles_ = Bind("NotVisited");
    Sprite plainIcon_ = Value("icon", Sprite());
    Sprite lightIcon_ = Value("lightIcon", Sprite());
    engine::Color plainColor_ = Value("color", engine::kWhite);
    engine::Color lightColor_ = Value("lightColor", engine::kWhite);
    // The dot of a selected tab is lower, like its icon.
    float dotY_ = Value("dotY", 56.f), dotOnY_ = Value("dotOnY", 45.2f);
    const ToggleSpriteGroup* spriteGroup = nullptr;
};

}  // namespace braxel
