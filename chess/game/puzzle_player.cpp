#include "chess/game/puzzle_player.h"

#include "chess/game/i_game.h"
#include "chess/rules/piece.h"
#include "player/player_repository.h"
#include "player/player_skin_repository.h"

namespace braxel {
namespace {

const PlayerSkinEntity& OwnSkins() {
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
    return OwnSkins().WhitePieceID;
}
int PuzzlePlayer::WhitePiecePhase() const {
    return OwnSkins().WhitePiecePhase;
}
int PuzzlePlayer::BlackPieceID() const {
    return OwnSkins().BlackPieceID;
}
int PuzzlePlayer::BlackPiecePhase() const {
    return OwnSkins().BlackPiecePhase;
}
int PuzzlePlayer::Hand() const {
    return OwnSkins().HandID;
}
int PuzzlePlayer::HandPhase() const {
    return OwnSkins().HandPhase;
}

}  // namespace braxel
