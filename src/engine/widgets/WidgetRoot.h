#pragma once

#include "engine/core/math/Vector.h"
#include "engine/scene/Component.h"

namespace engine {

// Gives the widgets below it their units: it is manualWidth wide on every screen, and as high as the screen's shape
// makes it. It scales its object so that an orthographic camera of size 1 shows it whole.
class WidgetRoot : public Component {
public:
    static const std::vector<WidgetRoot*>& All() { return _all; }  // the enabled ones, in the order of enabling
    static WidgetRoot* Above(const Transform& transform);

    int ActiveHeight() const;
    Vector2 Size() const;
    float PixelSize() const;  // units in one pixel

    int manualWidth = 1080;
    int manualHeight = 1920;  // the height that the screens were designed for

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    static inline std::vector<WidgetRoot*> _all;

    BOOST_DESCRIBE_CLASS(WidgetRoot, (Component), (Above, ActiveHeight, Size, PixelSize, manualWidth, manualHeight), (),
                         ())
};

}  // namespace engine
