#include "ui/kit/avatar.h"

#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(Avatar);

void Avatar::Show(std::shared_ptr<const engine::Sprite> head, int level, float progress) {
    head_->SetSprite(std::move(head));
    level_->SetText(std::to_string(level));
    m_LevelProgress->SetFillAmount(progress);
}

}  // namespace braxel
