/*
 * Turns a list of sprite descriptions into atlases and single PNG textures. MakeArt joins
 * continued lines, expands their brace groups and hands each result to an ArtMaker, which either
 * begins a section or draws a sprite. The header of a section sets the defaults that its sprites
 * inherit. Sprites of an atlas gather until the next header, or the end of the list, has them
 * packed, while single textures are saved at once. Finished pictures stay available to later
 * sprites, across sections too, so the order of the list matters.
 */
#include "ArtList.h"

#include "AtlasPacker.h"
#include "Layer.h"
#include "Lists.h"

#include <fmt/format.h>

#include <algorithm>
#include <regex>

namespace assets {
namespace {

using Words = std::span<const std::string>;

// Of "a|b|c" or "08..11".
std::vector<std::string> ChoicesOf(const std::string& group) {
    static const std::regex range(R"((\d{1,4})\.\.(\d{1,4}))");
    std::smatch ends;
    if (!std::regex_match(group, ends, range)) return Split(group, '|');
    std::vector<std::string> numbers;
    // The length of the first number sets the padding: "08..11" gives 08, 09, 10 and 11, while
    // "8..11" gives 8, 9, 10 and 11.
    for (int number = std::stoi(ends[1]); number <= std::stoi(ends[2]); ++number) {
        numbers.push_back(fmt::format("{:0{}}", number, ends.length(1)));
    }
    return numbers;
}

// A line for each choice: all groups in braces step on together.
std::vector<std::string> Expand(std::string_view line) {
    const size_t open = line.find('{');
    const size_t close = line.find('}', open);
    if (close == line.npos) return {std::string(line)};
    std::vector<std::string> lines = ChoicesOf(std::string(line.substr(open + 1, close - open - 1)));
    // A tail with a single result is shared by every choice; otherwise the first choice takes the
    // first tail, and so on: "a{x|y}b{1|2}" gives "axb1" and "ayb2", not four lines.
    const std::vector<std::string> rests = Expand(line.substr(close + 1));
    if (rests.size() != 1 && rests.size() != lines.size()) throw std::runtime_error("the groups differ in length");
    for (size_t at = 0; at < lines.size(); ++at) {
        lines[at] = fmt::format("{}{}{}", line.substr(0, open), lines[at], rests[at % rests.size()]);
    }
    return lines;
}

engine::Vector4 SliceOf(const Settings& settings) {
    const std::vector<float> sides = settings.Has("slice") ? settings.Numbers("slice") : std::vector<float>{0};
    // Fewer than four numbers repeat: 12 alone serves all sides, and 12 with 8 gives 12, 8, 12, 8.
    const auto side = [&sides](size_t at) { return sides[at % sides.size()]; };
    return {side(0), side(1), side(2), side(3)};
}

class ArtMaker {
public:
    ArtMaker(std::filesystem::path target, std::filesystem::path folderInStore)
        : _target(std::move(target)), _folderInStore(std::move(folderInStore)) {}

    void Take(const std::string& line) {
        std::vector<std::string> words = Split(line, ' ');
        std::erase(words, "");
        if (words.empty()) return;
        if (const auto equals = std::ranges::find(words, "="); equals != words.end() && equals != words.begin()) {
            return MakeSprite({words.begin(), equals}, {equals + 1, words.end()});
        }
        const bool atlas = words[0] == "atlas" && words.size() > 1;
        if (!atlas && words[0] != "textures") throw std::runtime_error("expected atlas, textures or NAME = LAYERS");
        // Must come before _atlas and _defaults change, because it packs the old section's sprites
        // under the old name and unit.
        EndSection();
        _atlas = atlas ? words[1] : "";
        _defaults = Settings(Words(words).subspan(atlas ? 2 : 1));
        for (const char* known : {"size", "slice", "pivot", "unit"}) _defaults.Has(known);
        _defaults.RefuseOthers();
    }

    void EndSection() {
        if (_atlas.empty()) return;
        PackAtlas(std::exchange(_sprites, {}), _defaults.Number("unit", 100), _target / _atlas,
                  (_folderInStore / _atlas).lexically_normal());
    }

private:
    void MakeSprite(Words head, Words layers) {
        Settings settings(head.subspan(1));
        settings.Inherit(_defaults);
        const Vector2 size = settings.Pair("size", {128, 128});
        AtlasSprite sprite{head[0], Picture(engine::Round(size.x), engine::Round(size.y)), SliceOf(settings),
                           settings.Pair("pivot", {0.5f, 0.5f})};
        settings.RefuseOthers();
        DrawLayers(sprite.picture, layers);

        // Kept under the name as written, with its "_" or "~", since that is what "@name" looks
        // up. A name with "_" is only a part for other sprites: it is never saved, and may be
        // drawn again to replace the earlier picture.
        _earlier.insert_or_assign(sprite.name, sprite.picture);
        if (sprite.name.starts_with('_')) return;
        // Words end at spaces, so the list writes a space within a name as "~".
        std::ranges::replace(sprite.name, '~', ' ');
        if (!_made.emplace(_atlas, sprite.name).second) throw std::runtime_error(sprite.name + " is there twice");
        if (_atlas.empty()) return sprite.picture.SaveAsPng(_target / (sprite.name + ".png"));
        _sprites.push_back(std::move(sprite));
    }

    void DrawLayers(Picture& picture, Words layers) const {
        const auto plus = std::ranges::find(layers, "+");
        // Through the recursion this also catches a doubled "+" and one at the end, which leave
        // nothing for the next layer.
        if (plus == layers.begin()) throw std::runtime_error("a layer is empty");
        DrawLayer(picture, layers[0], Settings({layers.begin() + 1, plus}), _earlier);
        if (plus != layers.end()) DrawLayers(picture, {plus + 1, layers.end()});
    }

    std::filesystem::path _target;
    std::filesystem::path _folderInStore;
    NamedPictures _earlier;
    std::set<std::pair<std::string, std::string>> _made;  // by atlas and name

    // Of the section.
    std::string _atlas;  // empty among single textures
    Settings _defaults;
    std::vector<AtlasSprite> _sprites;
};

}  // namespace

void MakeArt(const std::filesystem::path& list, const std::filesystem::path& target,
             const std::filesystem::path& folderInStore) {
    ArtMaker maker(target, folderInStore);
    std::string begun;  // a line that ends with a backslash goes on in the next
    ForEachLine(list, [&](std::string_view line) {
        if (IsBlankOrComment(line)) return;
        begun += line;
        if (begun.ends_with('\\')) return begun.pop_back();
        for (const std::string& expanded : Expand(std::exchange(begun, {}))) maker.Take(expanded);
    });
    if (!begun.empty()) throw std::runtime_error(list.string() + " ends within a line");
    // No header follows the last section, so its atlas would otherwise never be written.
    maker.EndSection();
}

}  // namespace assets
