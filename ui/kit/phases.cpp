#include "ui/kit/phases.h"

#include "engine/scene/component_types.h"
#include "ui/kit/round_progress_ctrl.h"

namespace braxel {

REGISTER_COMPONENT(Phases);

void Phases::Show(const std::vector<float>& shares, const std::vector<bool>& unlocked) {
    for (std::size_t i = 0; i < phases_.size(); ++i) {
        phases_[i]->SetActive(i < shares.size());
        if (i >= shares.size()) continue;
        phases_[i]->Find<RoundProgressCtrl>("Level")->SetProgress(shares[i]);
        phases_[i]->Find("Unlocked")->SetActive(i < unlocked.size() && unlocked[i]);
    }
}

}  // namespace braxel
