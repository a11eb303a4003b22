#pragma once

#include "engine/assets/Texture.h"
#include "engine/core/math/Colour.h"
#include "engine/core/math/Rect.h"

#include <span>
#include <string>

namespace engine {

struct GuiStyle {
    Colour colour{1, 1, 1, 1};
    int fontSize = 16;
    Weak<Texture2D> background = {};  // of a box
};

struct GuiItem {
    Rect area;
    std::string text;
    GuiStyle style;
};

// The overlay of developers' tools, drawn anew in each OnGui. Pixels from the top left. It is recorded.
class Gui {
public:
    static void Label(Rect area, std::string text, GuiStyle style = {});
    static void Box(Rect area, std::string text, GuiStyle style) { Label(area, std::move(text), style); }

    // True in the one pass that follows a click on it.
    static bool Button(Rect area, std::string text, GuiStyle style = {});
    static void Click(Vector2 point);  // fed by the device or a test

    // What the last pass drew, in order.
    static std::span<const GuiItem> Items();

    // For the frame loop, before each pass.
    static void Clear();
};

}  // namespace engine
