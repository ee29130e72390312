#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A moving picture as its file holds it: small, and put together frame by frame by those that show it.
class Gif {
public:
    // Throws when the bytes are no usable GIF.
    static std::shared_ptr<const Gif> Decode(std::string_view bytes);

    // From a file or an http(s) address, read and decoded in the background. `done` runs on the main thread,
    // a later frame at the earliest; with none when it failed, which is logged. Everybody who shows the same
    // picture shares it.
    static void Load(const std::string& source, std::function<void(std::shared_ptr<const Gif>)> done);

    int Width() const { return width_; }
    int Height() const { return height_; }
    int FrameCount() const { return static_cast<int>(frames_.size()); }
    float Seconds(int frame) const { return frames_[static_cast<std::size_t>(frame)].seconds; }

    // One picture on which the frames are put in their order. Going back starts anew.
    class Screen {
    public:
        explicit Screen(std::shared_ptr<const Gif> gif);
        // By rows from the top; red, green, blue, alpha.
        std::span<const std::uint8_t> Show(int frame);

    private:
        void Put(std::size_t frame);

        std::shared_ptr<const Gif> gif_;
        std::vector<std::uint32_t> pixels_, before_;
        int shown_ = -1;
    };

private:
    enum class Afterwards { Stay, Clear, Restore };
    struct Frame {
        int x, y, width, height;
        float seconds = 0.1f;
        Afterwards afterwards = Afterwards::Stay;
        std::vector<std::uint8_t> indexes;
        std::array<std::uint32_t, 256> colors{};  // as the bytes red, green, blue, alpha; 0 lets through
    };

    int width_ = 0, height_ = 0;
    std::vector<Frame> frames_;
};

}  // namespace engine
