#pragma once

#include <string>

#include "engine/scene/object.h"
#include "engine/text/label.h"

namespace braxel {

// The rank and points in a ranking. The PlayerInfo beside it shows the player.
class RankRow : public engine::Component {
public:
    void Show(int place, const std::string& points, bool isOwn);

private:
    engine::Ref<engine::Label> place_ = Bind("Rank");
    engine::Ref<engine::Label> points_ = Bind("Points");
    engine::Ref<engine::Object> own_ = Bind("Own");
    engine::Color bestColor_ = Value("bestColor", engine::kWhite);
    engine::Color ownColor_ = Value("ownColor", engine::kWhite);
    engine::Color otherColor_ = Value("otherColor", engine::kWhite);
};

}  // namespace braxel
