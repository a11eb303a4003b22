#pragma once

#include <functional>

namespace game {

// Stands beside statics that outlast a run because scripts know them so, and has every Singletons::EndAll put them
// back once the singletons have gone:
//
//     static inline int speed = 3;
//     static inline Event<> onMoved;
//     static inline const ResetAtEnd _reset{speed, onMoved};
//
// Only as a static, and not of a function.
class ResetAtEnd {
public:
    // Each gets the value that it has now; an event loses its handlers.
    template <class... Variables>
    explicit ResetAtEnd(Variables&... variables) {
        (Add(ResetOf(variables)), ...);
    }
    explicit ResetAtEnd(std::function<void()> reset) { Add(std::move(reset)); }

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
