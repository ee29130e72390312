#pragma once

#include "protocol/constant.pb.h"

namespace protodata {

struct LoginDatum {
    enum Kind {
        News,      // others can change it, so it is requested again after a reconnection
        ToldOnce,  // the same, but the server deletes it after delivery
        Own,       // only the player can change it
    };
    int id;
    Kind kind = News;
};

// The requests that a client sends at login. The replies are handled in this order, since later receivers
// depend on earlier ones.
inline constexpr LoginDatum kLoginData[] = {
    {Protocol::C2S_30_GET_ACCOUNT_DATA},  // the player, to whom all other data belongs
    {Protocol::C2S_54_GET_SELECT_SKIN, LoginDatum::Own},
    {Protocol::C2S_8_GET_GAME_LIST},
    {Protocol::C2S_32_GET_GAME_HISTORY},
    {Protocol::C2S_138_GET_FRIEND_LIST},
    {Protocol::C2S_136_GET_RECOMMEND_FRIEND_LIST},
    {Protocol::C2S_134_GET_ADD_FRIEND_REQUEST_LIST},
    {Protocol::C2S_208_GET_ADD_FRIEND_LOG},
    {Protocol::C2S_86_GET_SKIN_LIST},
    // Clears the notifications, to which the next ones add.
    {Protocol::C2S_64_GET_NEW_GAME_NOTIFY_HISTORY, LoginDatum::ToldOnce},
    {Protocol::C2S_194_JUDGE_RECOMMENDED_FRIEND_REFRESH, LoginDatum::ToldOnce},
    {Protocol::C2S_318_GET_NEW_FRIEND_NOTIFY_HISTORY, LoginDatum::ToldOnce},
    {Protocol::C2S_400_GET_ADD_FRIEND_REQUEST_NOTIFY_HISTORY, LoginDatum::ToldOnce},
    {Protocol::C2S_404_GET_FRIEND_GAME_MOVED_NOTIFY_HISTORY, LoginDatum::ToldOnce},
    {Protocol::C2S_406_GET_GAME_NOTIFY_HISTORY, LoginDatum::ToldOnce},
    {Protocol::C2S_408_GET_SQUAD_INVITE_NOTIFY_HISTORY, LoginDatum::ToldOnce},
    {Protocol::C2S_90_GET_TRAIN_STATUS, LoginDatum::Own},
    {Protocol::C2S_144_GET_CHIPS_MARKET_STATUS},
    {Protocol::C2S_148_GET_PACKAGE_MARKET_STATUS},
    {Protocol::C2S_104_GET_SYETEM_SETTING, LoginDatum::Own},
    {Protocol::C2S_168_GET_UNREAD_EMOTE},
    {Protocol::C2S_244_GET_SQUAD_LIST},
    {Protocol::C2S_242_GET_INVITE_JOIN_SQUAD_LIST},
    {Protocol::C2S_252_GET_RECOMMEND_SQUAD_LIST},
    {Protocol::C2S_112_GET_COLLECTION_GAME_LIST, LoginDatum::Own},
    {Protocol::C2S_340_GET_UN_READ_RED_DOT},
    {Protocol::C2S_366_GET_QUEST_STATUS},
    {Protocol::C2S_80_GET_LUCKY_CAT_STATUS},
};

}  // namespace protodata
