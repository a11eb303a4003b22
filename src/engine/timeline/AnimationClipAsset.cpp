/*
 * Turns an animation clip into a playable that, at each frame and pause, sets a ClipRun to the
 * playable's own time and poses the object with it.
 */
#include "engine/timeline/AnimationClipAsset.h"

#include "engine/animation/ClipRun.h"
#include "engine/scene/SceneObject.h"
#include "engine/timeline/Director.h"

namespace engine {
namespace {

class Posing : public Playable {
public:
    explicit Posing(Ref<ClipRun> run) : _run(std::move(run)) {}

    void OnFrame(float, std::span<const float>) override { Pose(); }
    // A step sets the time before it leaves a clip, so this shows the clip's last pose even if the
    // step went far past it.
    void OnPause(bool) override { Pose(); }

private:
    void Pose() {
        _run->SetTime(time);
        _run->Pose();
    }

    Ref<ClipRun> _run;
};

}  // namespace

Ref<Playable> AnimationClipAsset::CreateBehaviour(Director& director) {
    if (!clip) return nullptr;
    SceneObject* object = target.empty() ? director.sceneObject.Get() : director.Resolve(target);
    return MakeRef<Posing>(MakeRef<ClipRun>(clip, object, clip->loop));
}

}  // namespace engine
