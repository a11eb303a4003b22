#pragma once

#include "engine/assets/Sprite.h"
#include "engine/scene/Component.h"

namespace engine {

// Gives labels the pictures that stand in their text. This one takes "[name]" for each entry of its atlas.
class SymbolSource : public Component {
public:
    struct Match {
        size_t length = 0;  // in bytes
        const AtlasEntry* entry = nullptr;
    };

    // The symbol that the text begins with, as an entry of `atlas`.
    virtual std::optional<Match> MatchAt(std::string_view text) const {
        const size_t end = atlas && text.starts_with('[') ? text.find_first_of("[]", 1) : text.npos;
        const AtlasEntry* entry = end != text.npos && text[end] == ']' ? atlas->Find(text.substr(1, end - 1)) : nullptr;
        return entry ? std::optional(Match{end + 1, entry}) : std::nullopt;
    }

    Weak<Atlas> atlas;

    BOOST_DESCRIBE_CLASS(SymbolSource, (Component), (atlas), (), ())
};

}  // namespace engine
