#pragma once

#include "engine/core/Object.h"

#include <string>
#include <string_view>

namespace engine {

class TypeInfo;

// A listed class or a class of the scripts, by its full name. It is the first parameter of an operation that native
// code has as a template: scripts write `Get<Label>()` for `Get("Label")`, and get the result as a Label.
class TypeArgument {
public:
    using ShownAs = std::string;

    // Filled by whoever has classes that Types doesn't know.
    struct Foreign {
        Ref<Object> (*make)(std::string_view className);  // null for an unknown name
        bool (*isInstance)(const Object& object, std::string_view className);
    };
    static inline Foreign foreign{};

    template <std::convertible_to<std::string_view> Text>
    TypeArgument(const Text& fullName) : name(std::string_view(fullName)) {}
    explicit operator std::string() const { return name; }

    const TypeInfo* Native() const;  // null for a class of the scripts, and for an unknown name

    // Without arguments. Throws std::invalid_argument for an unknown name.
    Ref<Object> Make() const;

    // Of the class or of one derived from it.
    bool IsInstance(const Object& object) const;

    std::string name;  // "Communication.Codec"
};

}  // namespace engine
