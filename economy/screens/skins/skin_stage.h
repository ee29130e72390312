#pragma once

#include "engine/render/image.h"
#include "engine/scene/rect.h"
#include "engine/text/label.h"

namespace braxel {

// A skin shown large: the six pieces of a set, to be moved sideways, or a hand.
class SkinStage : public engine::Component {
public:
    // Another phase of the same skin comes in with a movement.
    void Show(int skinId, int phase);

private:
    struct Shown : Fields {
        engine::Ref<engine::Image> shadow = Bind("shadow");
        engine::Ref<engine::Image> icon = Bind("icon");
        engine::Ref<engine::Label> name = Bind("name");
    };

    void Fill();
    engine::Routine Change();

    engine::Records<Shown> pieces_ = List("piece");  // in the order of Piece::PieceList
    engine::Ref<engine::Rect> piecesRoot_ = Bind("Pieces");
    engine::Ref<engine::Image> m_HandIcon = Bind("m_HandIcon");
    int skinId_ = 0, phase_ = 0;
    engine::RoutineHandle changing_;
    float handX_ = 0;
};

}  // namespace braxel
