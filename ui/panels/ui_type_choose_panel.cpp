#include "ui/panels/ui_type_choose_panel.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {

using engine::Color;

REGISTER_COMPONENT(UITypeChoosePanel);

void UITypeChoosePanel::SetInfo(int type, const std::array<Choice, 3>& choices,
                                std::function<void(int)> callBack) {
    constexpr Color kChosen{0.96f, 0.66f, 0.07f, 1};
    callBack_ = std::move(callBack);
    nowType = oldType = type;
    for (std::size_t i = 0; i < choices.size(); ++i) {
        const bool isChosen = static_cast<int>(i) == type;
        const Choice& choice = choices[i];
        texts[i]->SetText(choice.text);
        texts[i]->SetColor(isChosen ? kChosen : engine::kWhite);
        images[i]->SetSprite(
            engine::Resources::Get().Load<engine::Sprite>(isChosen ? choice.selectedIcon : choice.icon));
        if (isChosen) {
            const float y = buttons[i]->GetRect().AnchoredPosition().y;
            img_select->SetAnchoredPosition({img_select->AnchoredPosition().x, y});
        }
    }
}

void UITypeChoosePanel::OnCreate() {
    m_Card->onCloseAsked.Add(this, &UITypeChoosePanel::OnClickBtnClose);
    for (int type = 0; const auto& button : buttons) {
        button->onClick.Add(this, [this, type] {
            nowType = type;
            OnClickBtnClose();
        });
        ++type;
    }
}

void UITypeChoosePanel::OnClickBtnClose() {
    if (!GetObject().IsActive()) return;
    m_Card->Close([chosen = nowType, before = oldType, callBack = callBack_] {
        if (chosen != before && callBack) callBack(chosen);
    });
}

}  // namespace braxel
