#pragma once

#include <string>

#include "engine/render/image.h"
#include "engine/text/label.h"

namespace braxel {

// The icon of an item with an amount.
class CurrencyCtrl : public engine::Component {
public:
    void SetCurrencyWithExtraParam(int itemId, int itemNum, const std::string& strContent, float fontSize);

private:
    engine::Ref<engine::Image> m_ImgIcon = BindOptional("m_ImgIcon");
    engine::Ref<engine::Label> m_TxtNum = BindOptional("m_TxtNum");
};

}  // namespace braxel
