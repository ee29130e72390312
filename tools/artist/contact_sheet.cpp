#include "tools/artist/contact_sheet.h"

#include <pango/pangocairo.h>

#include <cmath>

#include "tools/artist/surface.h"

namespace artist {
namespace {

constexpr int CellSize = 180;
constexpr int Margin = 10;
constexpr int LabelHeight = 16;

void Fill(cairo_t* context, int colour, double x, double y, double width, double height) {
    cairo_set_source_rgb(context, (colour >> 16) / 255.0, (colour >> 8 & 255) / 255.0,
                         (colour & 255) / 255.0);
    cairo_rectangle(context, x, y, width, height);
    cairo_fill(context);
}

void Label(cairo_t* context, const std::string& text, double x, double y) {
    PangoLayout* layout = pango_cairo_create_layout(context);
    PangoFontDescription* font = pango_font_description_from_string("Manrope 8");
    pango_layout_set_font_description(layout, font);
    pango_layout_set_text(layout, text.c_str(), -1);
    pango_layout_set_width(layout, CellSize * PANGO_SCALE);
    pango_layout_set_height(layout, 0);
    pango_layout_set_ellipsize(layout, PANGO_ELLIPSIZE_START);
    cairo_set_source_rgb(context, 1, 1, 1);
    cairo_move_to(context, x, y);
    pango_cairo_show_layout(context, layout);
    pango_font_description_free(font);
    g_object_unref(layout);
}

}  // namespace

void SaveContactSheet(const std::filesystem::path& png, const std::vector<Picture>& pictures,
                      const std::vector<std::filesystem::path>& files) {
    const int count = static_cast<int>(pictures.size());
    const int columns = std::clamp(static_cast<int>(std::ceil(std::sqrt(count * 1.3))), 1, 16);
    const int rows = (count + columns - 1) / columns;
    const int stepX = CellSize + Margin, stepY = CellSize + LabelHeight + Margin;
    Surface sheet(columns * stepX + Margin, rows * stepY + Margin);
    const auto context = sheet.Context();
    Fill(context.get(), 0x1C1F23, 0, 0, sheet.Width(), sheet.Height());
    for (int i = 0; i < count; ++i) {
        const int x = Margin + i % columns * stepX, y = Margin + i / columns * stepY;
        Fill(context.get(), 0x313842, x, y, CellSize, CellSize);
        const Surface picture = Surface::Load(files[i]);
        const double scale =
            std::min({1.0, 1.0 * CellSize / picture.Width(), 1.0 * CellSize / picture.Height()});
        sheet.Draw(picture, x + (CellSize - picture.Width() * scale) / 2,
                   y + (CellSize - picture.Height() * scale) / 2, scale);
        Label(context.get(), pictures[i].name, x, y + CellSize + 1);
    }
    sheet.Save(png);
}

}  // namespace artist
