#include "ui/lobby/play_page/boss_ladder.h"

#include <algorithm>

#include "engine/text/format.h"
#include "framework/config/confige_mgr.h"
#include "player/leagues.h"

namespace braxel {
namespace {

constexpr int kLastTier = 1;
constexpr int kLastTierPuzzles = 9;

std::vector<std::string> PuzzlesOf(int tier, int stage) {
    std::vector<std::string> ids;
    for (const auto& [id, puzzle] : ConfigeMgr::Instance().m_Puzzles) {
        if (puzzle.tier == tier && puzzle.stage == stage) ids.push_back(id);
    }
    return ids;
}

// Ids say tier, stage and number: "7_2_3".
std::string NumberOf(const std::string& puzzleId) {
    return puzzleId.substr(puzzleId.rfind('_') + 1);
}

std::string CurrentNumber(const PlayerEntity& player) {
    if (player.BossTier == kLastTier)
        return std::to_string(std::clamp(+player.BossPuzzle, 1, kLastTierPuzzles));
    const std::vector<std::string> ids = PuzzlesOf(player.BossTier, player.BossStage);
    if (ids.empty()) return std::to_string(+player.BossPuzzle);
    const int last = static_cast<int>(ids.size()) - 1;
    return NumberOf(ids[static_cast<std::size_t>(std::clamp(player.BossPuzzle - 1, 0, last))]);
}

}  // namespace

std::string GetPuzzleBossName(const PlayerEntity& player) {
    const std::string tier = GetRankName(player.BossTier.Value());
    return player.PuzzleCD != 0 ? engine::Format("Puzzle Boss {0}: Regenerating...", tier)
                                : engine::Format("Puzzle Boss {0}: #{1}", tier, CurrentNumber(player));
}

BossProgress GetBossProgress(const PlayerEntity& player) {
    BossProgress progress;
    if (player.BossTier == kLastTier) {
        progress.segments.resize(player.BossFinalList.size());
        progress.current = player.BossPuzzle - 1;
    } else {
        int stages = 0;
        for (const auto& [id, puzzle] : ConfigeMgr::Instance().m_Puzzles) {
            if (puzzle.tier == player.BossTier) stages = std::max(stages, puzzle.stage);
        }
        progress.segments.resize(static_cast<std::size_t>(stages));
        progress.current = player.BossStage - 1;
    }
    for (std::size_t i = 0; i < progress.segments.size(); ++i) {
        if (static_cast<int>(i) < progress.current) progress.segments[i] = 1;
    }
    const auto current = static_cast<std::size_t>(progress.current);
    if (player.BossTier != kLastTier && current < progress.segments.size()) {
        const auto puzzles = PuzzlesOf(player.BossTier, player.BossStage).size();
        if (puzzles > 0) {
            progress.segments[current] =
                static_cast<float>(player.BossPuzzle - 1) / static_cast<float>(puzzles);
        }
    }
    return progress;
}

}  // namespace braxel
