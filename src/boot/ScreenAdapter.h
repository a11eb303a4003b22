#pragma once

#include "engine/render/Gui.h"
#include "engine/scene/Component.h"
#include "foundation/Engine.h"

namespace game {

// A developers' overlay: two yellow boxes at opposite edges of the screen, where a phone has its notch and its bar.
class ScreenAdapter : public Component {
public:
    // Portrait counts first, then landscape left. With none on, nothing is painted.
    void SetData(bool landscapeLeft, bool landscapeRight, bool portrait);

    float topHeight = 60;
    float bottomHeight = 50;
    bool AdapterlandScapeLeft = false, AdapterlandScapeRight = false, AdapterPortrait = false;

private:
    void OnCreated() override;
    void OnGui() override;
    void OnDestroyed() override;

    void PaintSides(float left, float right) const;

    engine::GuiStyle _style;

    BOOST_DESCRIBE_CLASS(ScreenAdapter, (Component),
                         (SetData, topHeight, bottomHeight, AdapterlandScapeLeft, AdapterlandScapeRight,
                          AdapterPortrait),
                         (), ())
};

}  // namespace game
