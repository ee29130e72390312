#pragma once

#include <algorithm>
#include <functional>

#include "client/early_reader.h"
#include "engine/core/work_time.h"
#include "engine/data/files.h"
#include "engine/data/resources.h"
#include "engine/scene/scenes.h"
#include "engine/testing/driver.h"
#include "framework/boot/app_root.h"
#include "framework/local_player.h"
#include "player/player_repository.h"
#include "player/player_skin_repository.h"
#include "ui/panels/loading_panel.h"

namespace braxel {

// The game with a player signed in, for screens to open in. Once a picture was taken, frames include drawing
// them, in software but very small. A process has one window: keep one of these for all its measurements.
struct SignedIn {
    static constexpr std::int64_t kUid = 7;

    explicit SignedIn(glm::ivec2 window) : driver(window) {
        engine::Resources::Get().SetRoot(PACK);
        engine::Folders::Get().data = PACK;
        engine::Folders::Get().streamingAssets = PACK "/StreamingAssets";
        AppRoot::steps = {};
        engine::Scenes::Get().Load("Boot");
        driver.Step(2);
        LocalPlayer::Get().uid = kUid;
        protodata::S2C_31_get_account_data account;
        account.mutable_userdata()->set_uid(kUid);
        account.mutable_userdata()->set_nickname("Ada");
        account.mutable_userdata()->set_bosstier(7);
        PlayerRepository::Instance().Init(account);
        PlayerSkinRepository::Instance().Init({});
        ReadEarly();
        constexpr int kLoadingFrames = 50;
        for (int i = 0; i < kLoadingFrames; ++i) LoadingPanel::onCovering.Raise();
    }

    // The main thread's work in the longest of the next frames. `before` is done in the first one.
    double Longest(int frames, const std::function<void()>& before = {}) {
        double longest = 0;
        for (int i = 0; i < frames; ++i) {
            const double start = engine::WorkSeconds();
            if (i == 0 && before) before();
            driver.Step();
            longest = std::max(longest, engine::WorkSeconds() - start);
        }
        return longest;
    }

    engine::Driver driver;
};

}  // namespace braxel
