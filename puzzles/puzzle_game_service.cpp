#include "puzzles/puzzle_game_service.h"

#include <charconv>

#include "engine/core/log.h"
#include "framework/braxel.h"
#include "framework/config/confige_mgr.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"
#include "player/leagues.h"
#include "player/player_repository.h"

namespace braxel {

using namespace protodata;

namespace {

constexpr int kFinalTier = 1;
constexpr int kMostFinalPuzzles = 9;

const PlayerEntity& Player() {
    return *PlayerRepository::Instance().Get();
}

// "7_2_13" -> 13
int NumberInStage(const std::string& puzzleId) {
    const std::size_t start = puzzleId.find('_', puzzleId.find('_') + 1) + 1;
    int number = 0;
    std::from_chars(puzzleId.data() + start, puzzleId.data() + puzzleId.size(), number);
    return number;
}

}  // namespace

PuzzleGameService& Braxel::PuzzleGameService() {
    static braxel::PuzzleGameService service;
    return service;
}

int PuzzleGameService::GetStageMax(int tier) const {
    if (tier == kFinalTier) return 1;
    int last = 0;
    for (const auto& [id, puzzle] : ConfigeMgr::Instance().m_Puzzles) {
        if (puzzle.tier == tier) last = std::max(last, puzzle.stage);
    }
    return last;
}

std::vector<std::string> PuzzleGameService::GetPuzzleList(int tier, int stage) const {
    if (tier == kFinalTier && stage == 1) return Player().BossFinalList;
    std::vector<std::string> ids;
    for (const auto& [id, puzzle] : ConfigeMgr::Instance().m_Puzzles) {
        if (puzzle.tier == tier && puzzle.stage == stage) ids.push_back(id);
    }
    return ids;
}

int PuzzleGameService::GetPuzzleMax(int tier, int stage) const {
    return static_cast<int>(GetPuzzleList(tier, stage).size());
}

const Puzzle* PuzzleGameService::GetPuzzleInfo(int tier, int stage, int puzzle) const {
    const auto ids = GetPuzzleList(tier, stage);
    if (puzzle < 1 || ids.empty()) return nullptr;
    const std::string& id = ids[std::min(static_cast<std::size_t>(puzzle), ids.size()) - 1];
    const Puzzle* info = ConfigeMgr::Instance().m_Puzzles.Find(id);
    if (!info) engine::log::Error("there is no puzzle {}", id);
    return info;
}

int PuzzleGameService::GetPuzzleIndex(int tier, int stage, int puzzle) const {
    if (tier == kFinalTier && stage == 1) return std::clamp(puzzle, 1, kMostFinalPuzzles);
    const Puzzle* info = GetPuzzleInfo(tier, stage, puzzle);
    return info ? NumberInStage(info->puzzle_id) : puzzle;
}

float PuzzleGameService::GetStageProgress(int tier, int stage) const {
    const std::pair place(-tier, stage);
    const std::pair own(-Player().BossTier, Player().BossStage.Value());
    if (place != own) return place < own ? 1 : 0;
    const int count = GetPuzzleMax(tier, stage);
    return count > 0 ? static_cast<float>(Player().BossPuzzle - 1) / static_cast<float>(count) : 0;
}

std::string PuzzleGameService::GetPuzzleBossName() const {
    const int tier = Player().BossTier;
    const std::string name = GetRankName(tier);
    if (Player().PuzzleCD != 0) return fmt::format("Puzzle Boss {}: Regenerating...", name);
    return fmt::format("Puzzle Boss {}: #{}", name,
                       GetPuzzleIndex(tier, Player().BossStage, Player().BossPuzzle));
}

void PuzzleGameService::UpdateFinalPuzzleStage(std::function<void(bool hasArrived)> onEnd) {
    NetworkMgr::Instance().Send(
        SignedRequest<C2S_266_get_final_boss_stages>(),
        [onEnd, player = PlayerRepository::Instance().Get()](const S2C_267_get_final_boss_stages& reply) {
            player->BossPuzzle.SetValue(1);
            player->BossFinalList.assign(reply.puzzles().begin(), reply.puzzles().end());
            player->PuzzleCD.SetValue(0);
            onEnd(true);
        },
        [onEnd](Error) { onEnd(false); });
}

}  // namespace braxel
