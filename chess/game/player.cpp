#include "chess/game/player.h"

#include <algorithm>

#include "chess/game/i_game.h"
#include "chess/rules/piece.h"
#include "framework/time_mgr.h"
#include "player/player_repository.h"
#include "player/player_skin_repository.h"
#include "protocol/items.h"
#include "ui/kit/time_module_util.h"

namespace braxel {

using namespace protodata;

namespace {

const PlayerEntity& SignedIn() {
    return *PlayerRepository::Instance().Get();
}

// Bots have no skins in the record.
void FillMissing(SkinData& skins) {
    if (skins.whitepiece() == 0) {
        skins.set_whitepiece(kFirstWhitePieces);
        skins.set_whitepiecephase(1);
    }
    if (skins.blackpiece() == 0) {
        skins.set_blackpiece(kFirstBlackPieces);
        skins.set_blackpiecephase(1);
    }
    if (skins.hand() == 0) {
        skins.set_hand(kFirstHand);
        skins.set_handphase(1);
    }
}

}  // namespace

Player::Player(const IGame& game, GameEntity& entity, int color)
    : m_Game(game), entity_(entity), m_Color(color) {}

bool Player::IsWhite() const {
    return m_Color == Piece::White;
}
bool Player::IsSelf() const {
    const PlayerPtr& player = PlayerRepository::Instance().Get();
    return player && player->UID == UID();
}

std::string Player::Name() const {
    return IsSelf() ? SignedIn().NickName.Value() : Side(entity_.WhiteUserName, entity_.BlackUserName);
}
int Player::Level() const {
    return IsSelf() ? SignedIn().Level() : Side(entity_.WhiteLevel, entity_.BlackLevel);
}
int Player::Rank() const {
    if (!IsSelf()) return static_cast<int>(Side(entity_.WhiteRank, entity_.BlackRank));
    if (m_Game.GameType() == SLOW) return static_cast<int>(SignedIn().SlowElo);
    if (m_Game.GameType() == FAST) return static_cast<int>(SignedIn().FastElo);
    return 0;
}
int Player::TotalCollection() const {
    if (IsSelf()) return SignedIn().Collection();
    return static_cast<int>(Side(entity_.WhiteTotalCollection, entity_.BlackTotalCollection) * 100);
}

bool Player::IsTurn() const {
    return m_Game.OriginColorToMove() == m_Color;
}
int Player::MoveCount() const {
    return IsWhite() ? m_Game.WhiteMoveCount() : m_Game.BlackMoveCount();
}

// A finished game keeps its times, unless the last clock is still shown running out.
bool Player::HasStopped() const {
    return entity_.Outcome != NORMAL && entity_.Outcome != BLACK_TIME_OUT &&
           entity_.Outcome != WHITE_TIME_OUT;
}

int Player::RemainTime() {
    if (entity_.WaitOutTime == 0) {
        SetRemainTime(entity_.ModuleTotalTime());
    } else if (!entity_.Dirty && !HasStopped()) {
        // In a live game the waiting side keeps the time that it had after its last move.
        if (IsTurn()) {
            SetRemainTime(TimeMgr::Instance().GetOffestSeconds(entity_.WaitOutTime));
        } else if (TimeModuleUtil::IsTurnMode(entity_.TimeConfigCid)) {
            SetRemainTime(entity_.ModuleTotalTime());
        }
    }
    return static_cast<int>(Side(entity_.WhiteTimeRemaining, entity_.BlackTimeRemaining));
}
void Player::SetRemainTime(int seconds) {
    Side(entity_.WhiteTimeRemaining, entity_.BlackTimeRemaining).SetValue(std::max(seconds, 0));
}

SkinData Player::Skins() const {
    SkinData skins;
    const auto& own = PlayerSkinRepository::Instance().Get();
    if (IsSelf() && own) {
        skins.set_whitepiece(own->WhitePieceID);
        skins.set_whitepiecephase(own->WhitePiecePhase);
        skins.set_blackpiece(own->BlackPieceID);
        skins.set_blackpiecephase(own->BlackPiecePhase);
        skins.set_hand(own->HandID);
        skins.set_handphase(own->HandPhase);
    } else {
        skins = Side(entity_.WhiteSkinData, entity_.BlackSkinData);
    }
    FillMissing(skins);
    return skins;
}

}  // namespace braxel
