#pragma once

#include "chess/game/i_player.h"
#include "chess/records/game_entity.h"

namespace braxel {

class IGame;

// One side of a game on the server. The signed-in player appears with current data, even in old games;
// everybody else as in the record.
class Player : public IPlayer {
public:
    Player(const IGame& game, GameEntity& entity, int color);

    int Color() const override { return m_Color; }
    std::int64_t UID() const override { return Side(entity_.WhiteUserUid, entity_.BlackUserUid); }
    std::string Name() const override;
    std::string Country() const override { return Side(entity_.WhiteCountry, entity_.BlackCountry); }
    int Level() const override;
    int Rank() const override;
    int TotalCollection() const override;
    int HeadIcon() const override { return Side(entity_.WhiteHeadIcon, entity_.BlackHeadIcon); }
    bool Inviter() const override { return UID() == entity_.InvitateUid; }

    bool IsTurn() const override;
    int MoveCount() const override;
    int UserAIIdea() const override { return Side(entity_.WhiteUsedAIIdea, entity_.BlackUsedAIIdea); }
    int RemainTime() override;
    void SetRemainTime(int seconds) override;

    int PieceID() const override { return IsWhite() ? WhitePieceID() : BlackPieceID(); }
    int PiecePhase() const override { return IsWhite() ? WhitePiecePhase() : BlackPiecePhase(); }
    int WhitePieceID() const override { return Skins().whitepiece(); }
    int WhitePiecePhase() const override { return Skins().whitepiecephase(); }
    int BlackPieceID() const override { return Skins().blackpiece(); }
    int BlackPiecePhase() const override { return Skins().blackpiecephase(); }
    int Hand() const override { return Skins().hand(); }
    int HandPhase() const override { return Skins().handphase(); }

    bool OfferDraw() const override { return Side(entity_.WhiteDraw, entity_.BlackDraw); }
    void SetOfferDraw(bool offers) override { Side(entity_.WhiteDraw, entity_.BlackDraw).SetValue(offers); }
    bool Repentrance() const override { return Side(entity_.WhiteRepentance, entity_.BlackRepentance); }
    void SetRepentrance(bool asks) override {
        Side(entity_.WhiteRepentance, entity_.BlackRepentance).SetValue(asks);
    }
    bool Mute() const override { return Side(entity_.MuteWhite, entity_.MuteBlack); }
    void SetMute(bool mute) override { Side(entity_.MuteWhite, entity_.MuteBlack).SetValue(mute); }

private:
    bool IsWhite() const;
    bool IsSelf() const;  // whether this is the signed-in player
    bool HasStopped() const;
    template <class T>
    T& Side(T& white, T& black) const {
        return IsWhite() ? white : black;
    }
    protodata::SkinData Skins() const;

    const IGame& m_Game;
    GameEntity& entity_;
    const int m_Color;
};

}  // namespace braxel
