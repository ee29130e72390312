#include "ui/kit/tabs.h"

#include <algorithm>

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {

REGISTER_COMPONENT(Tabs);

void Tabs::OnCreate() {
    items_ = GetObject().GetAllInChildren<engine::Toggle>();
    if (items_.empty()) return;
    shown_ = Chosen();
    items_[static_cast<std::size_t>(shown_)]->SetOnSilently(true);
    for (const auto& item : items_) {
        item->onValueChanged.Add(this, [this](bool on) {
            if (!on || Chosen() == shown_) return;
            shown_ = Chosen();
            ShowPage();
            onTab.Raise(shown_);
        });
    }
}

int Tabs::Chosen() const {
    const auto on = std::ranges::find_if(items_, [](const auto& item) { return item->IsOn(); });
    return on == items_.end() ? 0 : static_cast<int>(on - items_.begin());
}

void Tabs::Choose(int tab) {
    items_.at(static_cast<std::size_t>(tab))->SetOn(true);
}

void Tabs::SetPages(std::vector<engine::Ref<engine::Object>> pages) {
    pages_ = std::move(pages);
    ShowPage();
}

void Tabs::ShowPage() {
    for (std::size_t i = 0; i < pages_.size(); ++i) pages_[i]->SetActive(static_cast<int>(i) == shown_);
}

void Tabs::ShowDot(int tab, bool show) {
    items_.at(static_cast<std::size_t>(tab))->GetObject().Find("Dot")->SetActive(show);
}

}  // namespace braxel
