#pragma once

#include <string>

#include "engine/text/label.h"
#include "engine/ui/list_view.h"

namespace braxel {

struct GamePanelMoveData {
    int Index;  // from 1: white's first move, black's first, and so on
    std::string Notation;
};

class GamePanelMoveCell : public engine::Cell<GamePanelMoveData> {
public:
    void UpdateContent(const GamePanelMoveData& move) override;

private:
    engine::Ref<engine::Label> m_Index = Bind("m_Index");
    engine::Ref<engine::Label> m_Notation = Bind("m_Notation");
    engine::Color m_WhiteColor = Value("m_WhiteColor", engine::Color(192, 180, 156, 255) / 255.f);
    engine::Color m_BlackColor = Value("m_BlackColor", engine::Color(135, 144, 166, 255) / 255.f);
};

// The strip of a game's moves.
class GamePanelMoveScrollView : public engine::ListView<GamePanelMoveData> {};

}  // namespace braxel
