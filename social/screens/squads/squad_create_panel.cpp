#include "social/screens/squads/squad_create_panel.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "engine/text/unicode.h"
#include "framework/braxel.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"
#include "protocol/limits.h"
#include "social/squads/squad_service.h"
#include "ui/animation/motion.h"

namespace braxel {

using namespace protodata;

REGISTER_COMPONENT(SquadCreatePanel);

void SquadCreatePanel::OnCreate() {
    trsErrorTip->SetText(
        engine::Format("A name has {0} to {1} characters", kMinSquadNameLength, kMaxSquadNameLength));
    btn_create->onClick.Add(this, &SquadCreatePanel::OnClickCreate);
    btn_cancel->onClick.Add(this, [this] { card_->Close(); });
    input_squadName->onValueChanged.Add(this, &SquadCreatePanel::OnInputChanged);
    input_squadName->onSubmit.Add(this, [this](const std::string&) {
        if (btn_create->GetObject().IsActive())
            OnClickCreate();
        else
            createsWhenChecked_ = true;
    });
}

void SquadCreatePanel::OnStart() {
    input_squadName->Focus();
}

void SquadCreatePanel::OnInputChanged(const std::string& content) {
    const std::size_t length = engine::Utf16Length(content);
    const bool fits = length >= kMinSquadNameLength && length <= kMaxSquadNameLength;
    trsErrorTip2->SetActive(false);
    trsErrorTip->GetObject().SetActive(!fits);
    ShowCreate(false);
    createsWhenChecked_ = false;
    cor_checkName.Stop();
    if (fits) cor_checkName = StartRoutine(CheckName(content));
}

// Debounced: validates the name after a pause in typing. Ignores replies for an older text.
engine::Routine SquadCreatePanel::CheckName(std::string content) {
    constexpr float kPause = 0.3f;
    co_await engine::Seconds{kPause};
    auto request = SignedRequest<C2S_320_judge_squad_name>();
    request.set_squadname(content);
    const auto onReply = engine::Weak(this, [this, content](const S2C_321_judge_squad_name& reply) {
        if (input_squadName->Text() != content) return;
        trsErrorTip2->SetActive(reply.judge());
        ShowCreate(!reply.judge());
        if (std::exchange(createsWhenChecked_, false) && !reply.judge()) OnClickCreate();
    });
    NetworkMgr::Instance().Send(request, onReply);
}

void SquadCreatePanel::ShowCreate(bool show) {
    engine::Object& button = btn_create->GetObject();
    if (show == button.IsActive()) return;
    button.SetActive(show);
    if (!show) return;
    button.GetTransform().SetLocalScale({0, 0, 1});
    engine::Tween::Scale(button, 1, 0.35f).SetEase(kPop);
}

// Removes the focus from the field first, since the closing animation blocks taps but not Enter.
void SquadCreatePanel::OnClickCreate() {
    input_squadName->Blur();
    Braxel::SquadService().CreateSquad(input_squadName->Text(), callBack);
    card_->Close();
}

}  // namespace braxel
