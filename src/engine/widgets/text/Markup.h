#pragma once

#include "engine/core/math/Colour.h"

#include <optional>
#include <string>
#include <string_view>

// The tags in a label's text: [RRGGBB] or [RRGGBBAA] … [-], [b], [i], [u] and [url=address], each of those closed as in
// [/u]. Whatever else stands in brackets is text.

namespace engine {

struct MarkupTag {
    enum class Kind { Colour, ColourEnd, Bold, Italic, Underline, Link };

    Kind kind;
    bool opens = true;
    size_t length = 0;  // in bytes
    Colour32 colour;
    std::string_view address;
};

// The tag that the text begins with.
std::optional<MarkupTag> ReadTag(std::string_view text);

// Also without the tags that only come about by taking others out, so that what a player typed stays plain.
std::string StripMarkup(std::string_view text);

}  // namespace engine
