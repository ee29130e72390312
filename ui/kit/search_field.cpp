#include "ui/kit/search_field.h"

#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(SearchField);

void SearchField::OnCreate() {
    field_->onValueChanged.Add(
        this, [this](const std::string& text) { clearBtn_->GetObject().SetActive(!text.empty()); });
    clearBtn_->onClick.Add(this, [this] {
        field_->SetText("");
        field_->Focus();
    });
}

}  // namespace braxel
