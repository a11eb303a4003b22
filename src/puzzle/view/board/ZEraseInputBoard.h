#pragma once

#include "engine/input/Collider.h"
#include "foundation/components/ZBehaviourBase.h"
#include "puzzle/core/board/ZCoordinate.h"
#include "puzzle/core/framework/ZGestureRecognizer2d.h"

namespace game {

// Turns a single finger that is on no widget into EraseAction events, or InvalidAction beside the page. It lies in the
// middle of the page, with a BoxCollider2D.
class ZEraseInputBoard : public ZComponentBase {
public:
    using GestureType = ZGestureRecognizer2d::GestureType;

    // The one that shows the UI; throws while there is none.
    static engine::Camera& BoardCamera();

    void Init(int width, int height);  // in cells; it also sets canOperation
    void RegisterGesture(const std::vector<GestureType>& types);
    void SetCanOperation(bool can) { canOperation = can; }
    void Offset(Vector2 offset) { _collider->offset = offset; }

    ZCoordinate GetTouchCoordinate(Vector2 screenPoint) const;  // `invalid` beside the collider
    void OnGesture(GestureType type, Vector2 start, Vector2 now);
    void MouseCheck();  // what each frame does for a finger

    bool canOperation = false;

private:
    using Phase = void (ZGestureRecognizer2d::*)(Vector2);

    void OnCreated() override;
    void OnFrame() override;
    void Feed(Phase phase, Vector2 position);

    Weak<engine::BoxCollider2D> _collider;
    int _width = 0, _height = 0;
    std::vector<Ref<ZGestureRecognizer2d>> _gestures;

    BOOST_DESCRIBE_CLASS(ZEraseInputBoard, (ZComponentBase),
                         (Init, RegisterGesture, SetCanOperation, Offset, GetTouchCoordinate, OnGesture, MouseCheck,
                          canOperation),
                         (), ())
};

}  // namespace game
