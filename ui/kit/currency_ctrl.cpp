#include "ui/kit/currency_ctrl.h"

#include "engine/scene/component_types.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(CurrencyCtrl);

void CurrencyCtrl::SetCurrencyWithExtraParam(int itemId, int itemNum, const std::string& strContent,
                                             float fontSize) {
    if (m_ImgIcon) m_ImgIcon->SetSprite(UILoad::GetItemTypeIcon(itemId));
    if (!m_TxtNum) return;
    m_TxtNum->SetText(std::to_string(itemNum) + strContent);
    m_TxtNum->SetFontSize(fontSize);
}

}  // namespace braxel
