#include "net/login/login_data.h"

#include "engine/core/log.h"
#include "framework/braxel.h"
#include "framework/local_player.h"
#include "framework/singleton.h"
#include "net/login/local_save_service.h"
#include "protocol/account.pb.h"

namespace braxel {

using namespace protodata;

namespace {

struct Receivers : VuvuSingleton<Receivers> {
    std::map<int, engine::Event<const Message&>> byId;
};

// Settings and reminders want to know whose they are before any repository does.
void KnowPlayer(const UserData& player) {
    LocalPlayer& local = LocalPlayer::Get();
    local.uid = player.uid();
    local.accountName = player.account();
    local.nickName = player.nickname();
    auto& settings = Braxel::LocalSaveService();
    settings.KnowPlayer(player.uid(), player.nickname());
    settings.GetSetting<MusicSetting>().IsOn();
    settings.GetSetting<SFXSetting>().IsOn();
    settings.GetSetting<VibrationSetting>().IsOn();
}

}  // namespace

engine::Connection LoginData::On(MessageHandler receiver) {
    return Receivers::Instance().byId[receiver.Id()].Add(receiver);
}

const std::vector<int>& LoginData::Ids() {
    // Later receivers need what earlier ones have set up.
    static const std::vector<int> ids = {
        Protocol::C2S_30_GET_ACCOUNT_DATA,  // the player, to whom the others belong
        Protocol::C2S_54_GET_SELECT_SKIN,
        Protocol::C2S_8_GET_GAME_LIST,
        Protocol::C2S_32_GET_GAME_HISTORY,
        Protocol::C2S_138_GET_FRIEND_LIST,
        Protocol::C2S_136_GET_RECOMMEND_FRIEND_LIST,
        Protocol::C2S_134_GET_ADD_FRIEND_REQUEST_LIST,
        Protocol::C2S_208_GET_ADD_FRIEND_LOG,
        Protocol::C2S_86_GET_SKIN_LIST,
        Protocol::C2S_64_GET_NEW_GAME_NOTIFY_HISTORY,  // empties the notices, to which the next ones add
        Protocol::C2S_194_JUDGE_RECOMMENDED_FRIEND_REFRESH,
        Protocol::C2S_318_GET_NEW_FRIEND_NOTIFY_HISTORY,
        Protocol::C2S_400_GET_ADD_FRIEND_REQUEST_NOTIFY_HISTORY,
        Protocol::C2S_404_GET_FRIEND_GAME_MOVED_NOTIFY_HISTORY,
        Protocol::C2S_406_GET_GAME_NOTIFY_HISTORY,
        Protocol::C2S_408_GET_SQUAD_INVITE_NOTIFY_HISTORY,
        Protocol::C2S_90_GET_TRAIN_STATUS,
        Protocol::C2S_144_GET_CHIPS_MARKET_STATUS,
        Protocol::C2S_148_GET_PACKAGE_MARKET_STATUS,
        Protocol::C2S_104_GET_SYETEM_SETTING,
        Protocol::C2S_168_GET_UNREAD_EMOTE,
        Protocol::C2S_244_GET_SQUAD_LIST,
        Protocol::C2S_242_GET_INVITE_JOIN_SQUAD_LIST,
        Protocol::C2S_252_GET_RECOMMEND_SQUAD_LIST,
        Protocol::C2S_112_GET_COLLECTION_GAME_LIST,
        Protocol::C2S_340_GET_UN_READ_RED_DOT,
        Protocol::C2S_366_GET_QUEST_STATUS,
        Protocol::C2S_80_GET_LUCKY_CAT_STATUS,
    };
    return ids;
}

bool LoginData::HandOut(const google::protobuf::RepeatedPtrField<std::string>& replies) {
    const std::size_t count = std::min(Ids().size(), static_cast<std::size_t>(replies.size()));
    for (std::size_t i = 0; i < count; ++i) {
        const int id = Ids()[i] + 1;
        const auto reply = ParseMessage(id, replies[static_cast<int>(i)]);
        const Error error = reply ? ErrorCode(*reply) : CODE_1_DATA_NULL;
        if (error != CODE_0_OK) engine::log::Error("login data {} failed with code {}", id, int{error});
        if (i == 0) {
            if (error != CODE_0_OK) return false;
            const auto& account = dynamic_cast<const S2C_31_get_account_data&>(*reply);
            if (!account.has_userdata()) return false;
            KnowPlayer(account.userdata());
        }
        if (error == CODE_0_OK)
            Receivers::Instance().byId[id].RaiseEach("login data " + std::to_string(id), *reply);
    }
    return count > 0;
}

}  // namespace braxel
