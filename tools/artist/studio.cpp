#include "tools/artist/studio.h"

#include <glib.h>
#include <unistd.h>

#include <atomic>
#include <fstream>
#include <mutex>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <thread>

#include "tools/artist/glyph.h"
#include "tools/artist/surface.h"

namespace artist {
namespace {

// Part of every picture's identity: to be raised when the same sources come out differently.
constexpr std::string_view FormatVersion = "1";
constexpr int SheetWidth = 2048;
// Keeps smooth scaling from mixing a slice with its neighbour.
constexpr int SliceGap = 2;

std::string Identity(const Picture& picture) {
    GChecksum* sum = g_checksum_new(G_CHECKSUM_SHA256);
    const auto add = [&](std::string_view text) {
        g_checksum_update(sum, reinterpret_cast<const guchar*>(text.data()), text.size());
        g_checksum_update(sum, reinterpret_cast<const guchar*>("\n"), 1);
    };
    add(FormatVersion);
    add(std::to_string(picture.pixelsPerUnit) + (picture.usualScale ? " usual" : ""));
    if (picture.border) add(nlohmann::json(*picture.border).dump());
    for (const Slice& slice : picture.slices) {
        add(slice.name);
        add(std::to_string(slice.width) + "x" + std::to_string(slice.height));
        add(slice.svg);
    }
    std::string identity = g_checksum_get_string(sum);
    g_checksum_free(sum);
    return identity;
}

Surface JoinSlices(const std::vector<Slice>& slices, const std::vector<Surface>& surfaces,
                   nlohmann::json& list) {
    int x = 0, y = 0, rowHeight = 0, width = 0;
    for (size_t i = 0; i < slices.size(); ++i) {
        const int sliceWidth = surfaces[i].Width(), sliceHeight = surfaces[i].Height();
        if (x > 0 && x + sliceWidth > SheetWidth) x = 0, y += rowHeight + SliceGap, rowHeight = 0;
        list.push_back(
            {{"name", slices[i].name}, {"x", x}, {"y", y}, {"width", sliceWidth}, {"height", sliceHeight}});
        width = std::max(width, x + sliceWidth);
        rowHeight = std::max(rowHeight, sliceHeight);
        x += sliceWidth + SliceGap;
    }
    Surface sheet(width, y + rowHeight);
    for (size_t i = 0; i < slices.size(); ++i) sheet.Draw(surfaces[i], list[i]["x"], list[i]["y"]);
    return sheet;
}

void DrawTo(const std::filesystem::path& png, const Picture& picture) {
    std::vector<Surface> surfaces;
    for (const Slice& slice : picture.slices) {
        surfaces.push_back(
            Surface::Render(EmbedGlyphs(slice.svg), slice.width, slice.height, picture.pixelsPerUnit));
    }
    nlohmann::json description = nlohmann::json::object();
    if (!picture.usualScale) description["pixelsPerUnit"] = picture.pixelsPerUnit;
    if (picture.border) description["border"] = *picture.border;
    const Surface whole = picture.IsSheet() ? JoinSlices(picture.slices, surfaces, description["slices"])
                                            : std::move(surfaces.front());
    // Another checkout may draw the same picture now. The picture itself comes last: it vouches for both
    // files.
    const auto temporary = png.string() + "." + std::to_string(getpid());
    if (!description.empty()) {
        std::ofstream(temporary) << description.dump() << '\n';
        std::filesystem::rename(temporary, Studio::DescriptionOf(png));
    }
    whole.Save(temporary);
    std::filesystem::rename(temporary, png);
}

}  // namespace

std::filesystem::path Studio::UserCache() {
    return std::filesystem::path(g_get_user_cache_dir()) / "chess_client/art";
}

std::filesystem::path Studio::DescriptionOf(std::filesystem::path png) {
    return png.replace_extension(".sprite.json");
}

std::vector<std::filesystem::path> Studio::Draw(const std::vector<Picture>& pictures) {
    std::filesystem::create_directories(cache_);
    std::vector<std::filesystem::path> files(pictures.size());
    std::atomic<size_t> next = 0;
    std::atomic<int> drawn = 0;
    std::mutex mutex;
    std::string errors;
    const auto work = [&] {
        for (size_t i; (i = next++) < pictures.size();) {
            try {
                files[i] = cache_ / (Identity(pictures[i]) + ".png");
                if (exists(files[i])) continue;
                DrawTo(files[i], pictures[i]);
                ++drawn;
            } catch (const std::exception& error) {
                const std::lock_guard lock(mutex);
                errors += "\n" + pictures[i].name + ": " + error.what();
            }
        }
    };
    {
        std::vector<std::jthread> workers;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
            workers.emplace_back(work);
    }
    drawnAnew_ += drawn;
    if (!errors.empty()) throw std::runtime_error("cannot draw" + errors);
    return files;
}

}  // namespace artist
