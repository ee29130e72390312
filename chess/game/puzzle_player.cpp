#include "chess/game/puzzle_player.h"

#include "chess/game/i_game.h"
#include "chess/rules/piece.h"
#include "player/player_repository.h"
#include "player/player_skin_repository.h"

namespace braxel {
namespace {

const PlayerSkinEntity& Skins() {
    return *PlayerSkinRepository::Instance().Get();
}

}  // namespace

int PuzzlePlayer::UserAIIdea() const {
    return PlayerRepository::Instance().Get()->BossIdeaTimes;
}

int PuzzlePlayer::PieceID() const {
    return m_Color == Piece::White ? WhitePieceID() : BlackPieceID();
}
int PuzzlePlayer::PiecePhase() const {
    return m_Color == Piece::White ? WhitePiecePhase() : BlackPiecePhase();
}
int PuzzlePlayer::WhitePieceID() const {
    return Skins().WhitePieceID;
}
int PuzzlePlayer::WhitePiecePhase() const {
    return Skins().WhitePiecePhase;
}
int PuzzlePlayer::BlackPieceID() const {
    return Skins().BlackPieceID;
}
int PuzzlePlayer::BlackPiecePhase() const {
    return Skins().BlackPiecePhase;
}
int PuzzlePlayer::Hand() const {
    return Skins().HandID;
}
int PuzzlePlayer::HandPhase() const {
    return Skins().HandPhase;
}

}  // namespace braxel
