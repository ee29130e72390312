// Draws one SVG many times with the variable "t" running from 0 to 1 and makes a GIF of it.
#include <iostream>
#include <string>

#include "tools/animator/gif.h"
#include "tools/animator/sticker.h"
#include "tools/artist/glyph.h"
#include "tools/artist/markup.h"

namespace {

constexpr int FrameCount = 24;
constexpr int HundredthsPerFrame = 5;
constexpr int Size = 240;

}  // namespace

int main(int count, char** arguments) try {
    if (count != 3) {
        std::cerr << "usage: animator SVG GIF\n";
        return 2;
    }
    const std::filesystem::path source = arguments[1];
    const artist::Markup markup(source.parent_path());
    std::vector<artist::Surface> frames;
    // The last frame is t = 1: the client shows it where the emote rests.
    for (int frame = 1; frame <= FrameCount; ++frame) {
        const artist::Variables variables = {{"t", std::to_string(static_cast<double>(frame) / FrameCount)}};
        const std::string svg = markup.ExpandFile(source.filename(), variables, source.parent_path());
        artist::Surface picture = artist::Surface::Render(artist::EmbedGlyphs(svg), Size, Size, 1);
        frames.push_back(animator::MakeSticker(picture));
    }
    animator::WriteGif(arguments[2], frames, HundredthsPerFrame);
} catch (const std::exception& error) {
    std::cerr << "animator: " << error.what() << '\n';
    return 1;
}
