#pragma once

#include "chess/records/game_entity.h"
#include "engine/render/image.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "engine/ui/layout.h"

namespace braxel {

// A finished game of the player whose profile is open. A tap opens its lower half with the captured pieces.
class ProfileHistoryGameCell : public engine::Component {
public:
    engine::Event<> OnItemExpand;

    void SetData(GamePtr game);
    void ShowLineBelow(bool shows) { m_Separator->SetActive(shows); }
    void Collapse() { SetExpanded(false); }

    void OnCreate() override;

private:
    void SetExpanded(bool expanded);

    engine::Ref<engine::Button> row_ = Bind(".");
    engine::Ref<engine::Image> m_OpponentHeadIcon = Bind("m_OpponentHeadIcon");
    engine::Ref<engine::Label> m_OpponentName = Bind("m_OpponentName");
    engine::Ref<engine::Label> m_OpponentLevel = Bind("m_OpponentLevel");
    engine::Ref<engine::Label> m_RemainPieceText = Bind("m_RemainPieceText");
    engine::Ref<engine::Image> m_ArrowIcon = Bind("m_ArrowIcon");
    engine::Ref<engine::Label> m_ResultText = Bind("m_ResultText");
    engine::Ref<engine::Image> m_ResultIcon = Bind("m_ResultIcon");
    engine::Ref<engine::Object> m_DetailRoot = Bind("m_DetailRoot");
    engine::Ref<engine::Label> selfCapturedText_ = Bind("SelfCapturedText");
    engine::Ref<engine::Label> m_OpponentCapturedText = Bind("m_OpponentCapturedText");
    engine::Ref<engine::HorizontalLayout> m_SelfCapturePiece = Bind("m_SelfCapturePiece");
    engine::Ref<engine::HorizontalLayout> m_OtherCapturePiece = Bind("m_OtherCapturePiece");
    engine::Ref<engine::Image> m_PiecePrefab = Bind("m_PiecePrefab");
    engine::Ref<engine::Object> m_Separator = Bind("m_Separator");
    engine::Ref<engine::Button> m_ViewBoardBtn = Bind("m_ViewBoardBtn");
    engine::Color wonColor_ = Value("wonColor", engine::kWhite);
    engine::Color lostColor_ = Value("lostColor", engine::kWhite);
    engine::Color drawnColor_ = Value("drawnColor", engine::kWhite);
    engine::Color openColor_ = Value("openColor", engine::kWhite);
    engine::Color closedColor_ = Value("closedColor", engine::kWhite);
    GamePtr game_;
    bool isExpanded_ = false;
};

}  // namespace braxel
