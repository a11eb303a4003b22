#pragma once

#include "engine/core/types/Shape.h"

namespace engine {

// What stands behind a Callback that can be told from others: Values that hold such callbacks are equal when the
// identities are, however often the same function was wrapped.
class Callee {
public:
    using Identity = std::pair<const void*, const void*>;  // the object, if there is one, and the function

    // Makes a Callback of it.
    struct Caller {
        std::shared_ptr<Callee> callee;
        bool throws = false;

        Value operator()(std::span<const Value> arguments) const {
            return throws ? callee->CallOrThrow(arguments) : callee->Call(arguments);
        }
    };

    explicit Callee(Identity identity) : identity(identity) {}
    virtual ~Callee() = default;

    // Null for any other callback.
    static Callee* Of(const Callback& callback) {
        const Caller* caller = callback.target<Caller>();
        return caller ? caller->callee.get() : nullptr;
    }

    // The exceptions of one that returns nothing end here, in the log.
    virtual Value Call(std::span<const Value> arguments) = 0;
    virtual Value CallOrThrow(std::span<const Value> arguments) = 0;

    // Whether it is a method of a component that has been destroyed.
    virtual bool HasLostObject() const = 0;

    const Identity identity;
};

// The same callback for a caller who catches what it throws.
inline Callback Throwing(Callback callback) {
    if (auto* caller = callback.target<Callee::Caller>()) caller->throws = true;
    return callback;
}
template <class Function>
Function Throwing(Function function) {
    auto* caller = function.template target<typename Conversion<Function>::Caller>();
    if (caller) caller->callback = Throwing(*caller->callback.template If<Callback>());
    return function;
}

// For who calls again and again: a method of a component ends with it.
template <class Function>
bool HasLostObject(const Function& function) {
    const auto* caller = function.template target<typename Conversion<Function>::Caller>();
    const Callee* callee = caller ? Callee::Of(*caller->callback.template If<Callback>()) : nullptr;
    return callee && callee->HasLostObject();
}

}  // namespace engine
