#include "economy/screens/packages/packages_panel.h"

#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(PackagesPanel);

void PackagesPanel::OnShow() {
    StartRoutine(Update());
}

engine::Routine PackagesPanel::Update() {
    const auto show = [this](const engine::Refs<PackageItemUI>& places,
                             const PackageRepository::Packages& packages) {
        const auto states = PackageRepository::StatesOf(packages, places.size(), byHand_);
        for (std::size_t i = 0; i < places.size(); ++i)
            places[i]->Set(i < packages.size() ? packages[i] : protodata::PackageData(), states[i]);
    };
    const PackageRepository& packages = PackageRepository::Instance();
    for (;;) {
        show(normalPackages, packages.NormalPackageList);
        show(subPackages, packages.SubPackageList);
        co_await engine::Seconds{1};
    }
}

}  // namespace braxel
