#pragma once

#include "chess/game/game_dialogs.h"
#include "engine/render/image.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "engine/ui/list_view.h"
#include "ui/kit/pro_gif_player_handler.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

struct GameSavesAddEmotesContext {
    std::function<void()> onAdd;
    std::function<void(const protodata::LeaveEmote&, engine::Rect& cell)> onToolTip;
};

// An emote that a visitor left, or else the button to leave one.
class GameSavesAddEmotesCell : public engine::Cell<protodata::LeaveEmote, GameSavesAddEmotesContext> {
public:
    void Initialize() override;
    void UpdateContent(const protodata::LeaveEmote& emote) override;

private:
    engine::Ref<ProGifPlayerHandler> m_Emote = Bind("m_Emote");
    engine::Ref<engine::Object> m_BtnAdd = Bind("m_BtnAdd");
    engine::Ref<engine::Button> m_BtnToolTip = Bind(".");
    protodata::LeaveEmote m_Data;
};

class GameSavesAddEmotesGridView : public engine::GridView<protodata::LeaveEmote, GameSavesAddEmotesContext> {
};

// The emotes that visitors left on a game, and their names. Each visitor can leave one; the players can't.
class GameSavesAddEmotesPanel : public engine::Component, public ISavedGameCard {
public:
    void SetData(GamePtr game) override;

    void OnCreate() override;

private:
    void ShowEmotes();
    void ChooseEmote();
    void ShowToolTip(const protodata::LeaveEmote& emote, engine::Rect& cell);
    void HideToolTip() { m_ToolTip->GetObject().SetActive(false); }

    engine::Ref<GameSavesAddEmotesGridView> m_GridView = Bind("m_Back/m_GridView");
    engine::Ref<engine::Rect> m_Back = Bind("m_Back");
    engine::Ref<engine::Rect> m_ToolTip = Bind("m_ToolTip");
    engine::Ref<engine::Rect> arrow_ = Bind("m_ToolTip/Tip");
    engine::Ref<engine::Image> m_IconCountry = Bind("m_IconCountry");
    engine::Ref<engine::Label> m_TxtUserName = Bind("m_TxtUserName");
    GamePtr game_;
    engine::Connections following_;
};

}  // namespace braxel
