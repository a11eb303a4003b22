#pragma once

// The names that every adapter uses. An adapter is the native half of the script classes that derive from one native
// base: see engine/script/Adaptor.h.

#include "engine/script/Adaptor.h"
#include "foundation/Engine.h"

namespace game {

using engine::Adaptor;
using engine::Marked;
using engine::Marking;

// A property's reader or writer counts only where the object's own class declares it, not a script base of that.
inline engine::MemberName Own(const char* name) {
    return engine::MemberName::Own(name);
}

}  // namespace game
