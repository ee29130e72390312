#pragma once

#include "economy/screens/packages/package_item_ui.h"

namespace braxel {

// Two rows of packages on their way to the player.
class PackagesPanel : public engine::Component {
public:
    void OnShow() override;

private:
    engine::Routine Update();

    bool byHand_ = Value("byHand", false);  // the player sends each package off
    engine::Refs<PackageItemUI> normalPackages = BindAll("m_Back/Normal");
    engine::Refs<PackageItemUI> subPackages = BindAll("m_Back/Sub");
};

}  // namespace braxel
