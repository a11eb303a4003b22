#pragma once

#include <string>
#include <string_view>

namespace game {

// The way to the iPhone's native text field. The Android application has none: it is never enabled, and does nothing.
class TextField {
public:
    static bool enable() { return false; }

    static void init() {}
    static void destroy() {}
    static void setFrame(float /*x*/, float /*y*/, float /*width*/, float /*height*/) {}
    static void setActive(bool) {}
    static void setText(std::string_view) {}
    static std::string text() { return {}; }
    static float keyboardHeight() { return 0; }
};

}  // namespace game
