#pragma once

#include "chess/game/game_mgr.h"
#include "chess/records/game_entity.h"
#include "engine/render/image.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "engine/ui/list_view.h"
#include "ui/kit/pro_gif_player_handler.h"
#include "ui/kit/small_board_ctrl.h"

namespace braxel {

// A saved game: its title, its last position, and the emotes that visitors left on it. A tap opens it.
class StuffPageGameSavesCell : public engine::Cell<std::int64_t> {
public:
    // For the collection, by the game's id; 0 is a placeholder.
    void UpdateContent(const std::int64_t& gameID) override;
    // For a profile, from which a tap opens the game.
    void SetProfileData(GamePtr game, bool isMyProfile);

    void OnCreate() override;

private:
    void Show();
    void ShowEmotes();
    void Open();

    engine::Ref<engine::Image> m_Bg = Bind(".");
    engine::Ref<engine::Label> m_TxtTitle = Bind("m_TxtTitle");
    engine::Ref<SmallBoardCtrl> m_Board = Bind("m_Board");
    engine::Refs<ProGifPlayerHandler> m_EmotePlayers = BindAll("m_EmotePlayers");
    engine::Ref<engine::Label> m_TxtEmoteNum = Bind("m_TxtEmoteNum");
    engine::Color countColor_ = Value("countColor", engine::kWhite);
    engine::Color noneColor_ = Value("noneColor", engine::kWhite);
    engine::Ref<engine::Object> m_ImgRedDot = Bind("m_ImgRedDot");
    engine::Ref<engine::Object> loading_ = Bind("Loading");
    engine::Ref<engine::Button> BtnClick = Bind(".");
    GamePtr m_Entity;
    GameLive live_ = GameLive::Save;
};

}  // namespace braxel
