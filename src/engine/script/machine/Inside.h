#pragma once

#include <angelscript.h>

// All that is known of the script engine beyond its interface stands here and in the files that include this. With
// another version they may still build, and then crash or mend nothing. So look at each before changing the number:
// - Mends.cpp stands before functions of the engine, and knows what is handed to them. MendsTest tells which mends are
//   still needed.
// - Checks.cpp knows the instructions that the compiler makes of wrong texts.
// - UnheldObjects.cpp takes the place of all that counts holders, and knows how a script object begins.
static_assert(ANGELSCRIPT_VERSION == 23501);

// What the engine itself calls.
namespace AngelScript {

struct asCScriptFunction {
    int GetLineNumber(int position, int* section);
};

struct asCScriptObject {
    int GetRefCount();
    void CallDestructor();
    void ReleaseAllHandles(asIScriptEngine* engine);
};

}  // namespace AngelScript
