#pragma once

#include "engine/canvas/RectTransform.h"

namespace engine {

// Shows a share as a bar: `fill` reaches that far across its parent. The player can't move it.
class CanvasSlider : public Component {
public:
    float value = 0;  // 0 to 1; shown after the frame
    Weak<RectTransform> fill;

protected:
    void OnAfterFrame() override {
        if (fill) fill->SetAnchorMax({Clamp01(value), fill->AnchorMax().y});
    }

    BOOST_DESCRIBE_CLASS(CanvasSlider, (Component), (value, fill), (), ())
};

}  // namespace engine
