#include "chess/game/chess_game_service.h"

#include "chess/game/chess_board_logic.h"
#include "chess/game/game_mgr.h"
#include "chess/records/collecttion_game_repository.h"
#include "chess/records/history_game_repository.h"
#include "chess/records/pin_game_repository.h"
#include "chess/records/playing_game_repository.h"
#include "engine/core/log.h"
#include "engine/data/resources.h"
#include "framework/braxel.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"

namespace braxel {

using namespace protodata;

namespace {

constexpr std::int64_t kBot = -1;

GamePtr FindGame(std::int64_t gameID) {
    const std::initializer_list<const IGameRepository*> repositories = {
        &PlayingGameRepository::Instance(), &HistoryGameRepository::Instance(),
        &CollecttionGameRepository::Instance(), &PinGameRepository::Instance(),
        &ProfileHistoryGameRepository::Instance()};
    for (const IGameRepository* repository : repositories) {
        if (GamePtr game = repository->Get(gameID)) return game;
    }
    return nullptr;
}

void AskForGame(std::int64_t opponent) {
    auto request = SignedRequest<C2S_6_start_game_data>();
    request.set_targetuid(opponent);
    NetworkMgr::Instance().Send(request);
}

void Enter(const GameEntity& game) {
    GameMgr::Instance().EnterGame(game.GameID, GameLive::Playing);
}

}  // namespace

ChessGameService& Braxel::ChessGameService() {
    static braxel::ChessGameService service;
    return service;
}

void ChessGameService::StartGameWithFriend(std::int64_t uid) {
    const auto& games = PlayingGameRepository::Instance();
    GamePtr game = games.FindByGameTypeUserUid(FRIEND, uid);
    if (!game) game = games.FindByGameTypeUserUid(FRIENDAI, uid);
    game ? Enter(*game) : AskForGame(uid);
}

void ChessGameService::RematchHistoryGame(GameType type, std::int64_t uid) {
    if (const GamePtr game = PlayingGameRepository::Instance().FindByGameTypeUserUid(type, uid)) {
        Enter(*game);
    } else if (type == BOSS) {
        engine::log::Info("#ChessGameService# no search for boss games yet");
    } else {
        AskForGame(uid);
    }
}

void ChessGameService::EnterGame(std::int64_t gameID) {
    if (const GamePtr game = PlayingGameRepository::Instance().Get(gameID)) Enter(*game);
}

void ChessGameService::DeclineGame(std::int64_t gameID) {
    auto request = SignedRequest<C2S_122_decline_match>();
    request.set_uid(gameID);
    NetworkMgr::Instance().Send(request);
    PlayingGameRepository::Instance().Remove(gameID);
}

void ChessGameService::MakeOpponentMove(const S2C_15_game_move_notify& notify) {
    const GamePtr game = PlayingGameRepository::Instance().Get(notify.uid());
    if (!game || notify.moveindex() <= game->MoveCount()) return;
    ChessBoardLogic board;
    board.LoadFromPGN(game->PGN.Value());
    if (notify.moveindex() != game->MoveCount() + 1 || board.MakeMove(notify.move()).IsInvalid()) {
        engine::log::Warning("game {}: the moves before {} are missing here", notify.uid(), notify.move());
        PlayingGameRepository::Instance().UpdateGameEntity(notify.uid());
        return;
    }
    game->SelfRepentance().SetValue(false);
    // Whoever hears of the move reads the clocks that go with it.
    game->SetOpponentRemainTime(static_cast<int>(notify.opponentremainingtime()));
    game->WaitOutTime.SetValue(notify.waitouttime());
    game->PGN.SetValue(board.PGN());
}

void ChessGameService::ConfirmRepentanceNotify(const S2C_207_confirm_repentance_notify& notify) {
    const GamePtr game = PlayingGameRepository::Instance().Get(notify.uid());
    if (!game) return;
    game->SelfRepentance().SetValue(false);
    if (!notify.agree()) return;
    ChessBoardLogic board;
    board.LoadFromPGN(game->PGN.Value());
    board.UnmakeMove(board.LastMove());
    game->SetOpponentRemainTime(static_cast<int>(notify.opponentremainingtime()));
    game->WaitOutTime.SetValue(notify.waitouttime());
    game->PGN.SetValue(board.PGN());
}

void ChessGameService::ReceiveEmote(std::int64_t gameID, int emote) {
    GamePtr game = PlayingGameRepository::Instance().Get(gameID);
    if (!game) game = HistoryGameRepository::Instance().Get(gameID);
    if (game) game->OpponentSendEmote.SetValue(emote);
}

void ChessGameService::UpdateUnreadeEmote(const S2C_169_get_unread_emote& emotes) {
    for (const EmoteMessage& emote : emotes.emotelist()) ReceiveEmote(emote.uid(), emote.cid());
}

UILoad::Sprite ChessGameService::GetOpponentHeadIcon(std::int64_t gameID, const std::string& variant) const {
    const GamePtr game = FindGame(gameID);
    if (!game) return nullptr;
    if (game->GameType == FRIENDAI && game->OpponentUserUid() == kBot) {
        return engine::Resources::Get().Load<engine::Sprite>(
            "Sprites/UISprite/Common/HeadIcon/common_head_ai");
    }
    if (game->GameType != SLOW && game->GameType != FAST) {
        return UILoad::GetHeadIcon(game->OpponentHeadIcon(), variant);
    }
    return UILoad::GetGameModeIcon(game->GameType, variant, game->OpponentRankLevel());
}

UILoad::Sprite ChessGameService::GetPlayingHeadIcon(std::int64_t gameID) const {
    const GamePtr game = FindGame(gameID);
    return game ? GetOpponentHeadIcon(gameID, game->IsSelfTurn() ? "Mid" : "Right") : nullptr;
}

}  // namespace braxel
