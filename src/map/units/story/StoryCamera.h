#pragma once

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/timeline/TimelineAsset.h"
#include "foundation/Engine.h"

namespace game {

struct CameraMoveSettings {
    enum class CameraOperaType { Position, Height, PosAndHeight, FollowSceneNode };  // the last does nothing
    BOOST_DESCRIBE_NESTED_ENUM(CameraOperaType, Position, Height, PosAndHeight, FollowSceneNode)

    enum class CameraUpdateWay { Start, Duration };
    BOOST_DESCRIBE_NESTED_ENUM(CameraUpdateWay, Start, Duration)

    CameraOperaType cameraOperaType = CameraOperaType::Position;
    CameraUpdateWay cameraUpdateWay = CameraUpdateWay::Start;
    Vector3 pos, pos2;              // on the ground
    float height = 0, height2 = 0;  // the camera's scale
};
BOOST_DESCRIBE_STRUCT(CameraMoveSettings, (), (cameraOperaType, cameraUpdateWay, pos, pos2, height, height2))

// Puts the map's camera at the first place once, or takes it from there to the second and holds it while the clip
// plays.
class CameraBehaviour : public engine::Playable, public CameraMoveSettings {
public:
    float duration = 0;
    float timer = 0;
    bool updateState = false;  // the single change is made

private:
    void OnFrame(float delta, std::span<const float>) override;

    BOOST_DESCRIBE_CLASS(CameraBehaviour, (engine::Playable, CameraMoveSettings), (duration, timer, updateState), (),
                         ())
};

class CameraClip : public engine::ClipAsset, public CameraMoveSettings {
public:
    float clipDuration = 0;  // of the move

private:
    Ref<engine::Playable> CreateBehaviour(engine::Director&) override;

    BOOST_DESCRIBE_CLASS(CameraClip, (engine::ClipAsset, CameraMoveSettings), (clipDuration), (), ())
};

class CameraTrack : public engine::Track {
    BOOST_DESCRIBE_CLASS(CameraTrack, (engine::Track), (), (), ())
};

// For a story with a camera of its own: the UI is drawn over that, and the map's is off for as long as this lives.
class TimeLineCamera : public Component {
public:
    Weak<engine::Camera> timeLineCamera;
    Weak<SceneObject> logicCamera;

protected:
    void OnStarted() override;
    void OnDestroyed() override;

    BOOST_DESCRIBE_CLASS(TimeLineCamera, (Component), (timeLineCamera, logicCamera), (), ())
};

}  // namespace game
