#pragma once

#include "engine/canvas/RectTransform.h"
#include "engine/render/frame/Batch.h"
#include "engine/widgets/Snapshot.h"

namespace engine {

class Canvas;
class Tween;

// For a component that narrows where the graphics on and below its object catch touches.
class RaycastFilter : public virtual Object {
public:
    virtual bool Catches(Vector2 screenPoint, Camera* camera) = 0;
};

// The base of what fills a rectangle of a canvas. It gives its object a RectTransform. Its settings are plain fields;
// its geometry is made anew only when they or the rectangle's size have changed.
class Graphic : public Component {
public:
    RectTransform& GetRect() const;
    Canvas* GetCanvas() const;

    // The graphic becomes their target.
    Ref<Tween> TweenColour(Colour end, float seconds);
    Ref<Tween> TweenAlpha(float end, float seconds);

    Colour colour = Colour::White();
    Weak<Material> material;
    bool catchesTouches = true;

protected:
    virtual Texture* MainTexture() const { return nullptr; }
    virtual bool LookChanged() = 0;  // of the subclass's settings, since it was last asked
    virtual void Fill(Geometry& geometry, Rect place) = 0;

    void OnCreated() override { GetRect(); }

private:
    friend class Canvas;

    void Submit(const Canvas& canvas);
    std::optional<Rect> ClipRect() const;

    Ref<Batch> _batch;
    Snapshot<40> _look;

    BOOST_DESCRIBE_CLASS(Graphic, (Component),
                         (GetRect, GetCanvas, TweenColour, TweenAlpha, colour, material, catchesTouches), (), ())
};

// Clips the graphics below its object to its rectangle, for the eye and for touches.
class Mask : public Component, public RaycastFilter {
public:
    bool Catches(Vector2 screenPoint, Camera* camera) override;

    bool showsGraphic = true;  // the one on its own object

    BOOST_DESCRIBE_CLASS(Mask, (Component), (showsGraphic), (), ())
};

}  // namespace engine
