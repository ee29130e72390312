#include "tools/animator/gif.h"

#include <gif_lib.h>

#include <array>
#include <stdexcept>

namespace animator {
namespace {

constexpr int ClearColour = 255;

// One palette for all frames, so that no colour flickers. The clear pixels take no part in it.
class Palette {
public:
    explicit Palette(const std::vector<artist::Surface>& frames) {
        std::array<std::vector<GifByteType>, 3> channels;
        for (const artist::Surface& frame : frames) {
            for (int y = 0; y < frame.Height(); ++y) {
                const unsigned char* row = frame.Pixels() + y * frame.Stride();
                for (int x = 0; x < frame.Width(); ++x) {
                    if (row[x * 4 + 3] == 0) continue;
                    for (int channel = 0; channel < 3; ++channel)
                        channels[channel].push_back(row[x * 4 + channel]);
                }
            }
        }
        indices_.resize(channels[0].size());
        int size = ClearColour;
        if (GifQuantizeBuffer(static_cast<unsigned>(indices_.size()), 1, &size, channels[2].data(),
                              channels[1].data(), channels[0].data(), indices_.data(),
                              colours_.data()) == GIF_ERROR)
            throw std::runtime_error("cannot find a palette");
    }

    const GifColorType* Colours() const { return colours_.data(); }
    GifByteType NextIndex() { return indices_[next_++]; }

private:
    std::array<GifColorType, 256> colours_{};
    std::vector<GifByteType> indices_;
    std::size_t next_ = 0;
};

struct Closer {
    void operator()(GifFileType* gif) const { EGifCloseFile(gif, nullptr); }
};

void Check(int result) {
    if (result == GIF_ERROR) throw std::runtime_error("cannot write the GIF");
}

void WriteEndlessLoop(GifFileType* gif) {
    constexpr std::array<GifByteType, 3> forever = {1, 0, 0};
    Check(EGifPutExtensionLeader(gif, APPLICATION_EXT_FUNC_CODE));
    Check(EGifPutExtensionBlock(gif, 11, "NETSCAPE2.0"));
    Check(EGifPutExtensionBlock(gif, forever.size(), forever.data()));
    Check(EGifPutExtensionTrailer(gif));
}

}  // namespace

void WriteGif(const std::filesystem::path& file, const std::vector<artist::Surface>& frames,
              int hundredthsPerFrame) {
    const int width = frames.front().Width(), height = frames.front().Height();
    Palette palette(frames);
    const std::unique_ptr<ColorMapObject, decltype(&GifFreeMapObject)> colours(
        GifMakeMapObject(256, palette.Colours()), GifFreeMapObject);
    const std::unique_ptr<GifFileType, Closer> gif(EGifOpenFileName(file.c_str(), false, nullptr));
    if (!gif) throw std::runtime_error("cannot open " + file.string());
    EGifSetGifVersion(gif.get(), true);
    Check(EGifPutScreenDesc(gif.get(), width, height, 8, 0, colours.get()));
    WriteEndlessLoop(gif.get());

    const GraphicsControlBlock control = {DISPOSE_BACKGROUND, false, hundredthsPerFrame, ClearColour};
    std::array<GifByteType, 4> extension;
    EGifGCBToExtension(&control, extension.data());
    std::vector<GifPixelType> line(width);
    for (const artist::Surface& frame : frames) {
        Check(EGifPutExtension(gif.get(), GRAPHICS_EXT_FUNC_CODE, extension.size(), extension.data()));
        Check(EGifPutImageDesc(gif.get(), 0, 0, width, height, false, nullptr));
        for (int y = 0; y < height; ++y) {
            const unsigned char* row = frame.Pixels() + y * frame.Stride();
            for (int x = 0; x < width; ++x) line[x] = row[x * 4 + 3] == 0 ? ClearColour : palette.NextIndex();
            Check(EGifPutLine(gif.get(), line.data(), width));
        }
    }
}

}  // namespace animator
