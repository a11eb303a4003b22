#pragma once

#include "engine/core/math/Rect.h"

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
    static engine::Rect frame() { return {}; }
    static void setActive(bool) {}
    static bool active() { return false; }
    static void setText(std::string_view) {}
    static void setDefaultText(std::string_view) {}
    static std::string text() { return {}; }
    static float keyboardHeight() { return 0; }
    static bool keyboardWillShow() { return false; }
    static bool keyboardWillHide() { return false; }

    static inline bool done = false;

private:
    BOOST_DESCRIBE_CLASS(TextField, (),
                         (enable, init, destroy, setFrame, frame, setActive, active, setText, setDefaultText, text,
                          keyboardHeight, keyboardWillShow, keyboardWillHide, done),
                         (), ())
};

}  // namespace game
