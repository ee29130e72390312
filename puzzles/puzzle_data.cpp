#include "puzzles/puzzle_data.h"

#include <stdexcept>
#include <unordered_map>

#include "engine/core/log.h"
#include "engine/data/json.h"
#include "engine/data/parse_number.h"
#include "engine/data/resources.h"
#include "framework/config/confige_mgr.h"

namespace braxel {
namespace {

std::uint64_t ReadSquares(const std::string& text) {
    const auto squares = engine::ParseNumber<std::uint64_t>(text);
    if (!squares) throw std::runtime_error("\"board\" is no set of squares: " + text);
    return *squares;
}

std::shared_ptr<const PuzzleData> Read(const std::string& puzzleId) try {
    if (!ConfigeMgr::Instance().m_Puzzles.Find(puzzleId)) throw std::runtime_error("it isn't in the table");
    const engine::Json json = engine::ReadJson(engine::Resources::Get().Root() / "JsonData/puzzle" /
                                               ("puzzle_" + puzzleId + ".json"));
    return std::make_shared<const PuzzleData>(
        PuzzleData{ReadSquares(engine::ScalarText(json.at("board"))), engine::ScalarText(json.at("fen"))});
} catch (const std::exception& error) {
    engine::log::Error("there is no puzzle {}: {}", puzzleId, error.what());
    return {};
}

}  // namespace

std::shared_ptr<const PuzzleData> ReadPuzzle(const std::string& puzzleId) {
    static std::unordered_map<std::string, std::shared_ptr<const PuzzleData>> known;
    const auto [entry, isNew] = known.try_emplace(puzzleId);
    if (isNew) entry->second = Read(puzzleId);
    return entry->second;
}

}  // namespace braxel
