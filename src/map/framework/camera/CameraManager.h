#pragma once

#include "collections/Singleton.h"
#include "map/framework/camera/CameraContext.h"

namespace engine {
struct Gesture;
}

namespace game {

namespace ZIV::Framework::FSM {
class Condition;
class StateMachine;
}  // namespace ZIV::Framework::FSM

// Drives the camera of the map and the city. Gestures and requests only leave values in the context; Update, which the
// scripts call once a frame, lets a state machine act on them (CameraStates.h). A move wins over the fingers.
//
// Without a context gestures are ignored and moves report false; what has no answer then throws. Main thread only.
class CameraManager : public Object, public Singleton<CameraManager> {
public:
    // The machine's parameters.
    static constexpr std::string_view B_SWIPE = "swipe", B_PINCH = "pinch", B_MOVE = "move";
    static constexpr std::string_view F_SCALE_1 = "scale1", F_SCALE_2 = "scale2";  // below the minimum, and not
    // The conditions on them. No transition uses the last two.
    static const Ref<ZIV::Framework::FSM::Condition> CON_SWIPE_TRUE, CON_SWIPE_FALSE, CON_PINCH_TRUE, CON_PINCH_FALSE,
        CON_MOVE_TRUE, CON_MOVE_FALSE, CON_SCALE_FUN_1, CON_SCALE_FUN_2;

    static CameraManager& instance() { return Instance(); }
    ~CameraManager() override;

    // Distance, old level and new level. Only those who listen before Initialize hear it.
    game::CameraContext::ViewChange OnViewDistanceChanged;

    // Nothing when it is initialised already.
    void Initialize(engine::Camera& camera, Vector3 defaultCenter, CameraConfig& config, int defaultLevel,
                    float maxScale);
    bool Initialized() const { return _context != nullptr; }
    void Update();
    void Recycle();

    // Apart from Initialize and Recycle. Without them a swipe, a pinch and a glide end at once.
    void AddGestureHandlers();
    void RemoveGestureHandlers();

    // ---- Moves. A frame covers the share `stepFactor` of the way; the callback comes in the frame after the last
    // step, or with false when the move is replaced or cancelled.

    void MoveCameraToPosition(Vector3 position, float stepFactor, CameraMoveCallback callback = {});
    void MoveCameraToGrid(Vector2Int grid, float stepFactor, CameraMoveCallback callback = {});
    void MoveCameraScaleTo(float scale, float stepFactor, CameraMoveCallback callback = {});
    void MoveCameraToPositionWithScale(Vector3 position, float scale, float stepFactor,
                                       CameraMoveCallback callback = {});
    void MoveCameraToPositionAppendScale(Vector3 position, float scale, float moveStepFactor, float scaleStepFactor,
                                         CameraMoveCallback callback = {});  // one after the other
    void CancelMove();

    // At once.
    void MoveCameraQuickToPosition(Vector3 position) { Context().set_position(position); }
    void ChangeCameraScale(float scale) { Context().ChangeScale(scale); }
    void SetMinScale(float scale) { Context().minScale = scale; }  // for the next change

    // ---- Where it stands

    Vector3 GetCameraPosition() const { return Context().position(); }  // the point that it looks at
    float GetCurrentScale() const { return _context ? _context->curScale() : 0; }
    int GetCurrentLod() const { return _context ? _context->curLevel() : -1; }
    float GetClampScale(float scale) const { return Context().ClampScale(scale); }
    CameraConfig* GetConfig() const { return _context ? _context->cameraConfig.Get() : nullptr; }
    game::CameraContext* CameraContext() const { return _context.Get(); }
    int CameraState() const;  // one of CameraConst, or -1

    // ---- Gestures: the first finger swipes, the first two pinch.

    void OnTouchStart(const engine::Gesture& gesture);
    void OnSwipeStart(const engine::Gesture& gesture) { FollowSwipe(gesture, true); }
    void OnSwipe(const engine::Gesture& gesture) { FollowSwipe(gesture, std::nullopt); }
    void OnSwipeEnd(const engine::Gesture& gesture) { FollowSwipe(gesture, false); }
    void OnPinchIn(const engine::Gesture& gesture) { FollowPinch(gesture, true); }
    void OnPinchOut(const engine::Gesture& gesture) { FollowPinch(gesture, false); }
    void OnPinchEnd(const engine::Gesture&) { Set(B_PINCH, false); }

    bool IsRunning = false;  // off: Update pauses
    bool IsMoving = false;   // whether the last touch stopped a glide, and so is no tap on the map

private:
    friend Singleton;

    CameraManager();

    game::CameraContext& Context() const;
    void Set(std::string_view parameter, bool value);
    void EndGestures();
    void FollowSwipe(const engine::Gesture& gesture, std::optional<bool> swiping);
    void FollowPinch(const engine::Gesture& gesture, bool in);
    void Move(std::optional<Vector3> position, std::optional<float> scale, float stepFactor,
              CameraMoveCallback callback);

    Ref<game::CameraContext> _context;
    Ref<ZIV::Framework::FSM::StateMachine> _fsm;
    std::vector<Subscription> _gestures;

    BOOST_DESCRIBE_CLASS(CameraManager, (),
                         (B_SWIPE, B_PINCH, B_MOVE, F_SCALE_1, F_SCALE_2, CON_SWIPE_TRUE, CON_SWIPE_FALSE,
                          CON_PINCH_TRUE, CON_PINCH_FALSE, CON_MOVE_TRUE, CON_MOVE_FALSE, CON_SCALE_FUN_1,
                          CON_SCALE_FUN_2, instance, OnViewDistanceChanged, Initialize, Initialized, Update, Recycle,
                          AddGestureHandlers, RemoveGestureHandlers, MoveCameraToPosition, MoveCameraToGrid,
                          MoveCameraScaleTo, MoveCameraToPositionWithScale, MoveCameraToPositionAppendScale, CancelMove,
                          MoveCameraQuickToPosition, ChangeCameraScale, SetMinScale, GetCameraPosition, GetCurrentScale,
                          GetCurrentLod, GetClampScale, GetConfig, CameraContext, CameraState, OnTouchStart,
                          OnSwipeStart, OnSwipe, OnSwipeEnd, OnPinchIn, OnPinchOut, OnPinchEnd, IsRunning, IsMoving),
                         (), ())
};

// Keeps the camera on an object, by a new move in each frame.
class CameraFollowTarget : public Component {
public:
    bool enable = false;
    float height = 0;  // the scale; 0 leaves it alone
    Weak<SceneObject> target;

private:
    void OnFrame() override;

    BOOST_DESCRIBE_CLASS(CameraFollowTarget, (Component), (enable, height, target), (), ())
};

}  // namespace game
