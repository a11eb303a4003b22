/*
 * Renders glyphs with FreeType and packs their coverage, one byte a pixel, into a square sheet
 * that is filled in rows. Find returns a known picture or renders, places and copies a new one,
 * and gives null when no room is left. The caller must then draw what it has queued before
 * ClearSheet, which forgets the pictures but keeps the metrics. Advances are kept in ems, apart
 * from any size in pixels.
 */
#include "engine/display/Typeface.h"

#include "engine/display/Display.h"

#include <fmt/format.h>
#include <freetype/freetype.h>
#include <freetype/ftadvanc.h>
#include <freetype/ftoutln.h>
#include <freetype/ftstroke.h>

namespace engine {
namespace {

constexpr int perQuarter = 16;  // FreeType counts 64ths of a pixel
// SolidUv points at the middle of this block, so that smoothing between neighbouring pixels meets
// covered ones there.
constexpr int solidSide = 3;
constexpr int sheetGap = 1;

using OwnGlyph = std::unique_ptr<FT_GlyphRec, void (*)(FT_Glyph)>;

void GrowGlyph(FT_Library library, FT_Glyph& glyph, int by) {
    FT_Stroker stroker = nullptr;
    // Without a stroker the glyph stays as it was, merely without its rim.
    if (FT_Stroker_New(library, &stroker)) return;
    FT_Stroker_Set(stroker, by, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph_StrokeBorder(&glyph, stroker, /*inside=*/false, /*destroy=*/true);
    FT_Stroker_Done(stroker);
}

// Light hinting snaps heights to pixels and leaves widths alone, so letters are crisp and keep their spacing.
OwnGlyph RenderGlyph(FT_Face face, unsigned index, const GlyphLook& look) {
    FT_Glyph glyph = nullptr;
    // At 72 dots an inch a point is a pixel, so an emWidth of 50 quarters becomes 800/64, or 12.5
    // pixels.
    if (FT_Set_Char_Size(face, look.emWidth * perQuarter, look.emHeight * perQuarter, 72, 72) ||
        FT_Load_Glyph(face, index, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) {
        return {nullptr, FT_Done_Glyph};
    }
    FT_Outline& outline = face->glyph->outline;
    // In 16.16 fixed point 0x3600 is about 0.21: a point 100 above the base line moves 21 to the
    // right.
    constexpr FT_Matrix slant{0x10000, 0x3600, 0, 0x10000};
    if (look.bold) FT_Outline_EmboldenXY(&outline, look.emWidth * perQuarter / 22, look.emHeight * perQuarter / 60);
    if (look.italic) FT_Outline_Transform(&outline, &slant);
    // The part of a pixel has to be in the outline before it is rendered; a finished bitmap can
    // move by whole pixels only.
    FT_Outline_Translate(&outline, look.shift * perQuarter, 0);
    if (FT_Get_Glyph(face->glyph, &glyph)) return {nullptr, FT_Done_Glyph};

    if (look.rim > 0) GrowGlyph(face->glyph->library, glyph, look.rim * perQuarter);
    const bool failed = FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, /*destroy=*/true);
    // On success the bitmap has replaced the outline, on failure the outline remains. Either way
    // the glyph is owned from here and gets freed.
    OwnGlyph own(glyph, FT_Done_Glyph);
    if (failed) own.reset();
    return own;
}

}  // namespace

Typeface::Typeface(const std::filesystem::path& file) : _library(nullptr, FT_Done_FreeType) {
    FT_Library library = nullptr;
    // Owned before the face is opened, so that the throw below releases it.
    if (FT_Init_FreeType(&library) == 0) _library.reset(library);
    if (!library || FT_New_Face(library, file.c_str(), 0, &_face) || !FT_IS_SCALABLE(_face)) {
        throw DisplayError(fmt::format("the font {} is missing or damaged", file.string()));
    }
    ClearSheet();
}

float Typeface::Advance(char32_t code, char32_t next) {
    // The reference outlives the second MetricsOf below, because a map doesn't move its entries
    // when it grows.
    const Metrics& metrics = MetricsOf(code);
    FT_Vector kerning{};
    if (next) FT_Get_Kerning(_face, metrics.index, MetricsOf(next).index, FT_KERNING_UNSCALED, &kerning);
    // In a font of 1000 units an advance of 600 with a kerning of -50 gives 0.55.
    return metrics.advance + float(kerning.x) / _face->units_per_EM;
}

const GlyphPicture* Typeface::Find(const GlyphLook& look) {
    if (const auto known = _pictures.find(look); known != _pictures.end()) return &known->second;
    const OwnGlyph glyph = RenderGlyph(_face, MetricsOf(look.code).index, look);
    // A glyph that can't be rendered is remembered as an empty picture, so it isn't tried again
    // until the sheet is cleared.
    if (!glyph) return &_pictures[look];

    const auto& drawn = *reinterpret_cast<const FT_BitmapGlyphRec*>(glyph.get());
    const int width = drawn.bitmap.width, height = drawn.bitmap.rows;
    const std::optional<Vector2Int> place = TakeRoom(width, height);
    if (!place) return nullptr;
    for (int y = 0; y < height && width > 0; ++y) {
        // The bitmap runs from the top and the sheet from the bottom, so the last row is read
        // first.
        const uint8_t* row = drawn.bitmap.buffer + (height - 1 - y) * drawn.bitmap.pitch;
        std::copy_n(row, width, &_sheet[(place->y + y) * sheetSide + place->x]);
    }
    sheetChanged = true;

    // With half of the empty gap, so that turned text has smooth edges.
    const Rect pixels{drawn.left - 0.5f, drawn.top - height - 0.5f, width + 1.0f, height + 1.0f};
    // The uvs grow by the same half pixel as the quad, which keeps sheet and screen in step. A
    // glyph 6 by 10 gets 7 by 11 in both.
    const Vector2 corner = place->ToFloat() - Vector2{0.5f, 0.5f};
    return &(_pictures[look] = {pixels, Rect::FromMinMax(corner / sheetSide, (corner + pixels.Size()) / sheetSide)});
}

// Every pointer that Find gave out is invalid after this.
void Typeface::ClearSheet() {
    _pictures.clear();
    _sheet.assign(sheetSide * sheetSide, 0);
    for (int y = 0; y < solidSide; ++y) std::fill_n(&_sheet[y * sheetSide], solidSide, 255);
    _row = {0, 0, solidSide, solidSide};
    sheetChanged = true;
}

const Typeface::Metrics& Typeface::MetricsOf(char32_t code) {
    if (const auto known = _metrics.find(code); known != _metrics.end()) return known->second;
    const unsigned index = FT_Get_Char_Index(_face, code);
    FT_Fixed advance = 0;
    FT_Get_Advance(_face, index, FT_LOAD_NO_SCALE, &advance);
    return _metrics[code] = {index, float(advance) / _face->units_per_EM};
}

std::optional<Vector2Int> Typeface::TakeRoom(int width, int height) {
    // The new row starts above the tallest glyph of the last one.
    if (_row.width + width + 2 * sheetGap > sheetSide) _row = {0, _row.YMax(), 0, 0};
    const Vector2Int place{_row.width + sheetGap, _row.y + sheetGap};
    // A glyph larger than the sheet fails here even when the sheet is empty.
    if (place.x + width >= sheetSide || place.y + height >= sheetSide) return std::nullopt;
    _row.width = place.x + width;
    // After a clear, a glyph 10 by 12 goes to {4, 1} and leaves the row 14 wide and 13 high, so
    // the next one stands at x 15.
    _row.height = std::max(_row.height, height + sheetGap);
    return place;
}

}  // namespace engine
