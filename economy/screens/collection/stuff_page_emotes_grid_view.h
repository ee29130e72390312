#pragma once

#include "economy/screens/collection/skin_grid.h"
#include "economy/screens/rewards/item_progress_slider.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "ui/kit/emote_handler.h"

namespace braxel {

// An emote, by its id. A tap plays it, and equips or unequips it. If it is still locked, or if the player
// taps the bar, the cell shows the number of shards.
class StuffPageEmoteCell : public engine::Cell<int> {
public:
    void Initialize() override;
    void UpdateContent(const int& emote) override;
    void ShowUse();

private:
    void OnTap();
    void ShowPop();

    engine::Ref<engine::Image> m_Back = Bind(".");
    engine::Ref<engine::Button> m_Emote = Bind(".");
    engine::Ref<EmoteHandler> emoteHandler = Bind("emoteHandler");
    engine::Ref<ItemProgressSlider> m_Progress = Bind("m_Progress");
    engine::Ref<engine::Button> shards_ = Bind("m_Progress/Area");
    engine::Ref<engine::Object> m_Lock = Bind("m_Lock");
    engine::Ref<engine::Object> used_ = Bind("InUse");
    engine::Ref<engine::Object> m_ToolTip = Bind("m_ToolTip");
    engine::Ref<engine::Label> m_TipText = Bind("m_TipText");
    int m_SkinID = 0;
};

class StuffPageEmotesGridView : public SkinGrid {
public:
    void OnShow() override;
};

}  // namespace braxel
