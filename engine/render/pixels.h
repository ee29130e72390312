#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <vector>

struct _cairo;

namespace engine {

// A picture in main memory, in Cairo's format: rows from the top, 0xAARRGGBB with premultiplied alpha.
struct Pixels {
    Pixels() = default;
    Pixels(int columns, int rows)
        : width(columns),
          height(rows),
          data(static_cast<std::size_t>(columns) * static_cast<std::size_t>(rows)) {}

    std::uint32_t& At(int x, int y) { return data[static_cast<std::size_t>(y) * width + x]; }
    std::uint32_t At(int x, int y) const { return data[static_cast<std::size_t>(y) * width + x]; }

    // Returns the picture with half as many rows and columns.
    Pixels Halved() const;
    Pixels Part(int x, int y, int columns, int rows) const;
    // Applies a Gaussian blur to the alpha channel, by about `radius` pixels. Drops the colours.
    void BlurAlpha(float radius);

    static Pixels ReadPng(const std::filesystem::path& file);
    static Pixels ReadSvg(const std::filesystem::path& file, double scale);
    static Pixels Paint(int width, int height, const std::function<void(_cairo*)>& paint);

    int width = 0;
    int height = 0;
    std::vector<std::uint32_t> data;
};

}  // namespace engine
