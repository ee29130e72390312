#include "chess/game/idea_tips.h"

#include <algorithm>
#include <array>

namespace braxel {
namespace {

using Texts = std::array<std::string, 3>;

struct Group {
    int kind;  // see IBoard
    std::vector<std::string> moves;
};

// Groups the moves by the square at `offset` in their texts.
std::vector<Group> GroupBySquare(const Texts& texts, std::size_t offset) {
    const auto& [a, b, c] = texts;
    const auto share = [&](const std::string& one, const std::string& other) {
        return one.compare(offset, 2, other, offset, 2) == 0;
    };
    if (share(a, b) && share(b, c)) return {{7, {a, b, c}}};
    if (share(a, b)) return {{4, {a, b}}, {3, {c}}};
    if (share(b, c)) return {{1, {a}}, {6, {b, c}}};
    if (share(a, c)) return {{5, {a, c}}, {2, {b}}};
    return {{1, {a}}, {2, {b}}, {3, {c}}};
}

}  // namespace

void ShowIdeaTips(IBoard& board, const ChessBoardLogic& position, const std::string& first,
                  const std::string& second, const std::string& third) {
    Texts texts = {first, second, third};
    if (texts[1].empty()) texts[1] = texts[0];
    if (texts[2].empty()) texts[2] = texts[1];

    for (const Group& group : GroupBySquare(texts, 0)) {
        board.CreateStartIdeaTip(position.MoveFromAlgebraicString(group.moves.front()), group.kind);
    }
    for (const Group& group : GroupBySquare(texts, 2)) {
        std::vector<Move> moves;
        for (const std::string& text : group.moves) {
            const Move move = position.MoveFromAlgebraicString(text);
            const bool isKnown = std::ranges::count(moves, move.StartSquare(), &Move::StartSquare) > 0;
            if (!isKnown) moves.push_back(move);
        }
        board.CreateTargetIdeaTip(moves, group.kind);
    }
}

}  // namespace braxel
