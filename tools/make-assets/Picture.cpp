/*
 * Holds an image as premultiplied colours, with the bottom row first, and samples, resizes and
 * saves it. Resized builds on Sample, and Sample on Get, which answers for any position.
 */
#include "Picture.h"

#include <png.h>

namespace assets {
namespace {

// The limit also keeps the product of both sides well within an int.
int CheckedSide(int pixels) {
    if (pixels < 1 || pixels > 4096) throw std::runtime_error("a side must have 1 to 4096 pixels");
    return pixels;
}

}  // namespace

Picture::Picture(int width, int height)
    : _width(CheckedSide(width)), _height(CheckedSide(height)), _pixels(width * height, Colour::Clear()) {}

Colour Picture::Get(int x, int y) const {
    return x < 0 || y < 0 || x >= _width || y >= _height ? Colour::Clear() : _pixels[y * _width + x];
}

Colour Picture::Sample(Vector2 point) const {
    // The middles of pixels lie at halves, so x = 1.25 takes a quarter of pixel 0 and three
    // quarters of pixel 1. Floor, unlike a cast, also rounds down left of 0.
    point -= {0.5f, 0.5f};
    const int x = static_cast<int>(std::floor(point.x));
    const int y = static_cast<int>(std::floor(point.y));
    const auto row = [&](int at) { return LerpUnclamped(Get(x, at), Get(x + 1, at), point.x - x); };
    return LerpUnclamped(row(y), row(y + 1), point.y - y);
}

Picture Picture::Resized(Vector2 size) const {
    Picture result(engine::Round(size.x), engine::Round(size.y));
    const Vector2 step{Size().x / result.Size().x, Size().y / result.Size().y};
    // Enough samples for each new pixel to cover the old ones beneath it: from 128 to 64 it
    // averages 2 by 2, exactly at the old middles. Enlarging takes one.
    const int taps = static_cast<int>(std::ceil(std::max(step.x, step.y)));
    result.ForEach([&](Vector2 middle, Colour& pixel) {
        for (int tap = 0; tap < taps * taps; ++tap) {
            const Vector2 offset = Vector2{tap % taps + 0.5f, tap / taps + 0.5f} / taps - Vector2{0.5f, 0.5f};
            // Kept between the middles of the outermost pixels, or Sample would mix in the clear
            // surroundings and fade the edges.
            const Vector2 inside = Min(Max(Scale(middle + offset, step), {0.5f, 0.5f}), Size() - Vector2{0.5f, 0.5f});
            pixel = pixel + Sample(inside) * (1.0f / (taps * taps));
        }
    });
    return result;
}

void Picture::SaveAsPng(const std::filesystem::path& file) const {
    std::vector<engine::Colour32> bytes;
    bytes.reserve(_pixels.size());
    for (const Colour& pixel : _pixels) {
        // PNG stores colours that aren't multiplied by alpha, so this divides it out again.
        bytes.push_back(pixel.a > 0 ? ToColour32((pixel * (1 / pixel.a)).WithAlpha(pixel.a))
                                    : engine::Colour32{0, 0, 0, 0});
    }
    png_image image{.version = PNG_IMAGE_VERSION,
                    .width = static_cast<png_uint_32>(_width),
                    .height = static_cast<png_uint_32>(_height),
                    .format = PNG_FORMAT_RGBA,
                    .flags = PNG_IMAGE_FLAG_FAST};
    create_directories(file.parent_path());
    // The negative stride tells libpng that the bottom row comes first.
    if (!png_image_write_to_file(&image, file.c_str(), 0, bytes.data(), -4 * _width, nullptr)) {
        throw std::runtime_error(file.string() + ": " + image.message);
    }
}

}  // namespace assets
