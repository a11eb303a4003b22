#pragma once

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"
#include "support/ResourceTest.h"

#include <gmock/gmock.h>

namespace support {

// The game's own UI root on the default content and its bundles, with the scene's camera beside it. The screen is 1080
// by 1920, so a unit is a pixel.
class UiTest : public ResourceTest {
protected:
    UiTest();

    // In the place of the root that there is, as for another phone.
    void MakeRoot(int notchHeight = 0);

    // Puts objects, given as a template's list of children, into the popup layer, and runs a frame. In their fields a
    // path begins with one of their names.
    engine::SceneObject& Show(std::string_view children);
    engine::SceneObject& ShowTemplate(std::string_view path);  // as "it"

    // Of what was shown last. Throws when there is none.
    engine::SceneObject& ObjectAt(std::string_view path) const;
    template <class T>
    T& Part(std::string_view path) const {
        return *engine::Weak(ObjectAt(path).Get<T>());
    }

    // The pixel at which a point of the root lies, or an object.
    static engine::Vector2 Pixel(float x, float y) { return {540 + x, 960 + y}; }
    static engine::Vector2 PixelOf(const engine::SceneObject& object);
    void Tap(std::string_view path) const { player.Tap(PixelOf(ObjectAt(path))); }

private:
    engine::Weak<engine::SceneObject> _shown;
};

}  // namespace support
