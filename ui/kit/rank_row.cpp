#include "ui/kit/rank_row.h"

#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(RankRow);

void RankRow::Show(int place, const std::string& points, bool isOwn) {
    constexpr int kLastOfTheBest = 3;
    place_->SetText(std::to_string(place));
    place_->SetColor(isOwn ? ownColor_ : place <= kLastOfTheBest ? bestColor_ : otherColor_);
    points_->SetText(points);
    own_->SetActive(isOwn);
}

}  // namespace braxel
