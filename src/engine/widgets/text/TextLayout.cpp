#include "engine/widgets/text/TextLayout.h"

#include "engine/text/Text.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "engine/widgets/text/Markup.h"
#include "engine/widgets/text/SymbolSource.h"

namespace engine {
namespace {

constexpr float slack = 0.001f;  // so that a text fits the width that was measured for it

// The markup that is in force.
struct Pen {
    void Apply(const MarkupTag& tag, std::vector<std::string>& links) {
        switch (tag.kind) {
            case MarkupTag::Kind::Colour: colours.push_back(tag.colour); break;
            case MarkupTag::Kind::ColourEnd: colours.resize(colours.size() - !colours.empty()); break;
            case MarkupTag::Kind::Bold: glyph.bold = tag.opens; break;
            case MarkupTag::Kind::Italic: glyph.italic = tag.opens; break;
            case MarkupTag::Kind::Underline: glyph.underlined = tag.opens; break;
            case MarkupTag::Kind::Link:
                glyph.link = tag.opens ? static_cast<int>(links.size()) : -1;
                if (tag.opens) links.emplace_back(tag.address);
        }
        glyph.colour = colours.empty() ? std::nullopt : std::optional(colours.back());
    }

    Glyph glyph;
    std::vector<Colour32> colours;
};

void ShowPicture(Glyph& glyph, const Atlas* atlas, const AtlasEntry* entry) {
    const std::optional<PicturePart> part = atlas && entry ? AtlasPart(*atlas, *entry) : std::nullopt;
    if (!part || !(part->size.x > 0 && part->size.y > 0)) return;
    glyph.picture = part->uv;
    glyph.shape = part->size.x / part->size.y;
}

bool StandsAlone(const Glyph& glyph) {
    return FixedAdvance(glyph.code, 1) == 1;
}

}  // namespace

void TextLayout::LayOut(std::string_view text, const TextStyle& style) {
    Read(text, style);
    fontSize = style.fontSize;
    Break(style);

    // Better a smaller font than a word in two pieces.
    while (style.shrinks && (!fits || _brokeWord) && fontSize > 1) {
        fontSize = std::max(1.0f, fontSize - 1);
        Break(style);
    }
    if (!fits && style.ellipsis && !lines.empty()) EndInEllipsis(style);

    size = {};
    for (const TextLine& line : lines) size.x = std::max(size.x, line.width);
    if (!lines.empty()) size.y = float(lines.size()) * (fontSize + style.spacing.y) - style.spacing.y;
}

void TextLayout::Read(std::string_view text, const TextStyle& style) {
    glyphs.clear();
    links.clear();
    Pen pen;
    for (size_t byte = 0; byte < text.size();) {
        const std::string_view rest = text.substr(byte);
        const size_t start = byte;
        if (const auto tag = style.markup && rest[0] == '[' ? ReadTag(rest) : std::nullopt) {
            pen.Apply(*tag, links);
            byte += tag->length;
            pen.glyph.index += static_cast<int>(Utf16Length(rest.substr(0, tag->length)));
            continue;
        }

        Glyph& glyph = glyphs.emplace_back(pen.glyph);
        const auto symbol = style.symbols && !style.bitmapFont ? style.symbols->MatchAt(rest) : std::nullopt;
        if (symbol && symbol->length > 0 && symbol->length <= rest.size()) {
            byte += symbol->length;
            pen.glyph.index += static_cast<int>(Utf16Length(rest.substr(0, symbol->length)));
            glyph.code = Glyph::symbol;
            ShowPicture(glyph, style.symbols->atlas, symbol->entry);
        } else {
            glyph.code = NextCodePoint(text, byte);
            glyph.shape = glyph.code < ' ' ? 0 : FixedAdvance(glyph.code, 1);
            pen.glyph.index += glyph.code > 0xFFFF ? 2 : 1;
            if (const Atlas* font = style.bitmapFont)
                ShowPicture(glyph, font, font->Find(rest.substr(0, byte - start)));
        }
        glyph.byte = start;
        glyph.end = byte;
    }
}

void TextLayout::Break(const TextStyle& style) {
    lines.clear();
    _brokeWord = false;
    const float linesInRoom = (style.room.y + style.spacing.y + slack) / std::max(1.0f, fontSize + style.spacing.y);
    size_t mostLines = std::max(1, Truncate(linesInRoom));
    if (style.maxLines > 0) mostLines = std::min<size_t>(mostLines, style.maxLines);

    size_t next = 0;
    while (next < glyphs.size() && (!style.wraps || lines.size() < mostLines)) next = AddLine(next, style);
    fits = next == glyphs.size() && (!style.shrinks || lines.empty() || fontSize <= style.room.y);

    const bool endsInBreak = fits && !glyphs.empty() && glyphs.back().code == '\n';
    if (endsInBreak && lines.size() < mostLines) lines.push_back({next});
}

// Gives the glyph with which the next line begins.
size_t TextLayout::AddLine(size_t first, const TextStyle& style) {
    size_t end = first, lastGap = first;
    float x = 0;
    for (; end < glyphs.size() && glyphs[end].code != '\n'; ++end) {
        const Glyph& glyph = glyphs[end];
        if (end > first && (glyphs[end - 1].code == ' ' || StandsAlone(glyphs[end - 1]) || StandsAlone(glyph)))
            lastGap = end;
        if (style.wraps && end > first && x + WidthOf(glyph) > style.room.x + slack) break;
        x += WidthOf(glyph) + style.spacing.x;
    }

    size_t next = std::min(end + 1, glyphs.size());
    if (end < glyphs.size() && glyphs[end].code != '\n') {
        const bool atBlank = glyphs[end].code == ' ';
        _brokeWord |= !atBlank && lastGap == first;
        if (!atBlank && lastGap > first) end = lastGap;
        for (next = end; next < glyphs.size() && glyphs[next].code == ' ';) ++next;
        while (end > first && glyphs[end - 1].code == ' ') --end;
    }
    Measure(lines.emplace_back(TextLine{first, end - first}), style);
    return next;
}

void TextLayout::Measure(TextLine& line, const TextStyle& style) {
    float x = 0;
    for (Glyph& glyph : std::span(glyphs).subspan(line.first, line.count)) {
        glyph.x = x;
        x += WidthOf(glyph) + style.spacing.x;
    }
    line.width = line.count > 0 ? x - style.spacing.x : 0;
}

void TextLayout::EndInEllipsis(const TextStyle& style) {
    constexpr int dots = 3;
    TextLine& line = lines.back();
    Glyph dot = glyphs[line.first];
    const float room = style.room.x + slack - dots * (FixedAdvance('.', fontSize) + style.spacing.x);

    // What would have gone to the next line may still have a place here.
    for (line.count = 0; line.first + line.count < glyphs.size() && glyphs[line.first + line.count].code != '\n';)
        ++line.count;
    Measure(line, style);
    for (; line.count > 0; --line.count) {
        const Glyph& last = glyphs[line.first + line.count - 1];
        if (last.code != ' ' && last.x + WidthOf(last) <= room) break;
    }

    if (line.count > 0) dot = glyphs[line.first + line.count - 1];
    dot = {.code = '.', .index = dot.index, .shape = FixedAdvance('.', 1), .colour = dot.colour};
    glyphs.resize(line.first + line.count);
    glyphs.insert(glyphs.end(), dots, dot);
    line.count += dots;
    Measure(line, style);
}

std::string TextLayout::BrokenText(std::string_view text) const {
    std::string broken;
    size_t copied = 0, next = 0;
    for (const TextLine& line : lines) {
        if (&line != &lines.front()) broken += '\n';
        for (; next < line.first + line.count; ++next) {
            const Glyph& glyph = glyphs[next];
            if (glyph.end == 0) {
                broken += '.';
                continue;
            }
            // The tags before a glyph stay, also where the glyph is a blank that the break has taken.
            broken += text.substr(copied, (next < line.first ? glyph.byte : glyph.end) - copied);
            copied = glyph.end;
        }
    }
    if (fits) broken += text.substr(glyphs.empty() ? 0 : glyphs.back().end);
    return broken;
}

int CharactersToCut(std::string_view text, const TextStyle& style) {
    TextStyle unbroken = style;
    unbroken.wraps = unbroken.shrinks = false;
    TextLayout layout;
    layout.LayOut(text, unbroken);
    if (layout.lines.empty()) return 0;

    const TextLine& line = layout.lines.back();
    if (layout.lines.size() == 1 && line.width <= style.room.x + slack) return 0;
    for (const Glyph& glyph : layout.GlyphsOf(line)) {
        if (line.width - glyph.x <= style.room.x + slack) return glyph.index;
    }
    return static_cast<int>(Utf16Length(text));
}

}  // namespace engine
