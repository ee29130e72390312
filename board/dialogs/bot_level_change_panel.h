#pragma once

#include "engine/scene/object.h"
#include "engine/scene/rect.h"
#include "engine/text/label.h"
#include "engine/ui/pointer.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Chooses the strength of the buddy bot with a slider, which has a dot for each level.
class BotLevelChangePanel : public engine::Component, public engine::DragHandler {
public:
    void OnCreate() override;
    void OnStart() override;
    void OnBeginDrag(engine::PointerEvent&) override {}
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;

private:
    void OnClickDot(int level);
    void SetBotLevel(float seconds);
    void UpdateDifficultyText(int level);
    int GetMinDistanceLevel(float width) const;
    float DotAt(int level) const;

    engine::Ref<engine::Object> m_DotPrefab = Bind("m_DotPrefab");
    engine::Ref<engine::Rect> m_ProgressBack = Bind("m_ProgressBack");
    engine::Ref<engine::Rect> m_ProgressBar = Bind("m_ProgressBar");
    engine::Ref<engine::Label> m_DiffcultText = Bind("m_DiffcultText");
    int levels_ = 0;
};

}  // namespace braxel
