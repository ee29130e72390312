#pragma once

#include "economy/packages/package_repository.h"
#include "engine/render/image.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "ui/kit/clock_ctrl.h"

namespace braxel {

// A slot for a package that has to be delivered before it can be opened.
// No screen uses it yet.
class PackageItemUI : public engine::Component {
public:
    // Called every second to update the time. An empty slot has no package.
    void Set(const protodata::PackageData& package, PackageItemState state);

    void OnCreate() override;

private:
    void OnInteractionButtonClick();

    bool isSubItem = Value("isSubItem", false);
    engine::Ref<engine::Image> packageImage = Bind("packageImage");
    engine::Ref<ClockCtrl> clockCtrl = Bind("clockCtrl");
    engine::Ref<engine::Label> text_ = Bind("Text");
    engine::Ref<engine::Button> interactionButton = Bind("interactionButton");
    engine::Ref<engine::Label> interactionButtonTMP = Bind("interactionButton/Label");
    std::int64_t uid_ = 0;
    PackageItemState _packageItemState = PackageItemState::Empty;
};

}  // namespace braxel
