#pragma once

#include <angelscript.h>

#include <optional>

namespace engine::script {

// What the script engine gets wrong without a word, and is mended from outside.
enum class Mend : uint8_t {
    HandleReference,  // in a function that takes a `Mail@&in`, most uses took its address for the mail
    HandleArgument,   // and so was any Value, number or array that was given for it
    ChosenHandle,     // `AgeOf(isNew ? first : second)` took a handle's address for the mail
    CastOperand,      // so did `cast<Mail>(list[0]) == mail`
    LowestNumber,     // the lowest int64, and -0.0, were 0 in code that was saved
    Fraction,         // 0.3 was a little more than that
    TryVariables,     // an object that a `try` had declared could stay, and lie in a handle that was declared later
    TryStack,         // what lay on the stack at an exception stayed there after the `catch`, until it ran over
};

// For the test that tells which of them are still needed.
inline std::optional<Mend> leftOut;

// Called with each text that the compiler comes to.
inline void (*onTextReached)(const char* text) = nullptr;

// To be done before code is loaded.
void MendCatches(AngelScript::asIScriptEngine& engine);

}  // namespace engine::script
