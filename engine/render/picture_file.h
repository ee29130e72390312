#pragma once

#include <array>
#include <filesystem>
#include <vector>

#include "engine/render/pixels.h"
#include "engine/render/texture.h"

namespace engine {

// The pixels behind the sprites of one file. They go to graphics memory in the resolution in which they are
// seen: a picture that was drawn for large screens takes a quarter of the room on a smaller one.
class PictureFile {
public:
    struct Slice {
        int x = 0, y = 0, width = 0, height = 0;
    };

    // An SVG is drawn afresh for each resolution; its slices count in pixels of twice its own size.
    PictureFile(std::filesystem::path file, std::vector<Slice> slices);
    ~PictureFile();
    PictureFile(const PictureFile&) = delete;
    PictureFile& operator=(const PictureFile&) = delete;

    const TextureRegion& Region(int slice, float pixelsWide);
    float AlphaAt(int slice, Vec2 place);

private:
    Pixels Read(int halvings) const;

    std::filesystem::path file_;
    std::vector<Slice> slices_;
    // By how often the picture was halved; all slices come together.
    std::array<std::vector<TextureRegion>, 4> regions_;
    Pixels alpha_;
};

}  // namespace engine
