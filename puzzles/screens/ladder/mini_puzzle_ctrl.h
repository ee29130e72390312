#pragma once

#include <cstdint>
#include <optional>

#include "engine/render/image.h"
#include "ui/kit/normal_reuse_list.h"

namespace braxel {

// One part of the picture: a square, or a piece of the rim.
class MiniPuzzleCell : public NormalReuseItem {};

// A thumbnail of a puzzle's board. A tap anywhere on its parent starts the puzzle, if the player has reached
// it.
class MiniPuzzleCtrl : public engine::Component {
public:
    void SetPuzzle(int tier, int stage, int puzzle);

    void OnCreate() override;

private:
    void Draw(std::uint64_t squares);
    void Place(const char* picture, int square);

    engine::Ref<engine::Image> m_WhiteCell = Bind("m_WhiteCell");
    std::optional<NormalReuseList<MiniPuzzleCell>> m_Square;
    int m_Tier = 0, m_Stage = 0, m_Puzzle = 0;
};

}  // namespace braxel
