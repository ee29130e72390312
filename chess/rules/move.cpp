#include "chess/rules/move.h"

#include "chess/rules/board_representation.h"

namespace braxel {

std::string Move::Algebraic() const {
    return BoardRepresentation::SquareNameFromIndex(StartSquare()) +
           BoardRepresentation::SquareNameFromIndex(TargetSquare());
}

std::string Move::Name() const {
    return BoardRepresentation::SquareNameFromIndex(StartSquare()) + "-" +
           BoardRepresentation::SquareNameFromIndex(TargetSquare());
}

}  // namespace braxel
