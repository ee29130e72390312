#pragma once

#include "engine/anim/tween.h"
#include "engine/render/image.h"
#include "engine/text/label.h"
#include "engine/ui/scroll_view.h"

namespace braxel {

// Shows a skin in large: a hand, or the six pieces of a set, which can be scrolled sideways.
class SkinStage : public engine::Component {
public:
    // Another phase of the same skin appears with an animation.
    void Show(int skinId, int phase);

    void OnCreate() override { handX_ = m_HandIcon->GetRect().AnchoredPosition().x; }

private:
    struct Shown : Fields {
        engine::Ref<engine::Image> shadow = Bind("shadow");
        engine::Ref<engine::Image> icon = Bind("icon");
        engine::Ref<engine::Label> name = Bind("name");
    };

    void Fill();
    void ChangeHand();
    void PushPieces();

    engine::Records<Shown> pieces_ = List("piece");  // in the order of Piece::PieceList
    engine::Ref<engine::ScrollView> view_ = Bind("Pieces");
    engine::Ref<engine::Rect> row_ = Bind("Pieces/Strip/Row");
    engine::Ref<engine::Image> m_HandIcon = Bind("m_HandIcon");
    int skinId_ = 0, phase_ = 0;
    engine::Tween changing_;
    engine::Ref<engine::Object> leaving_;  // the pieces of the phase before
    float handX_ = 0;
};

}  // namespace braxel
