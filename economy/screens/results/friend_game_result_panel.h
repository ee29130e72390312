#pragma once

#include "chess/game/game_dialogs.h"
#include "economy/screens/results/result_buttons.h"
#include "economy/screens/results/result_stage.h"
#include "engine/scene/object.h"
#include "ui/kit/player_info.h"

namespace braxel {

// The result of a game against a friend, a squad mate or the buddy bot, and its effect on the month's score.
class FriendGameResultPanel : public engine::Component, public IGameResult {
public:
    void SetData(GamePtr game) override;
    void OnStart() override;

private:
    struct PlayerBox : Fields {
        engine::Ref<PlayerInfo> info = Bind("box");
        engine::Ref<engine::Label> monthly = Bind("monthly");
        engine::Ref<engine::Label> added = Bind("added");
        engine::Ref<engine::Label> daily = Bind("daily");
        engine::Ref<engine::Object> winner = Bind("winner");
    };
    void ShowScore(const PlayerBox& box, int monthly, int daily, GameResult result) const;

    engine::Ref<ResultStage> stage_ = Bind("Stage");
    engine::Ref<ResultButtons> buttons_ = Bind("Buttons");
    engine::Records<PlayerBox> boxes_ = List("player");  // the player, the opponent
    engine::Ref<engine::Button> otherHead_ = Bind("otherHead");
};

}  // namespace braxel
