#pragma once

#include <functional>

#include "economy/screens/skins/phase_option.h"

namespace braxel {

// The phases of a piece set or a hand, side by side. One is selected, and a bubble shows its shards.
class PhaseOptions : public engine::Component {
public:
    // `offered` is the number of shards that a purchase would add, shown behind the owned ones. Without
    // `phase`, selects the one that shards are filling, or keeps the current one.
    void Show(int skinId, int offered = 0, int phase = 0);
    void Choose(int phase);
    int Chosen() const { return phase_; }
    // Also called by Show, so set it first.
    std::function<void(int phase)> onChosen;

private:
    engine::Ref<PhaseOption> prefab_ = Bind("m_PieceOptionPrefab");
    engine::Ref<engine::Object> row_ = Bind("Row");
    bool tellsFull_ = Value("tellsFull", true);  // also shows the shards of full phases
    std::vector<engine::Ref<PhaseOption>> options_;
    int skinId_ = 0, offered_ = 0, phase_ = 0;
};

}  // namespace braxel
