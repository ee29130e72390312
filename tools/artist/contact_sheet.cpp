#include "tools/artist/contact_sheet.h"

#include <pango/pangocairo.h>

#include <algorithm>
#include <cmath>

#include "tools/artist/surface.h"

namespace artist {
namespace {

constexpr int kUsualTile = 180;
constexpr int kMargin = 10;
constexpr int kLabelHeight = 16;
constexpr int kBoardColumns = 12;

void Fill(cairo_t* context, int colour, double x, double y, double width, double height) {
    cairo_set_source_rgb(context, (colour >> 16) / 255.0, (colour >> 8 & 255) / 255.0,
                         (colour & 255) / 255.0);
    cairo_rectangle(context, x, y, width, height);
    cairo_fill(context);
}

void Label(cairo_t* context, const std::string& text, double x, double y, int width) {
    PangoLayout* layout = pango_cairo_create_layout(context);
    PangoFontDescription* font = pango_font_description_from_string("Manrope 8");
    pango_layout_set_font_description(layout, font);
    pango_layout_set_text(layout, text.c_str(), -1);
    pango_layout_set_width(layout, width * PANGO_SCALE);
    pango_layout_set_height(layout, 0);
    pango_layout_set_ellipsize(layout, PANGO_ELLIPSIZE_START);
    cairo_set_source_rgb(context, 1, 1, 1);
    cairo_move_to(context, x, y);
    pango_cairo_show_layout(context, layout);
    pango_font_description_free(font);
    g_object_unref(layout);
}

// Centres the picture in its tile, and shrinks it if it is too large.
void DrawInto(Surface& sheet, const std::filesystem::path& file, int x, int y, int tile) {
    const Surface picture = Surface::Load(file);
    const double scale = std::min({1.0, 1.0 * tile / picture.Width(), 1.0 * tile / picture.Height()});
    sheet.Draw(picture, x + (tile - picture.Width() * scale) / 2, y + (tile - picture.Height() * scale) / 2,
               scale);
}

}  // namespace

void SaveContactSheet(const std::filesystem::path& png, const std::vector<Picture>& pictures,
                      const std::vector<std::filesystem::path>& files) {
    const int count = static_cast<int>(pictures.size());
    const int columns = std::clamp(static_cast<int>(std::ceil(std::sqrt(count * 1.3))), 1, 16);
    const int rows = (count + columns - 1) / columns;
    const int stepX = kUsualTile + kMargin, stepY = kUsualTile + kLabelHeight + kMargin;
    Surface sheet(columns * stepX + kMargin, rows * stepY + kMargin);
    const auto context = sheet.Context();
    Fill(context.get(), 0x1C1F23, 0, 0, sheet.Width(), sheet.Height());
    for (int i = 0; i < count; ++i) {
        const int x = kMargin + i % columns * stepX, y = kMargin + i / columns * stepY;
        Fill(context.get(), 0x313842, x, y, kUsualTile, kUsualTile);
        DrawInto(sheet, files[i], x, y, kUsualTile);
        Label(context.get(), pictures[i].name, x, y + kUsualTile + 1, kUsualTile);
    }
    sheet.Save(png);
}

void SaveBoardSheet(const std::filesystem::path& png, const std::vector<Picture>& pictures,
                    const std::vector<std::filesystem::path>& files, int square) {
    std::vector<std::filesystem::path> shown;
    for (size_t i = 0; i < pictures.size(); ++i) {
        // Each picture is shown on a light and on a dark square.
        if (!pictures[i].IsSheet()) shown.insert(shown.end(), 2, files[i]);
    }
    const int rows = (static_cast<int>(shown.size()) + kBoardColumns - 1) / kBoardColumns;
    Surface sheet(kBoardColumns * square, rows * square);
    const auto context = sheet.Context();
    for (int i = 0; i < rows * kBoardColumns; ++i) {
        const int column = i % kBoardColumns, row = i / kBoardColumns;
        Fill(context.get(), (column + row) % 2 == 0 ? 0xCDD4DB : 0x71808F, column * square, row * square,
             square, square);
        if (i < static_cast<int>(shown.size()))
            DrawInto(sheet, shown[i], column * square, row * square, square);
    }
    sheet.Save(png);
}

}  // namespace artist
