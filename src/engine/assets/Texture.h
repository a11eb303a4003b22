#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/Image.h"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(TextureFormat, ARGB32, RGBA32, RGB24, Alpha8)
BOOST_DEFINE_ENUM_CLASS(FilterMode, Point, Bilinear, Trilinear)
BOOST_DEFINE_ENUM_CLASS(WrapMode, Repeat, Clamp)

// What a material can show. A side below 0 or above Image::sideLimit is refused with std::invalid_argument.
class Texture : public Asset {
public:
    int Width() const { return _width; }
    int Height() const { return _height; }

    // Recorded: pixels always have four channels of a byte.
    TextureFormat format;
    FilterMode filter = FilterMode::Bilinear;
    int anisotropy = 1;
    bool mipMaps = false;

    WrapMode wrap = WrapMode::Repeat;

protected:
    Texture(int width, int height, TextureFormat kind);
    void SetSize(int width, int height);

private:
    int _width = 0;
    int _height = 0;

    BOOST_DESCRIBE_CLASS(Texture, (Asset), (Width, Height, format, filter, anisotropy, mipMaps, wrap), (), ())
};

// A picture in memory; x and y count from the bottom left. A new one is transparent.
class Texture2D : public Texture {
public:
    Texture2D(int width, int height, TextureFormat kind = TextureFormat::ARGB32);

    // Of a PNG or JPEG file; throws ImageError. A PNG is decoded when its pixels are first needed, which for an atlas
    // is only where it is shown.
    static Ref<Texture2D> FromFile(Bytes file);

    // Built in, opaque, and shared by all.
    static Texture2D* Black();
    static Texture2D* White();

    // Outside the picture, reading follows `wrap` and writing does nothing.
    Colour Pixel(int x, int y) const;
    void SetPixel(int x, int y, Colour colour);
    Colour Sample(float u, float v) const;  // bilinear; 0 and 1 are the picture's edges

    // These throw std::invalid_argument when the number of pixels doesn't fit the size.
    const Pixels& GetPixels() const;
    void SetPixels(Pixels pixels);
    void Replace(int width, int height, Pixels pixels);

    // Hands the changes to the graphics processor. Recorded.
    void Apply() { ++_applied; }
    int Revision() const { return _applied + _replaced; }  // tells a display that its copy is out of date

private:
    Pixels& Decoded() const;

    mutable Bytes _undecoded;
    mutable Pixels _pixels;
    int _applied = 0;
    int _replaced = 0;

    BOOST_DESCRIBE_CLASS(Texture2D, (Texture), (Black, White, Pixel, SetPixel, Sample, Apply), (), ())
};

// The texture takes the picture's size. False, with the texture as it was, when the bytes are no whole PNG or JPEG.
bool DecodeImage(Texture2D& texture, ByteSpan file);

// What a camera or video draws into. Only a display has its pixels.
class RenderTexture : public Texture {
public:
    RenderTexture(int width, int height, int depth = 0, TextureFormat kind = TextureFormat::ARGB32);

    // A temporary one. Once it is given back, every Weak to it reads null.
    static RenderTexture* Take(int width, int height, int depthBits = 0, TextureFormat kind = TextureFormat::ARGB32);
    static void Give(RenderTexture* texture);

    int depthBits;
    bool generatesMipMaps = true;
    bool created = false;  // on the graphics processor

private:
    BOOST_DESCRIBE_CLASS(RenderTexture, (Texture), (Take, Give, depthBits, generatesMipMaps, created), (), ())
};

}  // namespace engine
