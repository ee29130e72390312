#include "ui/kit/hand_image.h"

#include "engine/scene/component_types.h"
#include "engine/scene/rect.h"

namespace braxel {

REGISTER_COMPONENT(HandImage);

void HandImage::ContinueSleeve(Edge edge) {
    sleeve_ = edge;
    MarkChanged();
}

// Repeats the outer part of the picture, which only contains the sleeve: mirrored first, so that it fits.
// Each strip is more transparent than the one before.
void HandImage::Draw(engine::Mesh& mesh) {
    constexpr float kSleeve = 0.11f;  // share of the picture
    constexpr int kStrips = 16, kRepeats = 4;
    constexpr float kStrip = kSleeve / kStrips;
    Image::Draw(mesh);
    if (sleeve_ == Edge::None || !GetSprite()) return;
    const engine::Area area = GetRect().GetArea();
    const engine::TextureRegion& region = GetSprite()->Region(area.width * mesh.PixelsPerUnit());
    for (int i = 0; i < kRepeats * kStrips; ++i) {
        const bool isMirrored = i / kStrips % 2 == 0;
        const int strip = isMirrored ? i % kStrips : kStrips - 1 - i % kStrips;  // counted from the edge
        // Along the sleeve, from its cut: where the strip lies, and which part of the picture it shows.
        const float beyond = static_cast<float>(i) * kStrip;
        const float from = static_cast<float>(strip + (isMirrored ? 0 : 1)) * kStrip;
        const float shown = isMirrored ? kStrip : -kStrip;
        engine::Area place{0, 0, 1, 1}, part{0, 0, 1, 1};  // shares of the picture
        if (sleeve_ == Edge::Bottom) {
            place = {0, -beyond - kStrip, 1, kStrip}, part = {0, from + shown, 1, -shown};
        } else if (sleeve_ == Edge::Left) {
            place = {-beyond - kStrip, 0, kStrip, 1}, part = {from + shown, 0, -shown, 1};
        } else {
            place = {1 + beyond, 0, kStrip, 1}, part = {1 - from, 0, -shown, 1};
        }
        const engine::Vec2 start = area.Min() + place.Min() * area.Size(), size = place.Size() * area.Size();
        engine::Color color = GetColor();
        color.a *= 1 - static_cast<float>(i + 1) / (kRepeats * kStrips + 1);
        mesh.AddArea(region, {start.x, start.y, size.x, size.y}, color, part);
    }
}

}  // namespace braxel
