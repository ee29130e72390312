#pragma once

#include "engine/ui/button.h"
#include "engine/ui/input_field.h"

namespace braxel {

// The button that clears a search field. The text belongs to the InputField.
class SearchField : public engine::Component {
public:
    void OnCreate() override;

private:
    engine::Ref<engine::InputField> field_ = Bind(".");
    engine::Ref<engine::Button> clearBtn_ = Bind("ClearBtn");
};

}  // namespace braxel
