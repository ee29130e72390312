#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/text_format.h>
#include <google/protobuf/util/message_differencer.h>
#include <gtest/gtest.h>

#include <cstdio>
#include <sstream>

#include "protocol/account.pb.h"
#include "protocol/constant.pb.h"
#include "protocol/message_table.h"

using namespace protodata;
using google::protobuf::Message;

namespace {

std::string FromHex(std::string_view hex) {
    std::istringstream digits{std::string(hex)};
    std::string bytes;
    for (int byte; digits >> std::hex >> byte;) bytes.push_back(static_cast<char>(byte));
    return bytes;
}

std::string ToHex(const std::string& bytes) {
    std::string hex;
    for (unsigned char byte : bytes) {
        char digits[4];
        std::snprintf(digits, sizeof digits, "%02X ", byte);
        hex += digits;
    }
    if (!hex.empty()) hex.pop_back();
    return hex;
}

}  // namespace

TEST(Messages, EveryIdNamesTheMessageOfItsDirectionAndNumber) {
    const auto* ids = Protocol::ID_descriptor();
    for (int i = 0; i < ids->value_count(); ++i) {
        const auto* id = ids->value(i);
        const Message* type = FindMessageType(id->number());
        ASSERT_TRUE(type) << id->name();
        const std::string prefix = std::string(id->name().substr(0, 4)) + std::to_string(id->number()) + "_";
        EXPECT_TRUE(id->name().starts_with(prefix)) << id->name();
        EXPECT_TRUE(type->GetDescriptor()->name().starts_with(prefix)) << type->GetDescriptor()->name();
    }
}

TEST(Messages, HaveTheBytesThatTheServerExpects) {
    struct Case {
        const char* type;
        const char* fields;
        const char* bytes;
    };
    const Case cases[] = {
        {"C2S_4_heart", "Token: 0", ""},
        {"C2S_52_select_skin", "Skin { Hand: 500001 HandPhase: 1 EmoteList: 600001 }",
         "12 0B 18 A1 C2 1E 20 01 4A 03 C1 CF 24"},
        {"S2C_57_get_game_reward",
         "WhiteELOScore: 8.5 BlackELOScore: -8.5 BlackTimeRemaining: 1"
         " AddSkinList { SkinId: 400001 AddSkinChips: 3 NewSkinChips: 3 } DailyAddSkinMax: 1",
         "2D 00 00 08 41 35 00 00 08 C1 80 01 01 8A 01 08 08 81 B5 18 18 03 20 03 B0 01 01"},
        {"C2S_70_start_match", "Type: SLOW Hand: STONE", "18 02"},
        {"S2C_77_match_over_notify", "gameData {}", "0A 00"},
        {"S2C_125_decline_match_notify", "Uid: 7", "10 07"},
        {"S2C_163_emote_notify", "Uid: 7 SkinId: 600001", "08 07 10 C1 CF 24"},
        {"S2C_169_get_unread_emote", "EmoteList { Uid: 7 Cid: 600001 }", "12 06 08 07 10 C1 CF 24"},
        {"C2S_182_add_friend_by_invite_link", "InviteId: 12345", "10 B9 60"},
        {"C2S_192_delete_recommended_friend", "RecommendedFriendType: LOOKING_FOR_FRIENDS FriendId: 300",
         "10 03 18 AC 02"},
        {"S2C_195_judge_recommended_friend_refresh", "IsRefresh: true", "10 01"},
        {"S2C_209_get_add_friend_log", "AddLogs: [5, 9]", "12 02 05 09"},
        {"C2S_274_CreateSquadTrade", "OfferSkinList: [1, 2, 3]", "22 03 01 02 03"},
        {"S2C_313_get_boss_progress_reward", "AddSkinList {} BossTier: 2 BossStage: 3",
         "52 00 80 01 02 88 01 03"},
        {"C2S_332_set_last_game_type_log", "GameType: FAST", "10 01"},
        {"C2S_354_get_login_data", "Ids: [30, 54]", "12 02 1E 36"},
        {"S2C_365_get_puzzle_move", "Move: 'e7e5'", "12 04 65 37 65 35"},
        {"S2C_367_get_quest_status", "NowQuestTimes: 1", "A8 02 01"},
        {"S2C_415_get_map_status",
         "SkillStarChapterMap { key: 'b' value: true } SkillStarChapterMap { key: 'a' value: true }",
         "1A 05 0A 01 62 10 01 1A 05 0A 01 61 10 01"},
        {"ChangeWaitTimeNotify", "TimeConfigCid: 12", "18 0C"},
        {"GameInfoData", "WhiteUserUid: -1 WaitTimeModule: LIVE_TIME LeaveEmoteList {}",
         "28 FF FF FF FF FF FF FF FF FF 01 88 01 0A B2 03 00"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.type);
        const auto* type = google::protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName(
            std::string("protodata.") + c.type);
        ASSERT_TRUE(type);
        const Message* prototype = google::protobuf::MessageFactory::generated_factory()->GetPrototype(type);
        std::unique_ptr<Message> message(prototype->New());
        std::unique_ptr<Message> decoded(prototype->New());
        ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(c.fields, message.get()));
        EXPECT_EQ(ToHex(message->SerializeAsString()), c.bytes);
        ASSERT_TRUE(decoded->ParseFromString(FromHex(c.bytes)));
        EXPECT_TRUE(google::protobuf::util::MessageDifferencer::Equals(*message, *decoded));
    }
}

TEST(Messages, OfASchemaFileThatIsNotInTheTableHaveNoId) {
    google::protobuf::FileDescriptorProto file;
    file.set_name("praise.proto");
    file.add_message_type()->set_name("C2S_998_praise");
    google::protobuf::DescriptorPool pool;
    EXPECT_THROW(MessageId(*pool.BuildFile(file)->message_type(0)), std::logic_error);
}

TEST(Messages, ParseByIdKeepsWhatThisVersionDoesNotKnow) {
    // Contains error 200, a list in unpacked form, and an unknown field 99.
    auto reply = ParseMessage(209, FromHex("08 C8 01 10 05 10 09 98 06 01"));
    ASSERT_TRUE(reply);
    const auto& log = dynamic_cast<const S2C_209_get_add_friend_log&>(*reply);
    EXPECT_EQ(static_cast<int>(log.errorcode()), 200);
    ASSERT_EQ(log.addlogs_size(), 2);
    EXPECT_EQ(log.addlogs(1), 9);
    EXPECT_EQ(ToHex(log.SerializeAsString()), "08 C8 01 12 02 05 09 98 06 01");
}

TEST(Messages, ParseByIdRefusesUnknownIdsAndBrokenPayloads) {
    EXPECT_FALSE(ParseMessage(14, ""));
    EXPECT_FALSE(ParseMessage(-1, ""));
    EXPECT_FALSE(ParseMessage(209, FromHex("12 05 01")));
    EXPECT_TRUE(ParseMessage(209, ""));
}
