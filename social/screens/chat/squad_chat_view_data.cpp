#include "social/screens/chat/squad_chat_view_data.h"

#include <ctime>

#include "player/player_repository.h"

namespace braxel {

using namespace protodata;

namespace {

using Kind = SquadChatViewData::Kind;

struct Look {
    const char* name;
    float selfHeight, otherHeight;
    bool isMeasured = false;  // whether the text's height is added
};

constexpr Look kLooks[] = {
    {"SystemMessage", 93, 93},         {"Chat", 76, 112, true},
    {"Emote", 215.43f, 255.913f},      {"ReplyChat", 151, 219, true},
    {"ReplyEmote", 278, 331, true},    {"RPS", 223.43f, 225.278f},
    {"RPSResult", 226.162f, 225.008f}, {"ReplyRPSResult", 268, 334, true},
    {"Trade", 324.77f, 324.77f},       {"TradeResult", 324.77f, 324.77f},
    {"ShareGame", 420.25f, 500.59f},   {"ReplyShareGame", 367, 431, true},
};

constexpr const char* kToday = "TODAY";

const Look& LookOf(Kind kind) {
    return kLooks[static_cast<std::size_t>(kind)];
}

std::optional<Kind> KindOf(const ChatMessageData& chat) {
    if (!chat.has_replymessage()) return chat.emoteid() != 0 ? Kind::Emote : Kind::Chat;
    const SquadMessageData& quoted = chat.replymessage();
    if (quoted.has_gamemessage()) return Kind::ReplyShareGame;
    if (quoted.has_fingerguessinggamemessage()) return Kind::ReplyRPSResult;
    if (!quoted.has_chatmessage()) return {};
    return quoted.chatmessage().emoteid() != 0 ? Kind::ReplyEmote : Kind::ReplyChat;
}

std::optional<Kind> KindOf(const SquadMessageData& message) {
    switch (message.messagetype()) {
        case SYSTEM_MESSAGE:
            if (message.has_systemmessage()) return Kind::System;
            break;
        case CHAT_MESSAGE:
            if (message.has_chatmessage()) return KindOf(message.chatmessage());
            break;
        case TRADE_MESSAGE:
            if (!message.has_trademessage()) break;
            return message.trademessage().tradefinish() ? Kind::TradeResult : Kind::Trade;
        case GAME_MESSAGE:
            if (message.has_gamemessage()) return Kind::ShareGame;
            break;
        case FINGER_GUESSING_GAME_MESSAGE:
            if (!message.has_fingerguessinggamemessage()) break;
            return message.fingerguessinggamemessage().replyplayerid() != 0 ? Kind::RPSResult : Kind::RPS;
        default:
            break;
    }
    return {};
}

}  // namespace

std::optional<SquadChatViewData> SquadChatViewData::Of(const SquadMessagePtr& message) {
    const std::optional<Kind> kind = KindOf(*message);
    if (!kind) return {};
    SquadChatViewData row{*kind, false, message};
    // A completed trade belongs to the player who gave the shards.
    const std::int64_t owner =
        row.kind == Kind::TradeResult ? message->trademessage().offerid() : row.SendPlayerID();
    row.isSelf = owner != 0 && owner == PlayerRepository::Instance().Get()->UID;
    return row;
}

SquadChatViewData SquadChatViewData::DayRow(std::int64_t time) {
    const auto message = std::make_shared<SquadMessageData>();
    message->set_messagetime(time);
    message->mutable_systemmessage()->set_content(kToday);
    return {Kind::System, false, message};
}

bool SquadChatViewData::BeginsDay(const SquadMessageData& message) {
    return message.systemmessage().content() == kToday;
}

std::chrono::sys_days SquadChatViewData::DayOf(std::int64_t time) {
    std::tm local{};
    localtime_r(&time, &local);
    return std::chrono::floor<std::chrono::days>(
        std::chrono::sys_seconds(std::chrono::seconds(time + local.tm_gmtoff)));
}

std::string SquadChatViewData::CellName() const {
    const std::string name = LookOf(kind).name;
    return kind == Kind::System ? name : (isSelf ? "Self" : "Other") + name;
}

std::int64_t SquadChatViewData::SendPlayerID() const {
    switch (message->messagetype()) {
        case CHAT_MESSAGE:
            return message->chatmessage().playerid();
        case TRADE_MESSAGE:
            return message->trademessage().traderid();
        case GAME_MESSAGE:
            return message->gamemessage().playerid();
        case FINGER_GUESSING_GAME_MESSAGE:
            return message->fingerguessinggamemessage().playerid();
        default:
            return 0;
    }
}

SquadChatMeasure::SquadChatMeasure(engine::Ref<engine::Label> text)
    : text_(text), lineHeight_(text->Measure("X").y) {
    constexpr int kRepeated = 8;  // repeated to average out rounding errors
    for (char letter = ' '; letter < 127; ++letter) {
        const std::string row = "|" + std::string(kRepeated, letter) + "|";
        widths_[static_cast<std::size_t>(letter)] =
            (text->Measure(row).x - text->Measure("||").x) / kRepeated;
    }
}

float SquadChatMeasure::GetCellSize(SquadChatViewData& row) {
    if (row.height >= 0) return row.height;
    const Look& look = LookOf(row.kind);
    row.height = row.isSelf ? look.selfHeight : look.otherHeight;
    if (look.isMeasured) {
        row.height += HeightOf(row.message->chatmessage().content(), row.isSelf ? kSelfWidth : kOtherWidth);
    }
    return row.height;
}

float SquadChatMeasure::HeightOf(const std::string& text, float width) const {
    constexpr float kKerning = 1.05f;
    float needed = 0;
    for (const char letter : text) {
        const float own =
            static_cast<unsigned char>(letter) < 128 ? widths_[static_cast<std::size_t>(letter)] : 0;
        needed += own > 0 ? own * kKerning : width;
        if (needed >= width) return text_->Measure(text, width).y;
    }
    return lineHeight_;
}

}  // namespace braxel
