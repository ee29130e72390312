// Draws the frames of an emote's recipe, and combines them to a GIF.
#include <algorithm>
#include <iostream>
#include <string>

#include "tools/animator/gif.h"
#include "tools/animator/sticker.h"
#include "tools/artist/recipe.h"

namespace {

constexpr int kHundredthsPerFrame = 5;

}  // namespace

int main(int count, char** arguments) try {
    if (count != 5) {
        std::cerr << "usage: animator ART_FOLDER FAMILY EMOTE GIF\n";
        return 2;
    }
    const std::string emote = arguments[3];
    const auto pictures = artist::ReadRecipe(arguments[1], arguments[2]);
    const auto picture = std::ranges::find(pictures, emote, &artist::Picture::name);
    if (picture == pictures.end()) throw std::runtime_error("the recipe has no \"" + emote + "\"");
    std::vector<artist::Surface> frames;
    for (const artist::Slice& frame : picture->slices) {
        artist::Surface surface = artist::Surface::Render(frame.svg, frame.width, frame.height, 1);
        frames.push_back(animator::MakeSticker(surface));
    }
    animator::WriteGif(arguments[4], frames, kHundredthsPerFrame);
} catch (const std::exception& error) {
    std::cerr << "animator: " << error.what() << '\n';
    return 1;
}
