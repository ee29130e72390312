#include "ui/kit/input_mask_emoji.h"

#include <glib.h>

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/ui/input_field.h"

namespace braxel {

REGISTER_COMPONENT(InputMaskEmoji);

void InputMaskEmoji::OnCreate() {
    const auto field = GetObject().Get<engine::InputField>();
    if (!field) return;
    field->validate = [](const std::string&, int, char32_t character) -> char32_t {
        switch (g_unichar_type(character)) {
            case G_UNICODE_NON_SPACING_MARK:
            case G_UNICODE_SURROGATE:
            case G_UNICODE_MODIFIER_SYMBOL:
            case G_UNICODE_OTHER_SYMBOL:
                return 0;
            default:
                return character;
        }
    };
}

}  // namespace braxel
