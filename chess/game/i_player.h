#pragma once

#include <cstdint>
#include <string>

namespace braxel {

// One side of a game as the screens see it.
class IPlayer {
public:
    virtual ~IPlayer() = default;

    virtual int Color() const = 0;         // 8 white, 16 black
    virtual std::int64_t UID() const = 0;  // -1 for a bot
    virtual std::string Name() const = 0;
    virtual std::string Country() const = 0;
    virtual int Level() const = 0;
    virtual int Rank() const = 0;             // a rating
    virtual int TotalCollection() const = 0;  // in percent
    virtual int HeadIcon() const = 0;
    virtual bool Inviter() const = 0;  // whether this side invited the other one

    virtual bool IsTurn() const = 0;
    virtual int MoveCount() const = 0;
    virtual int UserAIIdea() const = 0;  // hints used in this game
    // In seconds. Reading the clock of the side to move updates it.
    virtual int RemainTime() = 0;
    virtual void SetRemainTime(int seconds) = 0;

    // The piece set that this side plays with, and the sets chosen for either colour.
    virtual int PieceID() const = 0;
    virtual int PiecePhase() const = 0;
    virtual int WhitePieceID() const = 0;
    virtual int WhitePiecePhase() const = 0;
    virtual int BlackPieceID() const = 0;
    virtual int BlackPiecePhase() const = 0;
    virtual int Hand() const = 0;  // the hand that moves its pieces
    virtual int HandPhase() const = 0;

    virtual bool OfferDraw() const = 0;
    virtual void SetOfferDraw(bool offers) = 0;
    virtual bool Repentrance() const = 0;  // whether this side asks to take back a move
    virtual void SetRepentrance(bool asks) = 0;
    virtual bool Mute() const = 0;  // whether its emotes are hidden
    virtual void SetMute(bool mute) = 0;
};

}  // namespace braxel
