#include "tools/artist/surface.h"

#include <librsvg/rsvg.h>

#include <cmath>
#include <fstream>
#include <stdexcept>

namespace artist {
namespace {

[[noreturn]] void Fail(GError* error) {
    const std::string message = error ? error->message : "unknown error";
    g_clear_error(&error);
    throw std::runtime_error("SVG: " + message);
}

}  // namespace

Surface::Surface(cairo_surface_t* surface) : surface_(surface, cairo_surface_destroy) {
    if (const auto status = cairo_surface_status(surface)) {
        throw std::runtime_error(std::string("picture: ") + cairo_status_to_string(status));
    }
}

Surface::Surface(int width, int height)
    : Surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height)) {}

Surface Surface::Load(const std::filesystem::path& png) {
    return Surface(cairo_image_surface_create_from_png(png.c_str()));
}

Surface Surface::Render(const std::string& svg, int width, int height, double scale) {
    GError* error = nullptr;
    const auto* data = reinterpret_cast<const guint8*>(svg.data());
    GInputStream* stream = g_memory_input_stream_new_from_data(data, svg.size(), nullptr);
    // Embedded emoji are longer than the parser's usual limit for one attribute.
    const std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> handle(
        rsvg_handle_new_from_stream_sync(stream, nullptr, RSVG_HANDLE_FLAG_UNLIMITED, nullptr, &error),
        g_object_unref);
    g_object_unref(stream);
    if (!handle) Fail(error);
    if (width == 0 || height == 0) {
        gboolean hasBox = false;
        RsvgRectangle box;
        rsvg_handle_get_intrinsic_dimensions(handle.get(), nullptr, nullptr, nullptr, nullptr, &hasBox, &box);
        if (!hasBox) throw std::runtime_error("the SVG has no viewBox, and the recipe no size");
        width = std::lround(box.width * scale), height = std::lround(box.height * scale);
    }
    Surface surface(width, height);
    const RsvgRectangle area{0, 0, static_cast<double>(width), static_cast<double>(height)};
    if (!rsvg_handle_render_document(handle.get(), surface.Context().get(), &area, &error)) Fail(error);
    return surface;
}

void Surface::Draw(const Surface& other, double x, double y, double scale) {
    const auto context = Context();
    cairo_translate(context.get(), x, y);
    cairo_scale(context.get(), scale, scale);
    cairo_set_source_surface(context.get(), other.surface_.get(), 0, 0);
    cairo_paint(context.get());
}

std::string Surface::EncodePng() const {
    std::string png;
    const auto append = [](void* target, const unsigned char* data, unsigned int length) {
        static_cast<std::string*>(target)->append(reinterpret_cast<const char*>(data), length);
        return CAIRO_STATUS_SUCCESS;
    };
    if (const auto status = cairo_surface_write_to_png_stream(surface_.get(), append, &png)) {
        throw std::runtime_error(std::string("PNG: ") + cairo_status_to_string(status));
    }
    return png;
}

void Surface::Save(const std::filesystem::path& png) const {
    const std::string data = EncodePng();
    std::ofstream out(png, std::ios::binary);
    out.write(data.data(), data.size());
    if (!out.flush()) throw std::runtime_error("cannot write " + png.string());
}

}  // namespace artist
