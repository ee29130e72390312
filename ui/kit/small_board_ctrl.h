#pragma once

#include <string>

#include "chess/rules/board_logic.h"
#include "engine/render/image.h"

namespace braxel {

// A small picture of a position with its last move, seen from the owner's side.
class SmallBoardCtrl : public engine::Component {
public:
    // Shows the position after these moves. In a damaged record it stops at the first unreadable one.
    void Refresh(const std::string& pgn, bool selfIsWhite);

private:
    void Place(engine::Image& image, Coord square) const;
    void Light(engine::Image& image, Coord square) const;

    engine::Ref<engine::Image> m_LastMoveStart = Bind("m_LastMoveStart");
    engine::Ref<engine::Image> m_LastMoveEnd = Bind("m_LastMoveEnd");
    engine::Ref<engine::Image> m_PiecePrefab = Bind("m_PiecePrefab");
    engine::Vec2 m_StartPos = Value("m_StartPos", engine::Vec2(-245, -245));  // of the lower left square
    engine::Vec2 m_Offest = Value("m_Offest", engine::Vec2(70, 70));          // the distance between squares
    std::vector<engine::Ref<engine::Image>> pieces_;
    bool m_SelfIsWhite = true;
};

}  // namespace braxel
