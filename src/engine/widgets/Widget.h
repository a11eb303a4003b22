#pragma once

#include "engine/render/frame/Batch.h"
#include "engine/widgets/Snapshot.h"
#include "engine/widgets/WidgetRect.h"

namespace engine {

class Panel;

BOOST_DEFINE_ENUM_CLASS(KeepAspect, Free, BasedOnWidth, BasedOnHeight)

// A rectangle that the nearest panel above draws; this base shows nothing. Its object's transform is its pivot point.
//
// Its settings, and those of its subclasses, are plain fields: a change, also of the parent, shows in the next drawing.
class Widget : public WidgetRect {
public:
    static constexpr int leastSide = 2;

    // These also keep the aspect, resize the collider and call onDimensionsChanged inside the call.
    void SetSize(int newWidth, int newHeight);  // a side below the least counts as that
    void SetWidth(int newWidth) { SetSize(newWidth, height); }
    void SetHeight(int newHeight) { SetSize(width, newHeight); }
    void SetRect(float x, float y, float newWidth, float newHeight);  // in the parent's space, from the bottom left

    void SetPivot(Pivot newPivot);     // the rectangle stays, the transform moves
    void SetRawPivot(Pivot newPivot);  // the transform stays, the rectangle moves

    virtual void UseNaturalSize() {}  // that of the picture or text
    virtual void MakePixelPerfect();  // a whole position, no scale and, where that makes sense, the natural size

    Rect LocalRect() const override;
    Rect DrawingRect() const;  // the part that drawRegion leaves

    // Gives its object a box collider that covers it, so that it can be touched.
    void ResizeCollider();

    Panel* GetPanel() const;       // the nearest, on its own object or above
    bool IsVisible() const;        // enabled, not transparent, and not wholly clipped away
    float CameraDistance() const;  // in front of the camera that shows its layer; 0 without one

    // As of the last drawing; none for what wasn't drawn. Its render queue is its sorting order too.
    const Batch* GetDrawCall() const { return _drawCall; }

    // Has it filled anew. Only needed after a change that LookChanged doesn't see.
    void MarkChanged() { _changed = true; }

    virtual Texture* MainTexture() const { return nullptr; }
    virtual Material* GetMaterial() const { return nullptr; }
    virtual bool IsPlaceHolder() const { return false; }  // gets a draw call of its own, though it draws nothing
    virtual bool IsMask() const { return false; }

    int width = 100;
    int height = 100;
    int depth = 0;  // higher ones are drawn later; equal ones in the order of the hierarchy
    Colour colour = Colour::White();
    Pivot pivot = Pivot::Center;
    Vector4 drawRegion{0, 0, 1, 1};  // the part that is drawn, as fractions: left, bottom, right, top
    KeepAspect aspect = KeepAspect::Free;
    float aspectRatio = 1;         // width by height
    bool resizesCollider = false;  // it keeps a collider that covers it
    std::function<void()> onDimensionsChanged;
    std::function<void(Widget&, Geometry&)> afterFill;

protected:
    // Adds what it draws to the empty geometry, in its own space and DrawnColour. It must change nothing in the scene.
    virtual void Fill(Geometry&) {}

    // Asked once before each drawing: whether a setting of the subclass has changed since the last time.
    virtual bool LookChanged() { return false; }

    Colour DrawnColour() const { return colour.WithAlpha(colour.a * _drawnAlpha); }

    // A subclass that overrides these calls them too.
    void OnEnabled() override;
    void OnDisabled() override;

    void Resize(Vector2 size) override;
    void Shift(Vector2 by) override;

private:
    friend class PanelContent;

    Vector2 Size() const;
    void NoticeSize();
    void NoticeChanges();  // may call into the game

    Snapshot<56> _look;
    Vector2Int _noticedSize;
    float _drawnAlpha = 1;
    bool _changed = true;
    Geometry _geometry;
    Weak<Batch> _drawCall;

    BOOST_DESCRIBE_CLASS(Widget, (WidgetRect),
                         (SetSize, SetWidth, SetHeight, SetRect, SetPivot, SetRawPivot, UseNaturalSize,
                          MakePixelPerfect, DrawingRect, ResizeCollider, GetPanel, IsVisible, CameraDistance,
                          MarkChanged, MainTexture, GetMaterial, IsPlaceHolder, IsMask, width, height, depth, colour,
                          pivot, drawRegion, aspect, aspectRatio, resizesCollider, onDimensionsChanged),
                         (), ())
};

// Lets the widget of a control keep a collider, unless the object has one of its own.
void MakeTouchable(SceneObject& object);

}  // namespace engine
