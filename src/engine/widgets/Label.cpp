#include "engine/widgets/Label.h"

#include "engine/scene/SceneObject.h"
#include "engine/text/Text.h"

namespace engine {
namespace {

constexpr int largestFont = 256;

// An even size puts a centred widget's edges on whole units.
int EvenAbove(float size) {
    return std::max(Widget::leastSide, 2 * std::min(Ceiling(size / 2 - 0.001f), 500'000'000));
}

// In ems, close to what most fonts have, so that a text set to this width looks natural.
float TypicalAdvance(char latin) {
    constexpr std::pair<std::string_view, float> kinds[] = {
        {" '!,.:;|ijlJ", 0.26f}, {"()[]{}-/\\\"Ifrt", 0.35f}, {"%&@mwDGHMNOQUW", 0.75f}};
    for (const auto& [members, advance] : kinds) {
        if (members.find(latin) != std::string_view::npos) return advance;
    }
    return 0.55f;
}

}  // namespace

void Label::SetText(std::string_view newText) {
    if (text == newText) {
        Layout();
        return;
    }
    text = newText;
    ProcessNow();
}

void Label::ProcessNow() {
    _layout.LayOut(TextToPrint(), Style());
    MarkChanged();

    const Overflow giving = ActualOverflow();
    const Vector2Int size = SizeFor(_layout.size);
    if (giving == Overflow::ResizeFreely) width = size.x;
    if (giving == Overflow::ResizeFreely || giving == Overflow::ResizeHeight) height = size.y;
    LayoutChanged();  // before anybody hears of the size and asks about the text
    SetSize(width, height);
}

// An empty label keeps the height of a line.
Vector2Int Label::SizeFor(Vector2 printed) const {
    const int wide = EvenAbove(printed.x);
    return {overflowWidth > 0 ? std::min(wide, overflowWidth) : wide, EvenAbove(std::max(printed.y, _layout.fontSize))};
}

Overflow Label::ActualOverflow() const {
    Overflow giving = overflow;
    if (giving == Overflow::ResizeFreely && IsStretched(0)) giving = Overflow::ResizeHeight;
    if (giving >= Overflow::ResizeFreely && IsStretched(1)) giving = Overflow::ShrinkContent;
    return giving;
}

TextStyle Label::Style() const {
    const Overflow giving = ActualOverflow();
    Vector2 room = Widget::LocalRect().Size();
    if (giving == Overflow::ResizeFreely) room.x = overflowWidth > 0 ? float(overflowWidth) : Infinity;
    if (giving >= Overflow::ResizeFreely) room.y = Infinity;
    return {.fontSize = float(Clamp(fontSize, 0, largestFont)),
            .room = room,
            .spacing = spacing,
            .maxLines = maxLines,
            .wraps = Wraps(),
            .shrinks = giving == Overflow::ShrinkContent && Wraps() && !ellipsis,
            .ellipsis = ellipsis,
            .markup = markup,
            .symbols = symbolStyle == SymbolStyle::None ? nullptr : symbols.Get(),
            .bitmapFont = bitmapFont};
}

bool Label::LayoutChanged() {
    return _layoutSettings.Changed(width, height, fontSize, spacing, markup, ActualOverflow(), overflowWidth, maxLines,
                                   ellipsis, symbolStyle, IdOf(PictureAtlas()));
}

const TextLayout& Label::Layout() const {
    auto& self = const_cast<Label&>(*this);  // what changes is only what follows from the settings
    if (self.LayoutChanged()) self.ProcessNow();
    return _layout;
}

bool Label::LookChanged() {
    if (LayoutChanged()) ProcessNow();
    return _textLook.Changed(fontStyle, alignment, effect, effectColour, effectDistance, gradient, gradientTop,
                             gradientBottom, symbolLayer && !symbolLayer->ActiveSelf(), fixedCells, endsInCaret);
}

std::string Label::ProcessedText() const {
    // Laid out anew: a subclass may have changed its text since.
    TextLayout layout;
    layout.LayOut(TextToPrint(), Style());
    return layout.BrokenText(TextToPrint());
}

Rect Label::LocalRect() const {
    Layout();
    return Widget::LocalRect();
}

void Label::UseNaturalSize() {
    TextStyle style = Style();
    style.room = {overflow == Overflow::ResizeHeight ? style.room.x : Infinity, Infinity};
    TextLayout natural;
    natural.LayOut(TextToPrint(), style);
    SetSize(overflow == Overflow::ResizeHeight ? width : EvenAbove(natural.size.x), EvenAbove(natural.size.y));
    ProcessNow();
}

void Label::MakePixelPerfect() {
    Widget::MakePixelPerfect();
    const Vector2Int before{width, height};
    UseNaturalSize();
    SetSize(std::max(width, before.x), std::max(height, before.y));
    ProcessNow();
}

const Atlas* Label::PictureAtlas() const {
    return bitmapFont ? bitmapFont.Get() : symbols ? symbols->atlas.Get() : nullptr;
}

Texture* Label::MainTexture() const {
    const Atlas* atlas = PictureAtlas();
    return atlas ? atlas->MainTexture() : nullptr;
}

float Label::AlignmentShare() const {
    if (alignment == Alignment::Automatic) return PivotFraction(pivot).x;
    return alignment == Alignment::Center ? 0.5f : alignment == Alignment::Right ? 1 : 0;
}

// An empty text has a first line too.
Rect Label::LineRect(size_t line) const {
    const Rect whole = Widget::LocalRect();
    const float lineWidth = line < _layout.lines.size() ? _layout.lines[line].width : 0;
    const float textHeight = std::max(_layout.size.y, _layout.fontSize);
    const float top = whole.YMax() - (whole.height - textHeight) * (1 - PivotFraction(pivot).y);
    return {whole.x + (whole.width - lineWidth) * AlignmentShare(),
            top - float(line) * (_layout.fontSize + spacing.y) - _layout.fontSize, lineWidth, _layout.fontSize};
}

size_t Label::LineAt(float y) const {
    const int line = Floor((LineRect(0).YMax() + spacing.y / 2 - y) / (_layout.fontSize + spacing.y));
    return Clamp(line, 0, static_cast<int>(_layout.lines.size()) - 1);
}

int Label::CharacterAt(Vector3 world, bool exact) const {
    const TextLayout& layout = Layout();
    if (layout.lines.empty()) return exact ? -1 : 0;

    const Vector2 point = transform->ToLocal(world).XY();
    const size_t row = LineAt(point.y);
    const Rect place = LineRect(row);
    if (exact && !place.Contains(point)) return -1;

    const TextLine& line = layout.lines[row];
    for (const Glyph& glyph : layout.GlyphsOf(line)) {
        if (point.x - place.x < glyph.x + layout.WidthOf(glyph) / (exact ? 1 : 2)) return glyph.index;
    }
    const size_t behind = line.first + line.count;
    if (behind < layout.glyphs.size()) return layout.glyphs[behind].index;
    return static_cast<int>(Utf16Length(TextToPrint()));
}

std::string Label::LinkAt(Vector3 world) const {
    if (Layout().lines.empty()) return "";
    const Vector2 point = transform->ToLocal(world).XY();
    const std::vector<LinePart> parts = PartsOf(LineAt(point.y));
    const auto found = std::ranges::find_if(parts, [&](const LinePart& part) { return part.place.Contains(point); });
    return found == parts.end() || found->link < 0 ? "" : _layout.links[found->link];
}

std::vector<Rect> Label::RangeRects(int from, int to) const {
    const TextLayout& layout = Layout();
    if (from > to) std::swap(from, to);
    if (layout.lines.empty()) return {LineRect(0)};

    const auto lineOf = [&](int index) {
        const auto behind =
            std::ranges::find_if(layout.lines.begin() + 1, layout.lines.end(), [&](const TextLine& line) {
                return line.first < layout.glyphs.size() ? layout.glyphs[line.first].index > index
                                                         : layout.glyphs.back().index >= index;
            });
        return static_cast<size_t>(behind - layout.lines.begin() - 1);
    };
    std::vector<Rect> rects;
    for (size_t row = lineOf(from); row <= lineOf(to); ++row) {
        const Rect place = LineRect(row);
        const std::span<const Glyph> glyphs = layout.GlyphsOf(layout.lines[row]);
        const auto xOf = [&](int index) {
            const auto glyph = std::ranges::lower_bound(glyphs, index, {}, &Glyph::index);
            return place.x + (glyph == glyphs.end() ? place.width : glyph->x);
        };
        rects.push_back(Rect::FromMinMax({xOf(from), place.y}, {xOf(to), place.YMax()}));
    }
    return rects;
}

Colour Label::ColourOf(const Glyph& glyph) const {
    const Colour own = DrawnColour();
    if (glyph.code == Glyph::symbol && symbolLayer && !symbolLayer->ActiveSelf()) return Colour::Clear();
    if (glyph.code == Glyph::symbol && symbolStyle != SymbolStyle::Coloured) return Colour::White().WithAlpha(own.a);
    if (!glyph.colour || *glyph.colour == Colour32{255, 255, 255, 255}) return own;
    const Colour marked = ToColour(*glyph.colour);
    return marked.WithAlpha(marked.a * own.a);
}

void Label::Fill(Geometry& geometry) {
    if (_layout.fontSize < 1) return;
    for (size_t line = 0; line < std::max<size_t>(_layout.lines.size(), endsInCaret); ++line) FillLine(geometry, line);
    if (!endsInCaret) return;

    // As a part of the last run it stands right behind the text, whatever the real font's advances are.
    geometry.glyphs.push_back({'|', FixedAdvance('|', _layout.fontSize), ToColour32(DrawnColour())});
    ++geometry.runs.back().count;
}

void Label::FillLine(Geometry& geometry, size_t line) const {
    const auto all = line < _layout.lines.size() ? _layout.GlyphsOf(_layout.lines[line]) : std::span<const Glyph>();
    if (std::ranges::all_of(all, [](const Glyph& glyph) { return glyph.link < 0; })) {
        TextRun& run = AddRun(geometry, all, RoomOf(line));
        run.alignment = AlignmentShare();
        run.spreads = alignment == Alignment::Justified && line + 1 < _layout.lines.size() &&
                      _layout.glyphs[_layout.lines[line + 1].first - 1].code != '\n';
        return;
    }
    for (const LinePart& part : PartsOf(line)) AddRun(geometry, part.glyphs, part.place).spreads = true;
}

// All the width, so that a font that is wider than layout thinks needn't be squeezed.
Rect Label::RoomOf(size_t line) const {
    const Rect place = LineRect(line), whole = Widget::LocalRect();
    return fixedCells || place.width > whole.width ? place : Rect{whole.x, place.y, whole.width, place.height};
}

std::vector<Label::LinePart> Label::PartsOf(size_t line) const {
    const Rect room = RoomOf(line);
    std::vector<LinePart> parts;
    float width = 0;
    for (std::span<const Glyph> rest = _layout.GlyphsOf(_layout.lines[line]); !rest.empty();) {
        const int link = rest.front().link;
        const auto end = std::ranges::find_if(rest, [&](const Glyph& glyph) { return glyph.link != link; });
        parts.push_back({{rest.begin(), end}, link, {width, room.y, 0, room.height}});
        for (const Glyph& glyph : parts.back().glyphs) {
            const bool typical = !fixedCells && !glyph.picture && glyph.code >= ' ' && glyph.code < 0x7F;
            width +=
                spacing.x + (typical ? TypicalAdvance(char(glyph.code)) * _layout.fontSize : _layout.WidthOf(glyph));
        }
        parts.back().place.width = width - parts.back().place.x;
        rest = {end, rest.end()};
    }

    const float squeeze = width > room.width ? room.width / width : 1;
    const float start = room.x + (room.width - width * squeeze) * AlignmentShare();
    for (LinePart& part : parts) {
        part.place.x = start + part.place.x * squeeze;
        part.place.width *= squeeze;
    }
    return parts;
}

TextRun& Label::AddRun(Geometry& geometry, std::span<const Glyph> glyphs, Rect room) const {
    TextRun run{.first = static_cast<uint32_t>(geometry.glyphs.size()),
                .origin = ToVector3(room.Min()),
                .width = room.width,
                .size = room.height,
                .spacing = spacing.x,
                .fixedCells = fixedCells,
                .bold = fontStyle == FontStyle::Bold || fontStyle == FontStyle::BoldAndItalic,
                .italic = fontStyle >= FontStyle::Italic,
                .rim = effect == TextEffect::None     ? TextRim::None
                       : effect == TextEffect::Shadow ? TextRim::Shadow
                                                      : TextRim::Outline,
                .rimColour = ToColour32(effectColour),
                .rimDistance = effectDistance};
    if (gradient) {
        run.top = ToColour32(gradientTop);
        run.bottom = ToColour32(gradientBottom);
    }

    for (const Glyph& glyph : glyphs) {
        if (glyph.shape == 0) continue;
        geometry.glyphs.push_back({glyph.code, _layout.WidthOf(glyph) + spacing.x, ToColour32(ColourOf(glyph)),
                                   glyph.underlined, glyph.bold, glyph.italic, glyph.picture.value_or(Rect())});
        ++run.count;
    }
    return geometry.runs.emplace_back(run);
}

}  // namespace engine
