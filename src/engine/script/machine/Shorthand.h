#pragma once

#include <angelscript.h>

#include <map>
#include <set>
#include <string>

namespace engine::script {

// Two forms that the script compiler lacks, and that are written out before it sees the text. Lines keep their numbers.
//
//   wall.height++;            wall.height += 1;               as a statement, since a field is a property
//   object.Get<A::B>(true)    cast<A::B>(object.Get("A.B", true))
struct Shorthand {
    std::set<std::string, std::less<>> numberFields;
    std::map<std::string, bool, std::less<>>
        typedMethods;  // those with a TypeArgument, and whether they give an object

    std::string WrittenOut(const AngelScript::asIScriptEngine& engine, std::string_view text) const;
};

}  // namespace engine::script
