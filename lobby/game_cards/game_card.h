#pragma once

#include "chess/records/game_entity.h"
#include "engine/render/image.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace braxel {

class PlayPageCtrl;

// Base of the cards of running and finished games: the opponent, the result, and a lower half with the
// captured pieces, which a tap opens. Only one card of a page is open at a time.
class GameCard : public engine::Component {
public:
    std::int64_t GameID() const { return m_GameEntity->GameID; }
    bool IsOpen() const { return isOpen_; }
    void OpenAtOnce();  // without the animation

protected:
    void Show(GamePtr game, PlayPageCtrl& page);

    void Open();
    void Close();
    virtual void OnOpenedOrClosed() {}

    void ShowResult();
    void ShowCaptures();
    void SetHead(std::shared_ptr<const engine::Sprite> head) { m_HeadIcon->SetSprite(std::move(head)); }

    engine::Ref<PlayPageCtrl> m_PlayPage;
    GamePtr m_GameEntity;

    engine::Ref<engine::Image> m_ResultIcon = Bind("m_ResultIcon");
    engine::Ref<engine::Label> m_ResultText = Bind("m_ResultText");
    engine::Ref<engine::Button> m_ViewBoardBtn = Bind("m_ViewBoardBtn");

private:
    void Toggle() { isOpen_ ? Close() : Open(); }
    void SetOpen(bool open);

    engine::Ref<engine::Label> m_OpponentName = Bind("m_OpponentName");
    engine::Ref<engine::Label> m_OpponentLevel = Bind("m_OpponentLevel");
    engine::Ref<engine::Image> m_HeadIcon = Bind("m_HeadIcon");
    engine::Ref<engine::Image> m_ArrowIcon = Bind("m_ArrowIcon");
    engine::Ref<engine::Label> m_RemainPieceText = Bind("m_RemainPieceText");
    engine::Ref<engine::Object> m_DetailRoot = Bind("m_DetailRoot");
    engine::Ref<engine::Object> m_SelfCapturePiece = Bind("m_SelfCapturePiece");
    engine::Ref<engine::Object> m_OtherCapturePiece = Bind("m_OtherCapturePiece");
    engine::Ref<engine::Object> noOwn_ = Bind("NoOwn");
    engine::Ref<engine::Object> noOther_ = Bind("NoOther");
    engine::Ref<engine::Label> m_OpponentCapturedText = Bind("m_OpponentCapturedText");
    engine::Ref<engine::Image> m_PiecePrefab = Bind("m_PiecePrefab");
    float openHeight_ = Value("openHeight", 621.3f);
    float closedHeight_ = Value("closedHeight", 207.13f);
    bool isOpen_ = false;
};

}  // namespace braxel
