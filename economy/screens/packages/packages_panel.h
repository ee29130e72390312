#pragma once

#include "economy/screens/packages/package_item_ui.h"

namespace braxel {

// Two rows of packages that are being delivered.
// No screen uses it yet.
class PackagesPanel : public engine::Component {
public:
    void OnShow() override;

private:
    engine::Routine Update();

    bool byHand_ = Value("byHand", false);  // whether the player starts each delivery
    engine::Refs<PackageItemUI> normalPackages = BindAll("m_Back/Normal");
    engine::Refs<PackageItemUI> subPackages = BindAll("m_Back/Sub");
};

}  // namespace braxel
