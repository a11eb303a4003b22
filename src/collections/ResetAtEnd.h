#pragma once

#include <functional>

namespace game {

// Has every Singletons::EndAll put statics back once the singletons have gone. For those that a listed type describes,
// AddDescribed sees to it; any other that outlasts a run has one of these beside it:
//
//     static inline int speed = 3;
//     static inline Event<> onMoved;
//     static inline const ResetAtEnd _reset{speed, onMoved};
//
// Only in what is never destroyed, and made before main or by the main thread.
class ResetAtEnd {
public:
    // Each gets the value that it has now; an event loses its handlers.
    template <class... Variables>
    explicit ResetAtEnd(Variables&... variables) {
        (Add(ResetOf(variables)), ...);
    }
    explicit ResetAtEnd(std::function<void()> reset) { Add(std::move(reset)); }

    // The same for all statics that the types listed by now describe, since scripts may write them. For each the first
    // call counts. Main thread.
    static void AddDescribed();

private:
    friend class Singletons;

    template <class T>
    static auto ResetOf(T& variable) {
        if constexpr (requires { &T::Raise; }) {
            return [&variable] { variable.Clear(); };
        } else if constexpr (requires { variable.load(); }) {
            return [&variable, first = variable.load()] { variable = first; };
        } else {
            return [&variable, first = variable] { variable = first; };
        }
    }

    static void Add(std::function<void()> reset);
    static void RunAll();
};

}  // namespace game
