#pragma once

#include <mutex>
#include <string>
#include <string_view>

namespace game {

// A text that any thread may read or replace, as std::atomic allows for a number. Reading gives a copy.
class SharedText {
public:
    using ShownAs = std::string;

    SharedText() = default;
    explicit SharedText(std::string text) : _text(std::move(text)) {}
    SharedText(const SharedText& other) : _text(other.Get()) {}

    SharedText& operator=(const SharedText& other) { return *this = other.Get(); }
    SharedText& operator=(std::string text) {
        const std::lock_guard lock(_mutex);
        _text = std::move(text);
        return *this;
    }

    std::string Get() const {
        const std::lock_guard lock(_mutex);
        return _text;
    }
    operator std::string() const { return Get(); }
    bool operator==(std::string_view text) const { return Get() == text; }

private:
    mutable std::mutex _mutex;  // guards _text
    std::string _text;
};

}  // namespace game
