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

bool ShareARun(const Glyph& a, const Glyph& b) {
    return !b.picture && a.link == b.link && a.bold == b.bold && a.italic == b.italic;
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
    const int index = CharacterAt(world, true);
    const auto glyph = std::ranges::find(_layout.glyphs, index, &Glyph::index);
    return glyph == _layout.glyphs.end() || glyph->link < 0 ? "" : _layout.links[glyph->link];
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
    if (!glyph.colour || *glyph.colour == Colour32{255, 255, 255, 255}) return own;
    const Colour marked = ToColour(*glyph.colour);
    return marked.WithAlpha(marked.a * own.a);
}

void Label::Fill(Geometry& geometry) {
    if (_layout.fontSize < 1) return;
    for (size_t line = 0; line < _layout.lines.size(); ++line) FillLine(geometry, line);
    if (!endsInCaret) return;

    // As a part of the last run it stands right behind the text, whatever the real font's advances are.
    const size_t last = std::max<size_t>(_layout.lines.size(), 1) - 1;
    const bool followsText = !_layout.lines.empty() && _layout.lines[last].count > 0 &&
                             !_layout.GlyphsOf(_layout.lines[last]).back().picture;
    const Rect place = LineRect(last);
    if (!followsText) AddRun(geometry, {}, {place.XMax(), place.y, _layout.fontSize, place.height}, 0);
    geometry.glyphs.push_back({'|', 0, ToColour32(DrawnColour())});
    ++geometry.runs.back().count;
}

void Label::FillLine(Geometry& geometry, size_t line) const {
    const Rect place = LineRect(line), whole = Widget::LocalRect();
    const std::span<const Glyph> all = _layout.GlyphsOf(_layout.lines[line]);
    for (std::span<const Glyph> rest = all; !rest.empty();) {
        const Glyph& first = rest.front();
        const auto end = std::ranges::find_if_not(rest.subspan(1), std::bind_front(ShareARun, first));
        const std::span<const Glyph> run = rest.first(first.picture ? 1 : end - rest.begin());
        rest = rest.subspan(run.size());
        const Rect cells{place.x + first.x, place.y, run.back().x + _layout.WidthOf(run.back()) - first.x,
                         place.height};

        if (first.picture) {
            const bool tinted = bitmapFont || symbolStyle == SymbolStyle::Coloured;
            if (!bitmapFont && symbolLayer && !symbolLayer->ActiveSelf()) continue;
            geometry.AddQuad(cells, *first.picture,
                             ToColour32(tinted ? ColourOf(first) : Colour::White().WithAlpha(DrawnColour().a)));
        } else if (run.size() < all.size() || fixedCells || cells.width > whole.width) {
            AddRun(geometry, run, cells,
                   fixedCells               ? 0
                   : &first == &all.front() ? AlignmentShare()
                   : rest.empty()           ? 0
                                            : 0.5f);
        } else {
            // A whole line has all the width, so that a font that is wider than layout thinks needn't be squeezed.
            AddRun(geometry, run, {whole.x, place.y, whole.width, place.height}, AlignmentShare());
            if (alignment == Alignment::Justified && line + 1 < _layout.lines.size() && run.size() > 1) {
                geometry.runs.back().spacing += (whole.width - place.width) / float(run.size() - 1);
            }
        }
    }
}

void Label::AddRun(Geometry& geometry, std::span<const Glyph> glyphs, Rect room, float share) const {
    const auto style = static_cast<int>(fontStyle);
    TextRun run{.first = static_cast<uint32_t>(geometry.glyphs.size()),
                .origin = ToVector3(room.Min()),
                .width = room.width,
                .size = room.height,
                .alignment = share,
                .spacing = spacing.x,
                .fixedCells = fixedCells,
                .bold = (style & 1) || (!glyphs.empty() && glyphs.front().bold),
                .italic = (style & 2) || (!glyphs.empty() && glyphs.front().italic),
                .rim = effect == TextEffect::None     ? TextRim::None
                       : effect == TextEffect::Shadow ? TextRim::Shadow
                                                      : TextRim::Outline,
                .rimColour = ToColour32(effectColour),
                .rimDistance = effectDistance};
    if (gradient) {
        run.top = ToColour32(gradientTop);
        run.bottom = ToColour32(gradientBottom);
    }

    const Colour32 own = ToColour32(DrawnColour());
    for (const Glyph& glyph : glyphs) {
        if (glyph.code < ' ') continue;
        geometry.glyphs.push_back({glyph.code, _layout.WidthOf(glyph) + spacing.x,
                                   glyph.colour ? ToColour32(ColourOf(glyph)) : own, glyph.underlined});
        ++run.count;
    }
    geometry.runs.push_back(run);
}

}  // namespace engine
