#include "chess/game/kept_moves.h"

#include <fmt/format.h>

#include "engine/core/log.h"
#include "engine/data/json.h"
#include "engine/data/preferences.h"
#include "framework/local_player.h"

namespace braxel {
namespace {

std::string Key() {
    return fmt::format("{}_unsent_moves", LocalPlayer::Get().uid);
}

}  // namespace

void StoreMoves(const std::vector<KeptMove>& moves) {
    auto& preferences = engine::Preferences::Get();
    if (moves.empty()) {
        if (preferences.Has(Key())) preferences.Delete(Key());
        return;
    }
    engine::Json rows = engine::Json::array();
    for (const KeptMove& kept : moves) rows.push_back({kept.game, kept.movetext, kept.move.Value()});
    preferences.SetText(Key(), rows.dump());
}

std::vector<KeptMove> TakeStoredMoves() {
    std::vector<KeptMove> moves;
    const std::string text = engine::Preferences::Get().GetText(Key());
    if (text.empty()) return moves;
    engine::Preferences::Get().Delete(Key());
    try {
        for (const auto& row : engine::Json::parse(text))
            moves.push_back({row.at(0), row.at(1), Move(row.at(2).get<std::uint16_t>())});
    } catch (const engine::Json::exception& error) {
        engine::log::Error("the moves of the last run can't be read: {}", error.what());
    }
    return moves;
}

}  // namespace braxel
