#pragma once

#include "economy/screens/collection/stuff_page_ctrl.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "player/profile_entity.h"
#include "ui/kit/round_progress_ctrl.h"

namespace braxel {

// Shows how much a player has collected. On the player's own profile each line opens the collection.
class ProfileCollectionCtrl : public engine::Component {
public:
    engine::Event<> onLeave;  // raised when the collection opens in the lobby

    void RefreshContent(const ProfilePtr& profile);

private:
    struct Line : Fields {
        engine::Ref<engine::Button> button = Bind("button");
        engine::Ref<engine::Label> percent = Bind("percent");
        engine::Ref<engine::Rect> back = Bind("back");
        engine::Ref<RoundProgressCtrl> bar = Bind("bar");
        engine::Ref<engine::Object> arrow = Bind("arrow");
    };
    void Show(Line& line, float share, bool isOwn, StuffPageCtrl::SelectPage page);
    void OpenCollection(StuffPageCtrl::SelectPage page);

    engine::Ref<engine::Label> m_TxtCollectionProgress = Bind("m_TxtCollectionProgress");
    engine::Records<Line> lines_ = List("line");  // pieces, hands, emotes
};

}  // namespace braxel
