#include "tests/ui/gallery.h"

#include "lobby/developer/gm_panel.h"
#include "player/screens/accounts/enter_name_panel.h"
#include "tests/screens/lobby_visit.h"

namespace braxel {
namespace {

// A signed-in player opens every panel.
class ScreenGallery : public LobbyVisit, public testing::WithParamInterface<Shown> {
protected:
    ScreenGallery() { engine::AudioDevice::UseSilence(); }
};

TEST_P(ScreenGallery, Opens) {
    Login({&running, &finished, &settings});
    ShowInThreeShapes(driver, GetParam());
}

template <class T>
T& Open(const char* name) {
    return *PanelMgr::Instance().OpenPanel<T>(name);
}

const Shown kShown[] = {
    {"EnterName", [](auto&) { Open<EnterNamePanel>("EnterNamePanel").SetDefaultRandomName(); }},
    {"Developer", [](auto&) { Open<GMPanel>("GMPanel"); }},
};

INSTANTIATE_TEST_SUITE_P(Panels, ScreenGallery, testing::ValuesIn(kShown),
                         [](const auto& shown) { return std::string(shown.param.name); });

}  // namespace
}  // namespace braxel
