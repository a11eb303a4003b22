#pragma once

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Engine.h"
#include "puzzle/core/board/ZCoordinate.h"

namespace game {

// The tutorial's cover, beside a graphic that fills its canvas. It has the graphic's material cut up to ten holes,
// round a part of the screen and round cells. Where touches pass is set apart from those.
//
// An area is (x, y, width, height) in cells. Rectangles are in the canvas's units.
class ZIntroMask : public Component, public engine::RaycastFilter {
public:
    using Areas = std::vector<Vector4>;
    using Rects = std::vector<engine::Rect>;

    engine::RectTransform* MaskArea() const { return maskArea; }
    void set_MaskArea(engine::RectTransform* area);

    // Outside a level, areas are logged and refused.
    Areas CoordAreas() const { return coordAreas; }
    void set_CoordAreas(Areas areas) { SetAreas(coordAreas, _coordRects, std::move(areas)); }
    Rects CoordRects() const { return _coordRects; }
    Areas InclickableCoordAreas() const { return inclickableCoordAreas; }
    void set_InclickableCoordAreas(Areas areas) {
        SetAreas(inclickableCoordAreas, _inclickableCoordRects, std::move(areas));
    }
    Rects InclickableCoordRects() const { return _inclickableCoordRects; }

    void SetMaskVisible(bool isVisible);
    bool IsRaycastLocationValid(Vector2 screenPoint, engine::Camera* eventCamera) const;  // it catches the touch
    bool Catches(Vector2 screenPoint, engine::Camera* camera) override {
        return IsRaycastLocationValid(screenPoint, camera);
    }

    // While it blocks, touches pass only in the area, or without one in the rectangles.
    bool IsBlockTouch = false;
    Weak<engine::RectTransform> TouchableArea;
    Rects TouchableWorldRects;

private:
    void OnCreated() override;
    void OnFrame() override;

    void SetAreas(Areas& kept, Rects& rects, Areas areas);
    Rects RectsOf(const Areas& areas);
    Vector2 GetCanvasPosOfCoord(ZCoordinate cell) const;
    engine::Rect GetCanvasRectOfCoords(Vector4 area);

    // Named as templates write them.
    Weak<engine::RectTransform> maskArea;
    Areas coordAreas, inclickableCoordAreas;

    Weak<engine::Canvas> _canvas;
    Weak<engine::Material> _material;
    engine::Rect _maskRect;
    Rects _coordRects, _inclickableCoordRects;
    float _canvasCellSize = 0;

    BOOST_DESCRIBE_CLASS(ZIntroMask, (Component),
                         (MaskArea, set_MaskArea, CoordAreas, set_CoordAreas, CoordRects, InclickableCoordAreas,
                          set_InclickableCoordAreas, InclickableCoordRects, SetMaskVisible, IsRaycastLocationValid,
                          IsBlockTouch, TouchableArea, TouchableWorldRects),
                         (), (maskArea, coordAreas, inclickableCoordAreas))
};

}  // namespace game
