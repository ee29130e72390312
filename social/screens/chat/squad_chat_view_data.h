#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>

#include "engine/text/label.h"
#include "social/squads/squad_repository.h"

namespace braxel {

// One row of a chat. Its content determines its look and height. The player's own entries are on the right.
struct SquadChatViewData {
    enum class Kind {
        System,
        Chat,
        Emote,
        ReplyChat,
        ReplyEmote,
        RPS,
        RPSResult,
        ReplyRPSResult,
        Trade,
        TradeResult,
        ShareGame,
        ReplyShareGame
    };

    // Returns nothing for an unknown or empty message.
    static std::optional<SquadChatViewData> Of(const SquadMessagePtr& message);
    static SquadChatViewData DayRow(std::int64_t time);  // the line above a day's first entry
    static bool BeginsDay(const protodata::SquadMessageData& message);
    // Returns the date in the player's time zone.
    static std::chrono::sys_days DayOf(std::int64_t time);

    std::string CellName() const;  // "SelfChat", "OtherTrade" …
    std::int64_t SendPlayerID() const;

    Kind kind;
    bool isSelf;
    SquadMessagePtr message;
    float height = -1;  // until it is measured
};

// Measures the heights of rows. It estimates the width from cached glyph widths, and only lays out texts that
// may need more than one line, so that long chats open quickly.
class SquadChatMeasure {
public:
    // `text` must have the font of the messages.
    explicit SquadChatMeasure(engine::Ref<engine::Label> text);
    float GetCellSize(SquadChatViewData& row);

    static constexpr float kSelfWidth = 757.6f, kOtherWidth = 765.8f;  // of the longest possible lines

private:
    float HeightOf(const std::string& text, float width) const;

    engine::Ref<engine::Label> text_;
    float lineHeight_;
    float widths_[128]{};  // of printable ASCII characters; 0 for all others
};

}  // namespace braxel
