#pragma once

#include <array>
#include <functional>
#include <string>

#include "engine/render/image.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// A card with three choices, numbered from 0.
class UITypeChoosePanel : public engine::Component {
public:
    struct Choice {
        std::string text, icon, selectedIcon;  // paths of sprites
    };

    void SetTitle(const std::string& title) { title_->SetText(title); }
    // `callBack` is called after the card has closed, but only if the choice differs from `type`.
    void SetInfo(int type, const std::array<Choice, 3>& choices, std::function<void(int)> callBack);

    void OnCreate() override;

private:
    void OnClickBtnClose();

    engine::Ref<PopUpCard> m_Card = Bind(".");
    engine::Ref<engine::Label> title_ = Bind("Head/Title");
    engine::Refs<engine::Button> buttons = BindAll("buttons");
    engine::Refs<engine::Label> texts = BindAll("texts");
    engine::Refs<engine::Image> images = BindAll("images");
    engine::Ref<engine::Rect> img_select = Bind("img_select");
    std::function<void(int)> callBack_;
    int nowType = 0;
    int oldType = 0;
};

}  // namespace braxel
