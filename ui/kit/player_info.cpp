#include "ui/kit/player_info.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/text/format.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(PlayerInfo);

std::string PlayerCaption(int level, int collectionPercent) {
    return engine::Format("lvl {0} · collection {1}%", level, collectionPercent);
}

void PlayerInfo::Show(Sprite head, const std::string& name, const std::string& country,
                      const std::string& caption) {
    head_->SetSprite(std::move(head));
    name_->SetText(name);
    caption_->SetText(caption);
    flag_->GetObject().SetActive(!country.empty());
    if (!country.empty()) flag_->SetSprite(UILoad::LoadCountryFlag(country));
}

}  // namespace braxel
