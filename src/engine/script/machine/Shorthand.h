#pragma once

#include <angelscript.h>

#include <map>
#include <set>
#include <string>

namespace engine::script {

// What a method set_x has behind its own parameters. No author ever writes or reads these.
inline constexpr const char* spareParameters = ", int = 0, int = 0";

// Three forms that the script compiler lacks, and that are written out before it sees the text. Lines keep their
// numbers.
//
//   object.Get<A::B>(true)    cast<A::B>(object.Get("A.B", true))
//   void set_x(int x) override    the same with the two spare parameters that a native set_x has in scripts
//   Wall::Raze(wall)              Wall::Raze_(wall)    since a method Raze of walls hides the static one
struct Shorthand {
    std::set<std::string, std::less<>> baseWriters;  // the methods set_x of generated bases
    std::map<std::string, bool, std::less<>>
        typedMethods;                     // those with a TypeArgument, and whether they give an object
    std::set<std::string> hiddenStatics;  // each "::A::Wall::Raze"

    std::string WrittenOut(const AngelScript::asIScriptEngine& engine, std::string_view text) const;
};

}  // namespace engine::script
