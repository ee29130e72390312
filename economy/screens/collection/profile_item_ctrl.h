#pragma once

#include "engine/render/image.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"

namespace braxel {

// The player's current piece set, and how many sets of that colour are unlocked. A tap opens the collection.
// No screen uses it yet.
class ProfileItemCtrl : public engine::Component {
public:
    void SetWhitePiece(int pieceID, int phaseID, int unlockSkin);
    void SetBlackPiece(int pieceID, int phaseID, int unlockSkin);

    void OnCreate() override;

private:
    void SetPiece(int color, int pieceID, int phaseID, int unlockSkin);

    engine::Ref<engine::Image> m_Icon = Bind("m_Icon");
    engine::Ref<engine::Object> m_BlackTag = Bind("m_BlackTag");
    engine::Ref<engine::Object> m_WhiteTag = Bind("m_WhiteTag");
    engine::Ref<engine::Label> m_UnlockProgressText = Bind("m_UnlockProgressText");
};

}  // namespace braxel
