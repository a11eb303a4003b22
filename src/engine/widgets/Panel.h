#pragma once

#include "engine/widgets/WidgetRect.h"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(Clipping, None, TextureMask, SoftClip, ConstrainButDontClip)

// Gathers the widgets below it. Its rectangle is its clip area; without clipping, as large as the screen.
class Panel : public WidgetRect {
public:
    Vector4 FinalClipRegion() const;  // with the offset added
    Vector2 ViewSize() const;

    Rect LocalRect() const override;
    void SetRect(float x, float y, float width, float height) override;  // moves the clip region, not the transform

    int depth = 0;
    int startingRenderQueue = 3000;
    Clipping clipping = Clipping::None;
    Vector4 clipRegion{0, 0, 300, 200};  // centre x and y, width, height, in the panel's space
    Vector2 clipOffset;
    Vector2 clipSoftness{4, 4};

private:
    BOOST_DESCRIBE_CLASS(Panel, (WidgetRect),
                         (FinalClipRegion, ViewSize, depth, startingRenderQueue, clipping, clipRegion, clipOffset,
                          clipSoftness),
                         (), ())
};

}  // namespace engine
