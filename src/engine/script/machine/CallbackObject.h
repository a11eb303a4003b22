#pragma once

#include "engine/script/machine/Machine.h"

namespace engine::script {

// The compiler makes no Value of an object such as `Action(this.Method)`. So there is a type that it makes of these and
// of nothing else, and whatever takes a Value has a form that takes one of that type.
struct CallbackObject {
    static constexpr const char* name = "Base::Native::CallbackObject";

    static void Register(Machine& machine);
    static void Accept(Machine& machine, const std::string& callbackType);

    // The declaration, and for each Value among its parameters one that takes such an object there.
    static std::vector<std::string> FormsOf(const std::string& declaration);
};

}  // namespace engine::script
