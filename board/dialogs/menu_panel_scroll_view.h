#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "engine/ui/list_view.h"

namespace braxel {

// One move of each side.
struct MenuPanelMoveData {
    int Index;                                 // from 1
    std::string WhiteNotation, BlackNotation;  // with glyphs; black's may be empty in the last row
};

struct MenuPanelMoveContext {
    std::function<void(int move)> onMove;  // counted from 0
};

class MenuPanelMoveCell : public engine::Cell<MenuPanelMoveData, MenuPanelMoveContext> {
public:
    void Initialize() override;
    void UpdateContent(const MenuPanelMoveData& row) override;

private:
    engine::Ref<engine::Label> m_Index = Bind("m_Index");
    engine::Ref<engine::Label> m_WhiteNotation = Bind("m_WhiteNotation");
    engine::Ref<engine::Label> m_BlackNotation = Bind("m_BlackNotation");
    engine::Ref<engine::Button> m_WhiteBtn = Bind("m_WhiteBtn");
    engine::Ref<engine::Button> m_BlackBtn = Bind("m_BlackBtn");
    engine::Ref<engine::Object> band_ = Bind("Band");  // the background of every second row
    bool hasBlack_ = false;
};

// The table of a game's moves.
class MenuPanelScrollView : public engine::ScrollListView<MenuPanelMoveData, MenuPanelMoveContext> {
public:
    void Show(const std::vector<std::string>& notations, std::function<void(int move)> onMove);
};

}  // namespace braxel
