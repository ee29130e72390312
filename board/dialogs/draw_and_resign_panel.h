#pragma once

#include "engine/render/image.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Offers a draw or resigns. The player first chooses, and then confirms.
class DrawAndResignPanel : public engine::Component {
public:
    void OnStart() override;

private:
    // One of the two choices, with the picture that marks it as chosen.
    struct Choice : Fields {
        void Show(bool chosen) const;

        engine::Ref<engine::Button> button = Bind("button");
        engine::Ref<engine::Image> picture = Bind("picture");
        engine::Ref<engine::Label> text = Bind("text");
        engine::Ref<engine::Object> outline = Bind("outline");
        std::string drawing = Value("drawing", "");
    };

    void Choose(std::size_t choice);
    void OnConfirmBtn();
    static void OfferDraw();

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Records<Choice> choices_ = List("choice");  // offering a draw, then resigning
    engine::Ref<engine::Button> m_CancelBtn = Bind("Buttons/m_CancelBtn");
    engine::Ref<engine::Button> m_ConfirmBtn = Bind("Buttons/m_ConfirmBtn");
    engine::Ref<engine::Button> resignBtn_ = Bind("ResignButtons/m_ConfirmBtn");  // resigning can't be undone
    engine::Ref<engine::Button> resignCancelBtn_ = Bind("ResignButtons/m_CancelBtn");
    engine::Ref<engine::Object> buttons_ = Bind("Buttons");
    engine::Ref<engine::Object> resignButtons_ = Bind("ResignButtons");
    std::optional<std::size_t> chosen_;
};

}  // namespace braxel
