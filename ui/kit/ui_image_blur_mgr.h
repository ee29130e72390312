#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/render/image.h"
#include "framework/singleton.h"

namespace braxel {

// An image that can be blurred together with the others of its layer.
// No screen uses it yet.
class UIImageBlurCtrl : public engine::Component {
public:
    std::string m_Key = Value("m_Key", "");
    engine::Ref<engine::Image> m_MainImage = Bind("m_MainImage");
};

// Blurs one layer of images at a time: the latest one that is still visible.
// No screen uses it yet.
class UIImageBlurMgr : public VuvuSingleton<UIImageBlurMgr> {
public:
    void ShowBlur(UIImageBlurCtrl& ctrl);
    void HideBlur(UIImageBlurCtrl& ctrl);

private:
    using Layer = std::pair<std::string, std::vector<engine::Ref<UIImageBlurCtrl>>>;

    std::vector<Layer> m_Stack;
};

}  // namespace braxel
