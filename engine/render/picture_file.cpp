#include "engine/render/picture_file.h"

#include <cmath>
#include <glm/common.hpp>

#include "engine/core/log.h"
#include "engine/render/texture_store.h"

namespace engine {

PictureFile::PictureFile(std::filesystem::path file, std::vector<Slice> slices)
    : file_(std::move(file)), slices_(std::move(slices)) {}

PictureFile::~PictureFile() {
    for (auto& regions : regions_) {
        for (TextureRegion& region : regions) TextureStore::Get().Remove(region);
    }
}

const TextureRegion& PictureFile::Region(int slice, float pixelsWide) {
    const auto index = static_cast<std::size_t>(slice);
    const float available = static_cast<float>(slices_[index].width);
    std::size_t halvings = 0;
    while (halvings + 1 < regions_.size() && available / static_cast<float>(2 << halvings) >= pixelsWide) {
        ++halvings;
    }
    // What is there in a better resolution serves as well.
    for (std::size_t better = halvings + 1; better-- > 0;) {
        if (!regions_[better].empty()) return regions_[better][index];
    }
    auto& regions = regions_[halvings];
    regions.resize(slices_.size());
    try {
        const Pixels pixels = Read(static_cast<int>(halvings));
        const auto scaled = [halvings](int length) { return std::max(1, length >> halvings); };
        for (std::size_t i = 0; i < slices_.size(); ++i) {
            const Slice& part = slices_[i];
            regions[i] = TextureStore::Get().Add(
                pixels.Part(part.x >> halvings, part.y >> halvings, scaled(part.width), scaled(part.height)));
        }
    } catch (const std::exception& error) {
        log::Error("picture can't be read: {}", error.what());
    }
    return regions[index];
}

float PictureFile::AlphaAt(int slice, Vec2 place) {
    if (place.x < 0 || place.y < 0 || place.x > 1 || place.y > 1) return 0;
    if (alpha_.data.empty()) alpha_ = Read(2);
    const Slice& part = slices_[static_cast<std::size_t>(slice)];
    // Mixed from the four nearest pixels.
    const Vec2 at = Vec2(static_cast<float>(part.x) + place.x * static_cast<float>(part.width),
                         static_cast<float>(part.y) + (1 - place.y) * static_cast<float>(part.height)) /
                        4.f -
                    0.5f;
    const Vec2 corner = glm::floor(at), share = at - corner;
    const auto alpha = [&](int right, int down) {
        const int x = std::clamp(static_cast<int>(corner.x) + right, 0, alpha_.width - 1);
        const int y = std::clamp(static_cast<int>(corner.y) + down, 0, alpha_.height - 1);
        return static_cast<float>(alpha_.At(x, y) >> 24) / 255;
    };
    return std::lerp(std::lerp(alpha(0, 0), alpha(1, 0), share.x),
                     std::lerp(alpha(0, 1), alpha(1, 1), share.x), share.y);
}

Pixels PictureFile::Read(int halvings) const {
    if (file_.extension() == ".svg") return Pixels::ReadSvg(file_, 2. / (1 << halvings));
    Pixels pixels = Pixels::ReadPng(file_);
    for (int i = 0; i < halvings; ++i) pixels = pixels.Halved();
    return pixels;
}

}  // namespace engine
