#include "ui/kit/captured_pieces.h"

#include "engine/scene/object.h"
#include "ui/kit/ui_load.h"

namespace braxel {

void ShowCapturedPieces(engine::Object& line, const engine::Image& piece, const std::vector<int>& pieces) {
    line.SetActive(!pieces.empty());
    line.DestroyChildren();
    for (const int code : pieces) {
        engine::Object& picture = piece.GetObject().Copy(&line);
        picture.Get<engine::Image>()->SetSprite(UILoad::GetCapturePiece(code));
        picture.SetActive(true);
    }
}

}  // namespace braxel
