#pragma once

#include <string>

#include "chess/rules/board_logic.h"
#include "engine/render/image.h"

namespace braxel {

// A small picture of a position with its last move; the owner's side is below.
class SmallBoardCtrl : public engine::Component {
public:
    // The position after these moves. A damaged record shows those that can be read.
    void Refresh(const std::string& pgn, bool selfIsWhite);

private:
    void Place(engine::Image& image, Coord square) const;
    void Light(engine::Image& image, Coord square) const;

    engine::Ref<engine::Image> m_LastMoveStart = Bind("m_LastMoveStart");
    engine::Ref<engine::Image> m_LastMoveEnd = Bind("m_LastMoveEnd");
    engine::Ref<engine::Image> m_PiecePrefab = Bind("m_PiecePrefab");
    engine::Vec2 m_StartPos = Value("m_StartPos", engine::Vec2(-245, -245));  // of the lower left square
    engine::Vec2 m_Offest = Value("m_Offest", engine::Vec2(70, 70));          // from square to square
    std::vector<engine::Ref<engine::Image>> pieces_;
    bool m_SelfIsWhite = true;
};

}  // namespace braxel
