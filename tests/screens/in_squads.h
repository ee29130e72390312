#pragma once

#include "economy/skins/skin_repository.h"
#include "player/player_skin_repository.h"
#include "social/squads/squad_service.h"
#include "tests/screens/lobby_visit.h"

namespace braxel {

// A player with some friends, shards to trade, and a squad whose chat contains every kind of message.
class InSquads : public LobbyVisit {
protected:
    static constexpr std::int64_t kSquad = 5;
    static constexpr std::int64_t kWritten = 1'799'999'990;  // when the messages were written

    InSquads() {
        AddSquad(*squads.add_squadlist(), SquadRepository::kGlobalChat, "Global", 0);
        AddSquad(*squads.add_squadlist(), kSquad, "Night Owls", 7);
        AddSquad(*invitations.add_invitelist(), 21, "Rookie Mistakers", 9);
        AddSquad(*recommended.add_squadlist(), 22, "Fork Yeah", 4);
        AddSquad(*recommended.add_squadlist(), 23, "Coffee & Castles", 7);
        for (int i = 0; i < 6; ++i) {
            protodata::FriendData& data = *friends.add_friendlist();
            data.set_uid(i == 0 ? -1 : 100 + i);
            data.set_head(3 + i);
            data.set_nickname(i == 0 ? "Buddy Bot" : kNames[i]);
            data.set_level(4 * i + 1);
            data.set_totalcollection(11.f * static_cast<float>(i));
            data.set_lastactivetime(i % 2 == 0 ? 0 : 1'799'990'000);
            data.set_dailystreak(17 * i);
            data.set_totalgames(1204);
            data.set_friendmonthlyrecord(12);
            data.set_selfmonthlyrecord(9);
        }
        for (int i = 0; i < 2; ++i) {
            protodata::AddFriendData& data = *requests.add_addfriendlist();
            data.set_uid(200 + i);
            data.set_head(5 + i);
            data.set_nickname(i == 0 ? "Hikari" : "TeoKnight");
            data.set_totalcollection(0.88f);
            data.set_level(31);
        }
        for (int i = 0; i < 3; ++i) {
            auto& person = *people.add_lookingforfriends();
            person.set_uid(300 + i);
            person.set_nickname(kNames[i + 2]);
            person.set_head(7 + i);
            person.set_addfriend(i == 1);
        }
        skins.mutable_skin()->set_hand(500001);
        skins.mutable_skin()->set_handphase(1);
        for (const int emote : {600001, 600002, 600003, 600004}) skins.mutable_skin()->add_emotelist(emote);
        AnswerAgain(friends);
        AnswerAgain(squads);
        *ranking.mutable_data() = recommended.squadlist();
        *ranking.add_data() = squads.squadlist(1);
        AnswerAgain(ranking);
        for (const int skin : {400001, 400002, 400003, 400004, 400005, 500001, 500002}) {
            protodata::AccountSkinData& owned = *shards.add_skinlist();
            owned.set_cid(skin);
            owned.set_chips(12 + skin % 10 * 6);
        }
    }

    // Replies to a screen's requests with the same data that the login brought.
    void AnswerAgain(const Message& reply) {
        const int id = protodata::MessageId(*reply.GetDescriptor());
        server.onRequest = [this, &reply, id, others = server.onRequest](const FakeServer::Request& request) {
            if (request.messageId != id - 1) return others(request);
            server.Send(request.clientMessageId, id, reply.SerializeAsString());
        };
    }

    void Enter() {
        LoginSteps::Get().initSquads();
        Login(loginData);
        SceneMgr::Instance().EntryScene(ESceneType::LOBBY, SceneLobbyParam(false));
        driver.StepSeconds(0.3);
        // Pretends that the newest pages of the chats have arrived.
        for (const std::int64_t chat : {SquadRepository::kGlobalChat, kSquad})
            SquadRepository::Instance().dict_squadMessageData[chat].isOutdated = false;
    }
    // Opens the squad from its tab in the lobby.
    void OpenSquad() {
        driver.Tap("/Canvas/PanelLayer/LobbyPanel/BottomBar/m_SquadBtn");
        driver.Tap("/Canvas/PanelLayer/LobbyPanel/SquadCtrl/m_TopSquadListCtrl/Slots/Slot2");
        driver.StepSeconds(0.2);
    }

    // Reports a deleted message as the server does.
    void Delete(std::int64_t message) {
        protodata::S2C_293_remove_squad_message_notify removed;
        removed.set_squaduid(kSquad);
        removed.set_messageid(message);
        Notify(removed);
    }

    static void AddSquad(protodata::SquadData& squad, std::int64_t uid, const std::string& name,
                         int members) {
        squad.set_uid(uid);
        squad.set_name(name);
        squad.set_owner(kUid);
        squad.set_motto(
            uid == kSquad ? "Win or hoot. Rapid on Fridays, cake for whoever loses the most pawns." : "");
        squad.set_countryheartsrank(12);
        squad.set_oldcountryheartsrank(9);
        squad.set_countryelorank(9);
        squad.set_oldcountryelorank(12);
        for (int i = 0; i < members; ++i) {
            protodata::SquadMemeberData& member = *squad.add_memberlist();
            member.set_uid(i == 0 ? kUid : 99 + i);
            member.set_name(kNames[i % 8]);
            member.set_head(2 + i);
            member.set_level(3 * i + 7);
            member.set_totalcollection(9.7f * static_cast<float>(i + 1));
            member.set_country(i % 2 == 0 ? "DE" : "BR");
            member.set_heart(64 + 17 * i);
            member.set_lastactivetime(i % 3 == 0 ? 0 : 1'799'990'000);
        }
    }

    static protodata::SquadMessageData Text(std::int64_t uid, bool own, const std::string& text) {
        protodata::SquadMessageData message;
        message.set_uid(uid);
        message.set_messagetype(protodata::CHAT_MESSAGE);
        message.set_messagetime(kWritten);
        auto& chat = *message.mutable_chatmessage();
        chat.set_playerid(own ? kUid : 101);
        chat.set_playername(own ? "Ada" : "Marisol");
        chat.set_head(own ? 3 : 4);
        chat.set_content(text);
        return message;
    }
    static protodata::SquadMessageData Emote(std::int64_t uid, bool own) {
        protodata::SquadMessageData message = Text(uid, own, "");
        message.mutable_chatmessage()->set_emoteid(600002);
        return message;
    }
    static protodata::SquadMessageData Hands(std::int64_t uid, bool own, bool answered) {
        protodata::SquadMessageData message;
        message.set_uid(uid);
        message.set_messagetype(protodata::FINGER_GUESSING_GAME_MESSAGE);
        auto& game = *message.mutable_fingerguessinggamemessage();
        game.set_playerid(own ? kUid : 102);
        game.set_playername(own ? "Ada" : "Kofi.A");
        game.set_playerhead(5);
        game.set_playerhandskinid(500001);
        game.set_playerhandskinphase(1);
        game.set_playerhand(protodata::STONE);
        if (!answered) return message;
        game.set_replyplayerid(103);
        game.set_replyplayername("Ingrid_B");
        game.set_replyplayerhandskinid(500002);
        game.set_replyplayerhandskinphase(1);
        game.set_replyplayerhand(protodata::SCISSORS);
        return message;
    }
    static protodata::SquadMessageData Trade(std::int64_t uid, bool own, bool done) {
        protodata::SquadMessageData message;
        message.set_uid(uid);
        message.set_messagetype(protodata::TRADE_MESSAGE);
        auto& trade = *message.mutable_trademessage();
        trade.set_uid(uid);
        trade.set_traderid(own && !done ? kUid : 104);
        trade.set_tradername("GrandmaWhite");
        trade.set_traderhead(6);
        trade.set_offerid(done ? own ? kUid : 105 : 0);
        trade.set_offername("Old Oak");
        trade.set_tradeskinid(400004);
        trade.set_offerskinid(400002);
        for (const int skin : {400001, 400002, 400003}) trade.add_offerskinlist(skin);
        trade.set_heart(3);
        trade.set_tradefinish(done);
        trade.set_expirestime(4'000'000'000);
        return message;
    }
    static protodata::SquadMessageData SharedGame(std::int64_t uid, bool own) {
        protodata::SquadMessageData message;
        message.set_uid(uid);
        message.set_messagetype(protodata::GAME_MESSAGE);
        auto& shared = *message.mutable_gamemessage();
        shared.set_playerid(own ? kUid : 101);
        shared.set_playername("Marisol");
        shared.set_playerhead(4);
        shared.set_gameover(true);
        *shared.mutable_gamedata() =
            Game(900 + uid, protodata::SLOW, "1. e4 e5 2. Qh5 Nc6 3. Bc4 Nf6 4. Qxf7#");
        shared.mutable_gamedata()->set_whiteusername("Marisol");
        shared.mutable_gamedata()->set_whitecountry("ES");
        shared.mutable_gamedata()->set_outcome(protodata::WHITE_CHECKMATE);
        return message;
    }
    static protodata::SquadMessageData Reply(std::int64_t uid, bool own,
                                             const protodata::SquadMessageData& to) {
        protodata::SquadMessageData message = Text(uid, own, "That is what the rook said, dear.");
        *message.mutable_chatmessage()->mutable_replymessage() = to;
        return message;
    }
    static protodata::SquadMessageData Day(std::int64_t uid) {
        protodata::SquadMessageData message;
        message.set_uid(uid);
        message.mutable_systemmessage()->set_content("TODAY");
        return message;
    }
    static void Add(protodata::SquadMessageData message) {
        if (message.messagetime() == 0) message.set_messagetime(kWritten);
        Braxel::SquadService().AddMessage2SquadMessageList(kSquad, message, false);
    }

    static constexpr const char* kNames[] = {"Ada",  "Marisol",      "Kofi.A",  "Ingrid_B",
                                             "Yuki", "GrandmaWhite", "Old Oak", "MagnusWWMMWW"};

    protodata::S2C_245_get_squad_list squads;
    protodata::S2C_243_get_invite_join_squad_list invitations;
    protodata::S2C_253_get_recommend_squad_list recommended;
    protodata::S2C_327_get_squad_rank ranking;
    protodata::S2C_139_get_friend_list friends;
    protodata::S2C_135_get_add_friend_request_list requests;
    protodata::S2C_137_get_recommend_friend_list people;
    protodata::S2C_55_get_select_skin skins;
    protodata::S2C_87_get_skin_list shards;
    const std::vector<const Message*> loginData = {&running,     &finished,    &settings, &squads,
                                                   &invitations, &recommended, &friends,  &requests,
                                                   &people,      &skins,       &shards};
};

}  // namespace braxel
