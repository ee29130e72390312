#include "chess/game/games.h"

#include "chess/game/chess_game_service.h"
#include "chess/game/game_mgr.h"
#include "chess/records/collecttion_game_repository.h"
#include "chess/records/history_game_repository.h"
#include "chess/records/playing_game_repository.h"
#include "framework/braxel.h"
#include "framework/local_player.h"
#include "net/login/login_data.h"
#include "net/login/login_steps.h"
#include "net/msg_hander.h"

namespace braxel {

using namespace protodata;

namespace {

PlayingGameRepository& Playing() {
    return PlayingGameRepository::Instance();
}

void Add(const GameInfoData& game) {
    Playing().Save(std::make_shared<GameEntity>(game, LocalPlayer::Get().uid));
}

}  // namespace

void StartGames() {
    LoginSteps::Get().updateGameList = [] { Playing().UpdateGameList(); };

    LoginData::On([](const S2C_9_get_game_list& games) { Playing().Init(games); });
    LoginData::On(
        [](const S2C_33_get_game_history& games) { HistoryGameRepository::Instance().Init(games); });
    LoginData::On([](const S2C_113_get_collection_game_list& games) {
        CollecttionGameRepository::Instance().InitCollectionGameList(games);
    });
    LoginData::On([](const S2C_169_get_unread_emote& emotes) {
        Braxel::ChessGameService().UpdateUnreadeEmote(emotes);
    });

    MsgHander::On([](const S2C_7_start_game_data& start) {
        Add(start.gamedata());
        GameMgr::Instance().EnterGame(start.gamedata().uid(), GameLive::Playing);
    });
    MsgHander::OnError(CODE_15_HAVE_GAME_BY_TARGET_NOW, [](const Message& reply) {
        if (const auto* start = dynamic_cast<const S2C_7_start_game_data*>(&reply)) {
            GameMgr::Instance().EnterGame(start->gamedata().uid(), GameLive::Playing);
        }
    });
    MsgHander::On(
        [](const S2C_15_game_move_notify& move) { Braxel::ChessGameService().MakeOpponentMove(move); });
    MsgHander::On([](const S2C_21_refresh_game_list_notify&) { Playing().UpdateGameList(); });
    MsgHander::On(
        [](const S2C_23_game_over_notify& over) { Playing().UpdateGameOver(over.uid(), over.outcome()); });
    MsgHander::On([](const S2C_47_new_game_notify& start) { Add(start.gamedata()); });
    MsgHander::On([](const S2C_125_decline_match_notify& decline) { Playing().Remove(decline.uid()); });
    MsgHander::On([](const S2C_359_game_removed_notify& removed) { Playing().Remove(removed.uid()); });
}

}  // namespace braxel
