#pragma once

#include "engine/ui/button.h"
#include "engine/ui/input_field.h"

namespace braxel {

// The cross of a field for searching, which empties it. The text itself is the InputField's.
class SearchField : public engine::Component {
public:
    void OnCreate() override;

private:
    engine::Ref<engine::InputField> field_ = Bind(".");
    engine::Ref<engine::Button> clearBtn_ = Bind("ClearBtn");
};

}  // namespace braxel
