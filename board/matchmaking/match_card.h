#pragma once

#include <optional>
#include <string>

#include "engine/render/image.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "ui/kit/round_progress_ctrl.h"
#include "ui/kit/ui_load.h"

namespace braxel {

// The card of one of the two players.
class MatchCard : public engine::Component {
public:
    struct Player {
        UILoad::Sprite head;
        std::string name, country;
        int level, collection;
        std::optional<float> rating;  // empty in boss games
    };
    void Show(const Player& player);

private:
    engine::Ref<engine::Image> head_ = Bind("Head");
    engine::Ref<RoundProgressCtrl> rankProgress_ = Bind("Rank/Level");
    engine::Ref<engine::Object> rank_ = Bind("Rank");
    engine::Ref<engine::Image> flag_ = Bind("Flag");
    engine::Ref<engine::Label> name_ = Bind("Name");
    engine::Ref<engine::Label> rating_ = Bind("Rating");
    engine::Ref<engine::Label> levelAndCollection_ = Bind("LevelAndCollection");
};

}  // namespace braxel
