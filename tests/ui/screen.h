#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/audio/audio_device.h"
#include "engine/testing/driver.h"
#include "framework/audio/audio_mgr.h"
#include "framework/local_player.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

// The real panels and pictures, without a display. Another folder can replace the resource pack.
class Screen : public testing::Test {
protected:
    explicit Screen(const std::filesystem::path& pack = PACK_DIR) {
        engine::AudioDevice::UseSilence();
        engine::Resources::Get().SetRoot(pack);
        driver.Build("<object name='AppRoot'><AppRoot/></object>");
    }
    ~Screen() override {
        VuvuSingletonMgr::EndAll();
        LocalPlayer::Get().isTutorialActive = false;
    }

    template <class T>
    static T& Open(const char* name, PanelLayer layer = PanelLayer::Panel) {
        return *PanelMgr::Instance().OpenPanel<T>(name, layer);
    }
    // Builds a panel in the middle of the screen from the text of a template.
    static engine::Object& Build(const std::string& xml) {
        return engine::Driver::Build(xml, &engine::Driver::Find("/Canvas/PanelLayer"));
    }

    engine::Driver driver;
};

}  // namespace braxel
