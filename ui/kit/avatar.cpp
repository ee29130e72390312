#include "ui/kit/avatar.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {

REGISTER_COMPONENT(Avatar);

void Avatar::Show(std::shared_ptr<const engine::Sprite> head, int level, std::optional<float> progress) {
    head_->SetSprite(std::move(head));
    level_->SetText(std::to_string(level));
    m_LevelProgress->GetObject().SetActive(progress.has_value());
    img_levelMax->SetActive(!progress);
    if (progress) m_LevelProgress->SetFillAmount(*progress);
}

}  // namespace braxel
