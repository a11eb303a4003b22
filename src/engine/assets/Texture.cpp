/*
 * Keeps pictures as four-channel pixels beside a size that is checked before it is stored. A sound
 * PNG gives its size at once but stays a file until Decoded is first called, so code here that
 * needs the old pixels goes through Decoded. Replace is the one way to a new picture: it drops a
 * waiting file and raises the revision.
 */
#include "engine/assets/Texture.h"

#include "engine/assets/Assets.h"
#include "engine/core/Log.h"

#include <fmt/format.h>

namespace engine {
namespace {

Texture2D* BuiltIn(Weak<Texture2D>& slot, std::string_view name, Colour colour) {
    constexpr int side = 4;
    // The slot is weak: once its texture is gone, the next call makes another.
    if (slot) return slot;
    slot = Assets::Make<Texture2D>(side, side);
    slot->name = name;
    slot->SetPixels(Pixels(side * side, ToColour32(colour)));
    return slot;
}

int Wrapped(int place, int size, WrapMode wrap) {
    // % keeps the sign, hence the second round: for size 4, place -1 gives -1, then 3, and 3
    // stays; place 5 gives 1, then 5, then 1. The size must not be 0.
    return wrap == WrapMode::Clamp ? Clamp(place, 0, size - 1) : (place % size + size) % size;
}

}  // namespace

Texture::Texture(int width, int height, TextureFormat kind) : format(kind) {
    SetSize(width, height);
}

void Texture::SetSize(int width, int height) {
    if (std::min(width, height) < 0 || std::max(width, height) > Image::sideLimit) {
        throw std::invalid_argument(fmt::format("no texture can be {} by {} pixels", width, height));
    }
    _width = width;
    _height = height;
}

// The base refuses a bad size first, before a negative side could turn into a huge size_t here.
Texture2D::Texture2D(int width, int height, TextureFormat kind)
    : Texture(width, height, kind), _pixels(size_t(width) * height, Colour32{0, 0, 0, 0}) {}

Ref<Texture2D> Texture2D::FromFile(Bytes file) {
    const auto texture = MakeRef<Texture2D>(0, 0, TextureFormat::RGBA32);
    if (const std::optional<Vector2Int> size = Image::SizeOfSoundPng(file)) {
        texture->SetSize(size->x, size->y);
        texture->_undecoded = std::move(file);
    } else {
        Image image = Image::Decode(file);
        texture->Replace(image.width, image.height, std::move(image.pixels));
    }
    return texture;
}

Pixels& Texture2D::Decoded() const {
    if (_undecoded.empty()) return _pixels;
    try {
        // Emptied before decoding, so that a broken file is tried and reported only once.
        _pixels = Image::Decode(std::exchange(_undecoded, {})).pixels;
    } catch (const ImageError& error) {
        Log::Error(fmt::format("the texture \"{}\" stays empty: {}", name, error.what()));
    }
    // After a failure this fills in transparent pixels, so that positions computed from the size
    // lie within the vector.
    _pixels.resize(size_t(Width()) * Height(), Colour32{0, 0, 0, 0});
    return _pixels;
}

const Pixels& Texture2D::GetPixels() const {
    return Decoded();
}

Texture2D* Texture2D::Black() {
    static Weak<Texture2D> black;
    return BuiltIn(black, "Black", Colour::Black());
}

Texture2D* Texture2D::White() {
    static Weak<Texture2D> white;
    return BuiltIn(white, "White", Colour::White());
}

Colour Texture2D::Pixel(int x, int y) const {
    // Fills _pixels before the read below, and leaves when a side is 0, by which Wrapped would
    // divide.
    if (Decoded().empty()) return Colour::Clear();
    return ToColour(_pixels[Wrapped(y, Height(), wrap) * Width() + Wrapped(x, Width(), wrap)]);
}

void Texture2D::SetPixel(int x, int y, Colour colour) {
    // Doesn't raise the revision; that takes a call of Apply.
    if (x >= 0 && x < Width() && y >= 0 && y < Height()) Decoded()[y * Width() + x] = ToColour32(colour);
}

Colour Texture2D::Sample(float u, float v) const {
    const Vector2 place{u * Width() - 0.5f, v * Height() - 0.5f};  // in pixels, from the first one's middle
    // The limit leaves room for x + 1. With 4 pixels, u = 0.5 gives 1.5, so pixels 1 and 2 mix by
    // halves; u = 0 gives -0.5, so x is -1, which `wrap` turns into 3 or 0.
    const int x = std::min(Floor(place.x), INT32_MAX - 1);
    const int y = std::min(Floor(place.y), INT32_MAX - 1);
    const auto row = [&](int at) { return Lerp(Pixel(x, at), Pixel(x + 1, at), place.x - x); };
    return Lerp(row(y), row(y + 1), place.y - y);
}

void Texture2D::SetPixels(Pixels pixels) {
    Replace(Width(), Height(), std::move(pixels));
}

void Texture2D::Replace(int width, int height, Pixels pixels) {
    // This and SetSize both refuse before anything changes. Four pixels for -2 by -2 pass here,
    // but not there.
    if (std::ssize(pixels) != int64_t(width) * height) {
        throw std::invalid_argument(fmt::format("{} pixels don't fill {} by {}", pixels.size(), width, height));
    }
    SetSize(width, height);
    _pixels = std::move(pixels);
    // Else the next read would decode the old file over the new pixels.
    _undecoded = {};
    ++_replaced;
}

bool DecodeImage(Texture2D& texture, ByteSpan file) {
    try {
        Image image = Image::Decode(file);
        texture.Replace(image.width, image.height, std::move(image.pixels));
        return true;
    } catch (const ImageError&) {
        return false;
    }
}

RenderTexture::RenderTexture(int width, int height, int depth, TextureFormat kind)
    : Texture(width, height, kind), depthBits(depth) {}

RenderTexture* RenderTexture::Take(int width, int height, int depthBits, TextureFormat kind) {
    // Each call makes a new one; none is kept for reuse.
    return Assets::Make<RenderTexture>(width, height, depthBits, kind);
}

void RenderTexture::Give(RenderTexture* texture) {
    Assets::Unload(texture);
}

}  // namespace engine
