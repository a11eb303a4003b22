#pragma once

#include "engine/assets/Material.h"
#include "engine/core/math/Matrix4.h"
#include "engine/core/math/Rect.h"

#include <optional>

namespace engine {

class Sprite;

enum class Shade : uint8_t { None, Grey, Highlight };

struct Vertex {
    Vector3 position;
    Vector2 uv;       // from the texture's bottom left
    Colour32 colour;  // not premultiplied
    Shade shade = Shade::None;
};

// Layout knows no fonts: a character is half the font size wide, from U+2E80 on the whole.
constexpr float FixedAdvance(char32_t code, float fontSize) {
    return code < 0x2E80 ? fontSize / 2 : fontSize;
}

struct RunGlyph {
    char32_t code = ' ';
    float advance = 0;  // the width of its cell, with the spacing; read only for a picture and fixed cells
    Colour32 colour;
    bool underlined = false, bold = false, italic = false;
    Rect picture;  // with a width: this part of the batch's texture stands here instead, as high as the line
};

enum class TextRim : uint8_t { None, Shadow, Outline };

// One line of text, or a part of one. The display sets it with the font's real advances, squeezed where they are wider
// than the room.
struct TextRun {
    uint32_t first = 0, count = 0;  // among the glyphs of the batch

    // The room: its bottom left corner, and one unit of the text along and across the line, in the batch's space.
    Vector3 origin;
    Vector3 right{1, 0, 0};
    Vector3 up{0, 1, 0};
    float width = 0;  // all that the line may take, not only what layout has measured
    float size = 16;  // of the font, and the room's height

    float alignment = 0;      // where in the room: 0 left, 0.5 middle, 1 right
    float spacing = 0;        // between two glyphs
    bool fixedCells = false;  // each glyph in the cell that layout gave it, from the origin on: for a caret
    bool spreads = false;     // where they are narrower than the room, the gaps grow until it is filled
    bool bold = false;
    bool italic = false;
    Colour32 top{255, 255, 255, 255};  // the glyphs' colours are multiplied by this gradient
    Colour32 bottom{255, 255, 255, 255};

    TextRim rim = TextRim::None;
    Colour32 rimColour;         // its alpha is multiplied by each glyph's
    Vector2 rimDistance{1, 1};  // a shadow falls to the right and down
};

// Quads, and text over them.
struct Geometry {
    void Clear() {  // keeps the memory
        vertices.clear();
        glyphs.clear();
        runs.clear();
    }

    // The corners of the area and of the texture's part, flat at z 0.
    void AddQuad(Rect area, Rect uv, Colour32 colour) {
        vertices.push_back({{area.x, area.y, 0}, uv.Min(), colour});
        vertices.push_back({{area.x, area.YMax(), 0}, {uv.x, uv.YMax()}, colour});
        vertices.push_back({{area.XMax(), area.YMax(), 0}, uv.Max(), colour});
        vertices.push_back({{area.XMax(), area.y, 0}, {uv.XMax(), uv.y}, colour});
    }

    // A run like this one for each line of a text without markup, from its origin downward.
    void AddLines(std::string_view text, Colour32 colour, TextRun run);

    std::vector<Vertex> vertices;  // four a quad: bottom left, top left, top right, bottom right
    std::vector<RunGlyph> glyphs;
    std::vector<TextRun> runs;
};

// Geometry that its owner keeps from frame to frame, rewrites only when something has changed, and hands to
// Draw::Submit in each frame in which it shows.
class Batch : public Object, public Geometry {
public:
    // Around its pivot; its texture becomes the batch's.
    void AddSprite(const Sprite& sprite, Colour colour, Vector2 scale = Vector2::One());

    Weak<Material> material;  // may be none
    Weak<Texture> texture;    // else the material's, else plain white

    Matrix4 toWorld;
    std::optional<Rect> clip;  // in its own space

    int layer = 0;
    std::string sortingLayer = "Default";
    int sortingOrder = 0;  // a panel gives the render queue here too
    int renderQueue = 3000;
};

}  // namespace engine
