#pragma once

#include "engine/animation/AnimationClip.h"

namespace engine {

class SceneObject;

// One playing of a clip on an object: what all players share. Its calls reach the game, which may stop it or let it go.
// A curve whose object is missing does nothing; one whose member is, says so in the log.
class ClipRun : public Object {
public:
    ClipRun(Ref<AnimationClip> clip, SceneObject* object, bool loop, double time = 0);
    ~ClipRun() override;

    // Poses the object and calls the marks on the way forward. Gives how often it has passed the end.
    int Advance(double seconds);

    void Pose();
    void Restore();                   // all that it has changed is as before
    void Stop() { _stopped = true; }  // no more marks, also of the step that is going on

    const AnimationClip& Clip() const { return *_clip; }
    double Time() const { return _time; }  // grows past the length
    void SetTime(double seconds);          // the marks on the way aren't called
    bool IsOver() const { return _over; }

private:
    struct Target;

    void FindTargets();
    void CallMarks(double from, double to, bool withFirst);

    Ref<AnimationClip> _clip;
    Weak<SceneObject> _object;
    std::vector<Target> _targets;
    double _time;
    int _jumps = 0;
    bool _loop;
    bool _fresh = true;  // a mark at this very time is still to be called
    bool _over = false;
    bool _stopped = false;
    bool _searched = false;
};

}  // namespace engine
