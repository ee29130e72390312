#include "economy/screens/market/out_of_cost_panel.h"

#include "engine/scene/component_types.h"

namespace braxel {

void OutOfCostPanel::SetType(bool isCoins) {
    m_CoinsParent->SetActive(isCoins);
    m_GemsParent->SetActive(!isCoins);
    m_Title->SetText(isCoins ? "Out of Coins!" : "Out of Gems!");
}

REGISTER_COMPONENT(OutOfCostPanel);

}  // namespace braxel
