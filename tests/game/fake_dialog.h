#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <vector>

#include "chess/game/game_dialogs.h"
#include "economy/market/market_service.h"
#include "economy/rewards/package_service.h"
#include "engine/data/files.h"
#include "engine/scene/component_types.h"
#include "engine/testing/temp_folder.h"
#include "puzzles/puzzle_reward.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

// Implements all cards that games open.
class FakeDialog : public engine::Component,
                   public IPawnPromotion,
                   public IClockRequest,
                   public IRepentanceRequest,
                   public IGameResult,
                   public IMatchPanel,
                   public ICoinReward,
                   public IPackageReward,
                   public IPuzzleReward {
public:
    void SetPromotion(const std::vector<Move>& moves, std::function<void(Move)> onChoice) override {
        promotions = moves;
        choose = std::move(onChoice);
    }
    void OnClose() override { PanelMgr::Instance().ClosePanel("PawnPromotionPanel"); }
    void SetRequesting(int) override {}
    void Request() override {}
    void SetData(GamePtr) override {}
    void SetData(const protodata::S2C_313_get_boss_progress_reward&) override {}
    void SetGameMode(protodata::GameType mode) override { searched = mode; }
    void SetMatchResult(std::int64_t) override {}
    void SetCoins(int) override {}
    void SetReward(const std::vector<protodata::PackageRewardData>&, int) override {}

    std::vector<Move> promotions;
    std::function<void(Move)> choose;
    std::optional<protodata::GameType> searched;
};

// The game's own files, but with simple panels in place of the real screens.
inline const std::filesystem::path& AssetsWithFakeDialogs() {
    namespace fs = std::filesystem;
    static const engine::TempFolder folder;
    static const fs::path root = [] {
        const fs::path source = PROJECT_DIR "/assets", copy = folder / "assets";
        fs::create_directories(copy / "UIPrefab");
        const auto link = [](const fs::path& from, const fs::path& to) {
            for (const auto& entry : fs::directory_iterator(from)) {
                const fs::path name = to / entry.path().filename();
                if (!fs::exists(name)) fs::create_symlink(entry.path(), name);
            }
        };
        for (const std::string name :
             {"PawnPromotionPanel", "ClockRequestPanel", "ClockRequestPopPanel", "AskFriendBackMovePanel",
              "LiveGameResultPanel", "FriendGameResultPanel", "GameViewPanel", "MatchPlayerPanel",
              "DeclineMatchPanel", "PackageRewardPanel", "PiggyRewardPanel", "LuckCatRewardPanel",
              "GameRewardPanel", "GameRewardPanelTutorial"}) {
            engine::ReplaceFile(copy / "UIPrefab" / (name + ".xml"),
                                "<object name=\"" + name + "\"><FakeDialog/><UIAnimatedPanel/></object>");
        }
        link(source, copy);
        link(source / "UIPrefab", copy / "UIPrefab");
        return copy;
    }();
    return root;
}

}  // namespace braxel
