#include "server/games/attention.h"

namespace server::Beginners {

using namespace uci_engine;
// The rules of the game use these names, too.
using uci_engine::Bit;
using uci_engine::Move;

namespace {

Bitboard Attacks(const Position& position, Square square) {
    switch (position.TypeOn(square)) {
        case Knight:
            return KnightAttacks(square);
        case Bishop:
            return BishopAttacks(square, position.Occupied());
        case Rook:
            return RookAttacks(square, position.Occupied());
        case Queen:
            return QueenAttacks(square, position.Occupied());
        case King:
            return KingAttacks(square);
        default:
            return PawnAttacks((position.Pieces(White) & Bit(square)) ? White : Black, square);
    }
}

bool IsNear(const Position& position, Move move) {
    return position.TypeOn(move.From()) == Pawn || Distance(move.From(), move.To()) == 1;
}

// Returns the chance to notice a move from afar.
double ChanceToSee(const Position& position, Move move, const Strength& strength) {
    const Color side = position.SideToMove();
    double chance = 1 - strength.afar;
    if (RelativeRank(side, move.To()) < RelativeRank(side, move.From())) chance *= 1 - strength.backwards;
    const Bitboard pieces = position.Pieces(~side) & ~position.Pieces(Pawn);
    if (MoreThanOne(Attacks(position, move.From()) & pieces)) chance *= 1 - strength.fork;
    return chance;
}

}  // namespace

// Draws the same result for a capture whichever move the player considers in this turn. With a new draw for
// each of them, the player would notice most dangers at some time.
bool Attention::Overlooks(Move move, double chance) const {
    const std::uint64_t bits = Mix(seed_ ^ std::uint64_t(move.From() | move.To() << 6) << 32);
    return static_cast<double>(bits >> 11) * 0x1p-53 < chance * doubt_;
}

// Even the weakest players know in the first moves what a pawn attacks, so this chance grows later.
bool Attention::OverlooksNear(Move move) const {
    return Overlooks(move, strength_.near * doubt_);
}

bool Attention::Sees(Move move) const {
    if (IsNear(position_, move) || (last_ && move.To() == last_.To())) return !OverlooksNear(move);
    return !Overlooks(move, strength_.careless * (1 - ChanceToSee(position_, move, strength_)));
}

bool Attention::Foresees(Move move, const Position& next, Move reply) const {
    if (IsNear(next, reply)) return !OverlooksNear(reply);
    double chance = ChanceToSee(next, reply, strength_);
    if (reply.To() == move.To()) return !Overlooks(reply, strength_.careless * (1 - chance));
    const Bitboard line = Between(reply.From(), reply.To());
    if ((line & Bit(move.From())) || (last_ && (line & Bit(last_.From()))))
        chance *= 1 - strength_.discovered;
    if (Attacks(position_, move.From()) & Bit(reply.To())) chance *= 1 - strength_.guard;
    if (!last_ || reply.From() != last_.To()) chance *= 1 - strength_.standing;
    return !Overlooks(reply, 1 - chance);
}

}  // namespace server::Beginners
