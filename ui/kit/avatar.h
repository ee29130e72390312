#pragma once

#include <memory>

#include "engine/text/label.h"
#include "ui/kit/circle_rouned_ctrl.h"

namespace braxel {

// A head in the ring of its level.
class Avatar : public engine::Component {
public:
    // `progress` is the way to the next level, from 0 to 1.
    void Show(std::shared_ptr<const engine::Sprite> head, int level, float progress);

private:
    engine::Ref<engine::Image> head_ = Bind("Head");
    engine::Ref<engine::Label> level_ = Bind("Level");
    engine::Ref<CircleRounedCtrl> m_LevelProgress = Bind("m_LevelProgress");
};

}  // namespace braxel
