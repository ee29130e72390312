#include "ui/kit/list_state.h"

#include "engine/scene/component_types.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace braxel {
namespace {

void Listen(engine::Ref<engine::Button> button, std::function<void()> onClick) {
    button->onClick.Clear();
    if (onClick) button->onClick.Add(&*button, std::move(onClick));
}

}  // namespace

REGISTER_COMPONENT(ListState);

void ListState::ShowEmpty(const std::string& text, const std::string& action,
                          std::function<void()> onAction) {
    empty_->Find<engine::Label>("Text")->SetText(text);
    empty_->Find("ActionBtn")->SetActive(!action.empty());
    empty_->Find<engine::Label>("ActionBtn/Label")->SetText(action);
    Listen(empty_->Find<engine::Button>("ActionBtn"), std::move(onAction));
    Show(empty_);
}

void ListState::ShowFailure(const std::string& text, std::function<void()> onRetry) {
    failed_->Find<engine::Label>("Text")->SetText(text);
    Listen(failed_->Find<engine::Button>("RetryBtn"), std::move(onRetry));
    Show(failed_);
}

void ListState::Show(engine::Ref<engine::Object> shown) {
    for (const auto& part : {loading_, empty_, failed_}) part->SetActive(part == shown);
}

}  // namespace braxel
