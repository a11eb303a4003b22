#pragma once

#include "foundation/Engine.h"

namespace engine {
class Domain;
}

namespace game {

// JSON as scripts read and write it: objects are Maps, arrays Lists. What can't be read or written throws.
class Json {
public:
    static void Register(engine::Domain& domain);

    static Value Parse(std::string_view text);
    static std::string Write(const Value& value);

    BOOST_DESCRIBE_CLASS(Json, (), (Parse, Write), (), ())
};

}  // namespace game
