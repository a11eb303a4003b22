#pragma once

// Typed calls of the Android side, so that an operation of a bridge is one line. Main thread only.
//
//   android::Call<int>(android::activity, "getLevel", id)      a failure reaches the caller
//   android::TryCall<bool>("com.example.Store", "isOpen")      a failure is logged, and gives false
//
// A result is void, bool, int, int64_t, float, double, std::string, Bytes, std::vector<std::string>, a Handle, or an
// optional of one. An answer of another kind is a failure; none reads as empty, null or nothing, but never as a number.

#include "engine/core/Log.h"
#include "engine/device/Android.h"
#include "foundation/Engine.h"

#include <optional>

namespace game::android {

using Handle = Ref<engine::AndroidObject>;

inline constexpr struct Activity {
} activity;

// Whom a call goes to: a class by its full name, the running activity, or an object. Only ever an argument.
class Target {
public:
    Target(const std::convertible_to<std::string_view> auto& className) : _whom(std::string_view(className)) {}
    Target(Activity) : _whom(activity) {}
    Target(Handle object) : _whom(std::move(object)) {}

    Handle Open() const;  // never null: that is an engine::AndroidError

private:
    std::variant<std::string_view, Activity, Handle> _whom;
};

std::vector<std::string> TextsOf(const Value& answer);

template <class Result>
Result ResultOf(const Value& answer) {
    if constexpr (std::is_void_v<Result>) {
        return;
    } else if constexpr (std::is_arithmetic_v<Result>) {
        return answer.As<Result>();
    } else if constexpr (std::same_as<Result, std::vector<std::string>>) {
        return TextsOf(answer);
    } else if constexpr (requires(Result result) { result.has_value(); }) {
        return answer.IsNone() ? Result() : Result(ResultOf<typename Result::value_type>(answer));
    } else {
        return answer.IsNone() ? Result() : answer.As<Result>();
    }
}

template <class Result = void, class... Arguments>
Result Call(const Target& target, std::string_view method, const Arguments&... arguments) {
    return ResultOf<Result>(target.Open()->Call(method, arguments...));
}

template <class Result = Handle>
Result Get(const Target& target, std::string_view field) {
    return ResultOf<Result>(target.Open()->Get(field));
}

// The result of the calls, or after a failure the default of its type. A bridge that logs in its own way says how.
template <class Calls>
auto OrDefault(Calls calls, void (*log)(const std::exception&) = engine::Log::Exception) {
    try {
        return calls();
    } catch (const std::exception& failure) {
        log(failure);
        return decltype(calls())();
    }
}

template <class Result = void, class... Arguments>
Result TryCall(const Target& target, std::string_view method, const Arguments&... arguments) {
    return OrDefault([&] { return Call<Result>(target, method, arguments...); });
}

}  // namespace game::android
