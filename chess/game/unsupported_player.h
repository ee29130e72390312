#pragma once

#include "chess/game/i_player.h"
#include "chess/game/unsupported_game.h"

namespace braxel {

// Base of the players in puzzles and lessons, who have pieces and hands, but no name, clock or record.
// Functions that aren't overridden throw NotSupported.
class UnsupportedPlayer : public IPlayer {
public:
    std::int64_t UID() const override { Refuse("UID"); }
    std::string Name() const override { Refuse("Name"); }
    std::string Country() const override { Refuse("Country"); }
    int Level() const override { Refuse("Level"); }
    int Rank() const override { Refuse("Rank"); }
    int TotalCollection() const override { Refuse("TotalCollection"); }
    int HeadIcon() const override { Refuse("HeadIcon"); }
    bool Inviter() const override { Refuse("Inviter"); }
    int MoveCount() const override { Refuse("MoveCount"); }
    int UserAIIdea() const override { Refuse("UserAIIdea"); }
    int RemainTime() override { Refuse("RemainTime"); }
    void SetRemainTime(int) override { Refuse("SetRemainTime"); }
    bool OfferDraw() const override { Refuse("OfferDraw"); }
    void SetOfferDraw(bool) override { Refuse("SetOfferDraw"); }
    bool Repentrance() const override { Refuse("Repentrance"); }
    void SetRepentrance(bool) override { Refuse("SetRepentrance"); }
    bool Mute() const override { Refuse("Mute"); }
    void SetMute(bool) override { Refuse("SetMute"); }

private:
    [[noreturn]] static void Refuse(const char* member) { throw NotSupported(member); }
};

}  // namespace braxel
