#pragma once

#include <functional>
#include <string>

#include "engine/render/group.h"
#include "engine/render/image.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "ui/panels/pop_panel_anim_ctrl.h"

namespace braxel {

// A notice that drops in at the top, with one thing to do about it. A tap on it or a push up dismisses it,
// and it leaves by itself after a while; what lies below can be used meanwhile.
class SingleConfirmPopPanel : public engine::Component {
public:
    enum Style { Yellow, Blue };

    // The tip is rich: names in it pass engine::EscapeMarkup.
    void SetData(const std::string& tip, int style, const std::string& btnText,
                 std::function<void()> onConfirm = {}, std::function<void()> onCancel = {});

    // Leaves unanswered as soon as something else needs the place.
    void GiveWayWhen(std::function<bool()> isInTheWay, std::function<void()> onGaveWay);

    void OnStart() override;
    void OnUpdate() override;

private:
    void OnClickBtnGo();
    void OnCloseBtn();
    void Leave(std::function<void()> then);

    engine::Ref<PopPanelAnimCtrl> m_CloseCtrl = Bind("m_CloseCtrl");
    engine::Ref<engine::Label> m_TipText = Bind("m_TipText");
    engine::Ref<engine::Image> pawn_ = Bind("Pawn");  // looks over the upper edge
    engine::Ref<engine::Group> m_Group = Bind("m_Group");
    engine::Ref<engine::Button> m_YellowConfirmBtn = Bind("m_YellowConfirmBtn");
    engine::Ref<engine::Label> m_YellowBtnText = Bind("m_YellowBtnText");
    engine::Ref<engine::Button> m_BlueConfirmBtn = Bind("m_BlueConfirmBtn");
    engine::Ref<engine::Label> m_BlueBtnText = Bind("m_BlueBtnText");
    std::shared_ptr<const engine::Sprite> yellowPawn_ =
        Value("yellowPawn", std::shared_ptr<const engine::Sprite>());
    std::shared_ptr<const engine::Sprite> bluePawn_ =
        Value("bluePawn", std::shared_ptr<const engine::Sprite>());
    std::function<void()> m_OnConfirm, m_OnCancel, onGaveWay_;
    std::function<bool()> isInTheWay_;
    bool leaving_ = false;
};

}  // namespace braxel
