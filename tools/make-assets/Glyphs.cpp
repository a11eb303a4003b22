/*
 * Draws characters from two installed fonts into Pictures through FreeType. Both entry points
 * decode their text with CodePoints and fetch glyphs with LoadGlyph. Emoji copies a ready-made
 * colour bitmap and scales it, while Letters renders outlines at a size that fits. Each font is
 * opened once and its face shared by all calls, so the size set on it and its glyph slot carry
 * over from one step to the next.
 */
#include "Glyphs.h"

#include <fmt/format.h>
#include <freetype/freetype.h>
#include <freetype/ftsynth.h>

#include <bit>

namespace assets {
namespace {

// They stay open until the program ends.
FT_Face OpenFont(const char* file) {
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    if (FT_Init_FreeType(&library) || FT_New_Face(library, file, 0, &face)) {
        throw std::runtime_error(fmt::format("the font {} can't be read", file));
    }
    return face;
}

std::u32string CodePoints(std::string_view text) {
    std::u32string codes;
    for (const unsigned char byte : text) {
        // The count of leading ones tells the kind of a UTF-8 byte: 0 for ASCII, 1 for a
        // continuation, more for the start of a sequence. The mask keeps the payload: C3 A9 gives
        // 3, then 3 << 6 | 0x29, which is U+00E9.
        const int leadingOnes = std::countl_one(byte);
        if (leadingOnes != 1 || codes.empty()) codes.push_back(0);
        codes.back() = codes.back() << 6 | (byte & 0x7F >> leadingOnes);
    }
    std::erase(codes, U'\uFE0F');  // only asks for colour
    return codes;
}

FT_GlyphSlot LoadGlyph(FT_Face face, char32_t code, int flags) {
    // Without the index check FreeType would load the font's "missing" glyph instead of failing.
    // The slot returned belongs to the face, and the next load overwrites it.
    if (!FT_Get_Char_Index(face, code) || FT_Load_Char(face, code, flags)) {
        throw std::runtime_error(fmt::format("{} has no U+{:04X}", face->family_name, static_cast<uint32_t>(code)));
    }
    return face->glyph;
}

}  // namespace

Picture Emoji(std::string_view character, float height) {
    static const FT_Face face = OpenFont("/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf");
    const std::u32string codes = CodePoints(character);
    if (codes.size() != 1) throw std::runtime_error(fmt::format("{} is no single character", character));
    FT_Select_Size(face, 0);
    const FT_Bitmap& bitmap = LoadGlyph(face, codes[0], FT_LOAD_COLOR)->bitmap;
    if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) throw std::runtime_error(fmt::format("{} is no picture", character));

    Picture picture(bitmap.width, bitmap.rows);
    for (int y = 0; y < picture.Height(); ++y) {
        // FreeType's rows run from the top and a Picture's from the bottom; its pixels are in the
        // order blue, green, red, alpha.
        const uint8_t* pixel = bitmap.buffer + (picture.Height() - 1 - y) * bitmap.pitch;
        for (int x = 0; x < picture.Width(); ++x, pixel += 4) {
            picture.At(x, y) = engine::ToColour({pixel[2], pixel[1], pixel[0], pixel[3]});
        }
    }
    return picture.Resized(picture.Size() * (height / picture.Height()));
}

Picture Letters(std::string_view text, Vector2 size) {
    static const FT_Face face = OpenFont("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
    const std::u32string codes = CodePoints(text);
    const auto load = [](char32_t code) {
        FT_GlyphSlot_Embolden(LoadGlyph(face, code, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP));
        FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL);
        return face->glyph;
    };
    // Measures with the emboldened glyphs that are drawn later. It also leaves the face at the
    // size it was given.
    const auto widthAt = [&](float fontSize) {
        FT_Set_Pixel_Sizes(face, 0, std::max(1, static_cast<int>(fontSize)));
        float width = 0;
        for (const char32_t code : codes) width += load(code)->advance.x / 64.0f;
        return width;
    };
    // Text 200 wide at a height of 40 gets half that size in a picture 100 wide. The call of
    // widthAt in the next line also sets this size for the drawing below.
    const float fontSize = size.y * std::min(1.0f, size.x / widthAt(size.y));
    Vector2 pen{(size.x - widthAt(fontSize)) / 2, size.y / 2 - 0.37f * fontSize};  // capitals stand in the middle

    Picture picture(engine::Round(size.x), engine::Round(size.y));
    for (const char32_t code : codes) {
        const FT_GlyphSlot glyph = load(code);
        const FT_Bitmap& bitmap = glyph->bitmap;
        picture.ForEach([&](Vector2 middle, Colour& pixel) {
            // A position left of the bitmap or above it wraps to a huge unsigned number, so one
            // comparison for each axis is enough.
            const unsigned column = engine::Round(std::floor(middle.x - pen.x)) - glyph->bitmap_left;
            const unsigned row = glyph->bitmap_top - 1 - engine::Round(std::floor(middle.y - pen.y));
            if (column >= bitmap.width || row >= bitmap.rows) return;
            pixel = Over(Colour::White() * (bitmap.buffer[row * bitmap.pitch + column] / 255.0f), pixel);
        });
        pen.x += glyph->advance.x / 64.0f;
    }
    return picture;
}

}  // namespace assets
