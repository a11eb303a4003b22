#pragma once

#include "engine/core/math/Rect.h"

#include <compare>
#include <filesystem>
#include <map>
#include <memory>
#include <vector>

struct FT_LibraryRec_;
struct FT_FaceRec_;

namespace engine {

// One glyph as it is put on pixels. Lengths are in quarters of a pixel.
struct GlyphLook {
    char32_t code = 0;
    int emWidth = 0, emHeight = 0;
    int shift = 0;  // to the right
    int rim = 0;    // by which it is grown all round
    bool bold = false, italic = false;

    friend auto operator<=>(const GlyphLook&, const GlyphLook&) = default;
};

struct GlyphPicture {
    Rect pixels;  // from the pen, on the base line
    Rect uv;
};

// A font file, and a sheet with the glyphs that were asked for, each drawn for exactly its size.
class Typeface {
public:
    static constexpr int sheetSide = 1024;

    explicit Typeface(const std::filesystem::path& file);  // throws DisplayError

    // In ems, with the kerning toward the next character.
    float Advance(char32_t code, char32_t next = 0);

    // Null when the sheet is full: draw what uses it, clear it, and ask again.
    const GlyphPicture* Find(const GlyphLook& look);
    void ClearSheet();

    Rect SolidUv() const { return {1.5f / sheetSide, 1.5f / sheetSide, 0, 0}; }  // a spot that is wholly covered
    const std::vector<uint8_t>& Sheet() const { return _sheet; }                 // row by row from the bottom
    bool sheetChanged = true;

private:
    struct Metrics {
        unsigned index;
        float advance;
    };

    const Metrics& MetricsOf(char32_t code);
    std::optional<Vector2Int> TakeRoom(int width, int height);

    std::unique_ptr<FT_LibraryRec_, int (*)(FT_LibraryRec_*)> _library;  // it takes the face along
    FT_FaceRec_* _face = nullptr;
    std::map<char32_t, Metrics> _metrics;

    std::map<GlyphLook, GlyphPicture> _pictures;
    std::vector<uint8_t> _sheet;
    RectInt _row;  // what is taken of the row that is being filled
};

}  // namespace engine
