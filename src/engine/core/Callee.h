#pragma once

#include "engine/core/Value.h"

namespace engine {

// What stands behind a Callback that can be told from others: Values that hold such callbacks are equal when the
// identities are, however often the same function was wrapped.
class Callee {
public:
    using Identity = std::pair<const void*, const void*>;  // the object, if there is one, and the function

    // Makes a Callback of it.
    struct Caller {
        std::shared_ptr<Callee> callee;
        Value operator()(std::span<const Value> arguments) const { return callee->Call(arguments); }
    };

    explicit Callee(Identity identity) : identity(identity) {}
    virtual ~Callee() = default;

    // Null for any other callback.
    static Callee* Of(const Callback& callback) {
        const Caller* caller = callback.target<Caller>();
        return caller ? caller->callee.get() : nullptr;
    }

    virtual Value Call(std::span<const Value> arguments) = 0;

    const Identity identity;
};

}  // namespace engine
