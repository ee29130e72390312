#include "social/screens/chat/chat_game.h"

#include "chess/game/game_mgr.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "engine/text/unicode.h"
#include "engine/ui/click_listener.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(ChatGame);

void ChatGame::Show(const GameEntity& game) {
    m_BoardCtrl->Refresh(game.PGN, game.SelfColor() == 8);
    engine::ClickListener::Get(m_BoardCtrl->GetObject())
        .onClick.ReplaceAll([id = game.GameID.Value()](engine::PointerEvent&) {
            GameMgr::Instance().EnterGame(id, GameLive::Squad);
        });
    if (m_GamePlayerName) {
        m_GamePlayerName->SetText(
            engine::Format("{0} vs {1}", game.WhiteUserName.Value(), game.BlackUserName.Value()));
    }
    if (!m_ResultText) return;
    const std::string result = engine::ToLower(game.GameResultText());
    m_ResultText->SetText(result);
    m_ResultText->SetColor(result == "win" ? winColor_ : drawColor_);
    m_ResultIcon->SetSprite(
        engine::Resources::Get().Load<engine::Sprite>("Sprites/UISprite/Squad/" + result));
    const bool isOver = result == "win" || result == "draw";
    m_WinnerPlayerName->SetText(isOver ? game.WinnerPlayerName() : "");
    m_WinnerPlayerFlag->SetSprite(UILoad::LoadCountryFlag(game.WinnerPlayerFlag()));
    m_WinnerPlayerFlag->GetObject().SetActive(isOver);
}

}  // namespace braxel
