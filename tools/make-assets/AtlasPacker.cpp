/*
 * Packs sprites into one sheet and writes it beside a JSON description of where each sprite lies.
 * Shelve lays the padded sprites out in rows; PackAtlas tries it at growing widths, then
 * CopyPadded and EntryOf both work from the places it chose. Places count from the top left, but
 * the rows of a Picture count from the bottom, so copying has to convert between them.
 */
#include "AtlasPacker.h"

#include "Lists.h"

#include <fmt/format.h>

namespace assets {
namespace {

using engine::Vector2Int;

// Each sprite's edge is repeated this far, and begins at a multiple of it: neither filtering nor two mipmap levels
// then reach a neighbour.
constexpr int padding = 4;

// Adds the padding on both sides and rounds up to a multiple of it: 30 pixels take 40, and so do
// 32, but 33 take 44.
int Padded(int pixels) {
    return (pixels + 3 * padding - 1) / padding * padding;
}

struct Shelves {
    Vector2Int size;
    std::vector<Vector2Int> places;  // of the padded sprites, from the top left
};

// Relies on the order of its input: the first sprite of a shelf is its tallest, so the next shelf
// can begin right below. At a width of 256, three sprites of 104 padded pixels get two on the
// first shelf and one on the second. A sprite wider than the width still gets a shelf to itself.
Shelves Shelve(const std::vector<AtlasSprite>& tallestFirst, int width) {
    Shelves shelves;
    Vector2Int next;
    for (const AtlasSprite& sprite : tallestFirst) {
        if (next.x + Padded(sprite.picture.Width()) > width) next = {0, shelves.size.y};
        shelves.places.push_back(next);
        next.x += Padded(sprite.picture.Width());
        shelves.size = {std::max(shelves.size.x, next.x),
                        std::max(shelves.size.y, next.y + Padded(sprite.picture.Height()))};
    }
    return shelves;
}

void CopyPadded(const Picture& picture, Picture& sheet, Vector2Int place) {
    // The sheet's row for the picture's lowest row. With a sheet 40 high and a picture of 30 at
    // place 0 it is 6, which leaves rows 36 to 39 for the padding above.
    const int bottom = sheet.Height() - place.y - padding - picture.Height();
    for (int y = -padding; y < picture.Height() + padding; ++y) {
        for (int x = -padding; x < picture.Width() + padding; ++x) {
            sheet.At(place.x + padding + x, bottom + y) =
                picture.Get(std::clamp(x, 0, picture.Width() - 1), std::clamp(y, 0, picture.Height() - 1));
        }
    }
}

std::string EntryOf(const AtlasSprite& sprite, Vector2Int place) {
    const auto& [name, picture, slice, pivot] = sprite;
    std::string entry = fmt::format(R"(    {{ "name": "{}", "x": {}, "y": {}, "width": {}, "height": {})", name,
                                    place.x + padding, place.y + padding, picture.Width(), picture.Height());
    if (slice != engine::Vector4())
        entry += fmt::format(R"(, "border": [{}, {}, {}, {}])", slice.x, slice.y, slice.z, slice.w);
    if (pivot != Vector2{0.5f, 0.5f}) entry += fmt::format(R"(, "pivot": [{}, {}])", pivot.x, pivot.y);
    return entry + " }";
}

}  // namespace

void PackAtlas(std::vector<AtlasSprite> sprites, float pixelsPerUnit, const std::string& file,
               const std::string& pathInStore) {
    if (sprites.empty()) throw std::runtime_error("the atlas " + pathInStore + " is empty");
    // Stable, so that sprites of equal height keep the order of the list.
    std::ranges::stable_sort(sprites, std::greater(),
                             [](const AtlasSprite& sprite) { return sprite.picture.Height(); });
    int width = 256;
    while (width < 4096 && Shelve(sprites, width).size.y > width) width *= 2;
    const Shelves shelves = Shelve(sprites, width);
    if (shelves.size.y > 4096) throw std::runtime_error("the atlas " + pathInStore + " is too full");

    Picture sheet(shelves.size.x, shelves.size.y);
    std::vector<std::string> entries;
    for (size_t at = 0; at < sprites.size(); ++at) {
        CopyPadded(sprites[at].picture, sheet, shelves.places[at]);
        entries.push_back(EntryOf(sprites[at], shelves.places[at]));
    }
    sheet.SaveAsPng(file + ".png");
    Write(file + ".spriteatlas",
          fmt::format("{{\n  \"texture\": \"{}\",\n  \"pixelsPerUnit\": {},\n  \"entries\": [\n{}\n  ]\n}}\n",
                      pathInStore, pixelsPerUnit, fmt::join(entries, ",\n")));
}

}  // namespace assets
