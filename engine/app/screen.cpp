#include "engine/app/screen.h"

#include <algorithm>
#include <cmath>

namespace engine {

Screen& Screen::Get() {
    static Screen& screen = *new Screen;
    return screen;
}

Screen::Screen() {
    SetWindowSize({540, 960});
}

void Screen::SetWindowSize(glm::ivec2 pixels) {
    if (pixels.x <= 0 || pixels.y <= 0 || pixels == window_) return;
    window_ = pixels;
    const float shape = static_cast<float>(pixels.y) / static_cast<float>(pixels.x);
    const float kept = std::clamp(shape, 4 / 3.f, 5 / 2.f);
    glm::ivec2 size = pixels;
    if (shape < kept) {
        size.x = static_cast<int>(std::lround(static_cast<float>(pixels.y) / kept));
        size.x += (pixels.x - size.x) % 2;  // so that both sides are equally wide
    }
    if (shape > kept) size.y = static_cast<int>(std::lround(static_cast<float>(pixels.x) * kept));
    const glm::ivec2 start = (pixels - size) / 2;
    view_ = {start.x, start.y, size.x, size.y};
    height_ = kWidth * static_cast<float>(size.y) / static_cast<float>(size.x);
    onResized.RaiseEach("screen resized");
}

Vec2 Screen::FromWindow(Vec2 pixel) const {
    const Vec2 inView = pixel - Vec2(view_.x, view_.y);
    return Vec2(inView.x, static_cast<float>(view_.w) - inView.y) / PixelsPerUnit();
}

Vec2 Screen::ToWindow(Vec2 point) const {
    const Vec2 inView = point * PixelsPerUnit();
    return {inView.x + static_cast<float>(view_.x), static_cast<float>(view_.y + view_.w) - inView.y};
}

}  // namespace engine
