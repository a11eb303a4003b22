#pragma once

#include "engine/scene/SceneObject.h"
#include "support/EngineTest.h"

namespace support {

// A widget root with its camera and one panel, as large as the screen of 1080 by 1920: a unit is a pixel.
class WidgetTest : public EngineTest {
protected:
    explicit WidgetTest(Content content = Content::Default);

    // Puts objects, given as a template's list of children, under the panel, and runs a frame. In their fields a path
    // begins with one of their names.
    engine::SceneObject& Show(std::string_view children);

    // Of what was shown last. Throws when there is none.
    engine::SceneObject& ObjectAt(std::string_view path) const;
    template <class T>
    T& Part(std::string_view path) const {
        return *engine::Weak(ObjectAt(path).Get<T>());
    }

    // The pixel at which a point of the root lies.
    static engine::Vector2 Pixel(float x, float y) { return {540 + x, 960 + y}; }

    engine::Weak<engine::SceneObject> layer;  // the panel's object

private:
    engine::Weak<engine::SceneObject> _shown;
};

}  // namespace support
