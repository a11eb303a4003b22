#pragma once

// The components that the templates of the board's effects carry.

#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/tween/Tween.h"
#include "puzzle/view/elements/ZEraseBaseView.h"

namespace game {

// Lights the ground of a cell with the sprite beside it. Each of the two ends the other, and leaves it dark.
class ZEraseCellFlash : public ZEraseBaseView {
public:
    void Flash();
    void Hint(float seconds);

    float flashTime = 0.5f;
    float alphaStart = 1;

private:
    void OnCreated() override;
    engine::SpriteRenderer& Darken();

    Weak<engine::SpriteRenderer> _sprite;
    Ref<engine::Tween> _tween;

    BOOST_DESCRIBE_CLASS(ZEraseCellFlash, (ZEraseBaseView), (Flash, Hint, flashTime, alphaStart), (), ())
};

// A plane in flight.
class ZErasePlaneElement : public Component {
public:
    // The shadow sinks away below it for the first half second of the flight, and comes back in the last.
    void SetShadow(float seconds);
    void PlayLaunch();

    Weak<Transform> shadow, main;
    Weak<engine::SpriteRenderer> shadowSprite;

private:
    void OnDisabled() override { engine::Tween::KillTarget(this); }

    BOOST_DESCRIBE_CLASS(ZErasePlaneElement, (Component), (SetShadow, PlayLaunch, shadow, main, shadowSprite), (), ())
};

// The trails of the double bomb: its children "pivot/trail_left" and so on.
class EffectSuperBoom : public Component {
public:
    Weak<SceneObject> LeftObj, RightObj, UpObj, DownObj;

private:
    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(EffectSuperBoom, (Component), (LeftObj, RightObj, UpObj, DownObj), (), ())
};

class ZRawImageConverter : public Component {
    BOOST_DESCRIBE_CLASS(ZRawImageConverter, (Component), (), (), ())
};

}  // namespace game
