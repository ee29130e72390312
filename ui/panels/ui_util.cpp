#include "ui/panels/ui_util.h"

#include "engine/core/log.h"
#include "engine/data/resources.h"
#include "engine/scene/template.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

using engine::Object;
using engine::Ref;

namespace {

std::shared_ptr<const engine::Template> Load(const char* path) {
    return engine::Resources::Get().Load<engine::Template>(path);
}

}  // namespace

void UIUtil::ShowTopBar(Object& parent) {
    if (const auto source = Load("UtilPrefab/TopBarCtrl")) {
        Object::Instantiate(*source, &parent);
    } else {
        engine::log::Error("Can't find topbar prefab");
    }
}

Ref<CommonToolTip> UIUtil::ShowToolTip(Object& parent, ShowContentPos pos, const std::string& content,
                                       float offsetX, float offsetY, OnEnd onEnd) {
    const auto tip = Object::Instantiate(Load("UtilPrefab/CommonToolTip"), &parent).Get<CommonToolTip>();
    tip->SetContent(pos, content, offsetX, offsetY, std::move(onEnd));
    return tip;
}

Ref<CommonToolTip> UIUtil::ShowTopLayerToolTip(Object& target, ShowContentPos pos, const std::string& content,
                                               float offsetX, float offsetY, OnEnd onEnd) {
    Object& tip = Object::Instantiate(Load("UtilPrefab/CommonToolTip"), &PanelMgr::Instance().TipLayer());
    tip.Find("Root")->GetTransform().SetPosition(target.GetTransform().Position());
    tip.Get<CommonToolTip>()->SetContent(pos, content, offsetX, offsetY, std::move(onEnd));
    return tip.Get<CommonToolTip>();
}

std::vector<Ref<Object>> UIUtil::Below(const engine::PointerEvent& data) {
    std::vector<Ref<Object>> below;
    for (const engine::PointerHit& hit : engine::HitsAt(data.position)) {
        if (hit.object != data.hit.object) below.push_back(hit.object);
    }
    return below;
}

}  // namespace braxel
