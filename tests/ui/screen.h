#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/audio/audio_device.h"
#include "engine/testing/driver.h"
#include "framework/audio/audio_mgr.h"
#include "framework/local_player.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

// The real panels and pictures, played without a display.
class Screen : public testing::Test {
protected:
    Screen() {
        engine::AudioDevice::UseSilence();
        engine::Resources::Get().SetRoot(PACK_DIR);
    }
    ~Screen() override {
        if (PanelMgr::IsInstanceExist()) PanelMgr::Instance().DestroyInstance();
        if (AudioMgr::IsInstanceExist()) AudioMgr::Instance().DestroyInstance();
        LocalPlayer::Get().isTutorialActive = false;
    }

    engine::Driver driver;
    PanelMgr& panels = PanelMgr::Instance();
};

}  // namespace braxel
