#pragma once

#include "chess/records/game_entity.h"
#include "engine/render/image.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "ui/kit/small_board_ctrl.h"

namespace braxel {

// A small picture of a saved game: the final position from the player's side, and the opponent.
// No screen uses it yet.
class MiniBoardCtrl : public engine::Component {
public:
    void SetSaveGame(std::int64_t selfUid, const GamePtr& data);  // a game that can be pinned
    void SetPinGame(std::int64_t selfUid, const GamePtr& data);

    void OnCreate() override;

private:
    void SetGame(std::int64_t selfUid, const GameEntity& data);
    void ShowPin(bool pinned);

    engine::Ref<SmallBoardCtrl> m_Board = Bind("m_Board");
    engine::Ref<engine::Image> m_PlayerIcon = Bind("m_PlayerIcon");
    engine::Ref<engine::Label> m_PlayerName = Bind("m_PlayerName");
    engine::Ref<engine::Button> m_PinBtn = Bind("m_PinBtn");
    engine::Ref<engine::Button> m_UnPinBtn = Bind("m_UnPinBtn");
};

}  // namespace braxel
