#pragma once

#include "engine/core/types/TypeArgument.h"
#include "foundation/Engine.h"

namespace engine {
class Domain;
}

namespace game {

// JSON as scripts read and write it: objects are Maps or of a class, arrays Lists. What can't be read or written
// throws.
class Json {
public:
    static void Register(engine::Domain& domain);

    static Value Parse(std::string_view text);
    static Ref<Object> Parse(const engine::TypeArgument& type, std::string_view text);  // see ObjectFromJson
    static std::string Write(const Value& value);

    // clang-format off
    BOOST_DESCRIBE_CLASS(Json, (),
                         ((Value(std::string_view)) Parse,
                          (Ref<Object>(const engine::TypeArgument&, std::string_view)) Parse, Write),
                         (), ())
    // clang-format on
};

}  // namespace game
