#pragma once

#include "engine/core/math/Colour.h"

#include <filesystem>
#include <vector>

namespace assets {

using engine::Colour;
using engine::Vector2;

// Premultiplied pixels, row by row from the bottom left. A pixel's middle lies at its numbers plus a half.
class Picture {
public:
    Picture(int width, int height);  // transparent

    int Width() const { return _width; }
    int Height() const { return _height; }
    Vector2 Size() const { return {static_cast<float>(_width), static_cast<float>(_height)}; }

    Colour& At(int x, int y) { return _pixels[y * _width + x]; }
    Colour Get(int x, int y) const;  // transparent outside
    Colour Sample(Vector2 point) const;

    // Calls paint(middle, pixel) for each.
    template <class Paint>
    void ForEach(Paint paint) {
        for (int y = 0; y < _height; ++y) {
            for (int x = 0; x < _width; ++x) paint(Vector2{x + 0.5f, y + 0.5f}, At(x, y));
        }
    }

    Picture Resized(Vector2 size) const;
    void SaveAsPng(const std::filesystem::path& file) const;  // not premultiplied there

private:
    int _width;
    int _height;
    std::vector<Colour> _pixels;
};

inline Colour Premultiplied(Colour colour) {
    return colour.WithAlpha(1) * colour.a;
}

inline Colour Over(Colour top, Colour bottom) {
    return top + bottom * (1 - top.a);
}

}  // namespace assets
