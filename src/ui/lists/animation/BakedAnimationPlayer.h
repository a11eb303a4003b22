#pragma once

// Animation for many small models: each frame of a clip is a mesh, built when it is first shown and shared by all.

#include "engine/render/renderers/Renderer.h"
#include "ui/lists/animation/BakedAnimationUpdateFacade.h"

#include <map>

namespace game {

class BakedAnimationClip : public engine::DataAsset {
public:
    float length() const { return frames.empty() ? 0 : float(frames.size()) / fps; }

    std::string clipName;
    std::vector<BakedFrameInfo> frames;
    float fps = 0;
    float speed = 1;
    bool loop = true;

    BOOST_DESCRIBE_CLASS(BakedAnimationClip, (engine::DataAsset), (length, clipName, frames, fps, speed, loop), (), ())
};

// All of a mesh but its positions.
class BakedAnimationModel : public engine::DataAsset {
public:
    std::vector<Vector2> uv;
    std::vector<int> triangles;
    std::vector<SubMeshTriangle> subMeshTriangles;  // in the place of `triangles`, where there are any

    BOOST_DESCRIBE_CLASS(BakedAnimationModel, (engine::DataAsset), (uv, triangles, subMeshTriangles), (), ())
};

// Shows the frames of a clip on its object's MeshHolder. It reads its clips in its first update.
class BakedAnimationPlayer : public Component {
public:
    // Before the first update it chooses the default clip. An unknown name leaves it without a clip, on the frame
    // shown.
    void Play(const std::string& clipName, float time = 0);
    void Stop();
    void Pause() { _isPlaying = false; }
    void Resume() { _isPlaying = true; }

    BakedAnimationClip* GetClip(std::string_view clipName) const;
    BakedAnimationClip* currentClip() const { return _currentClip.Get(); }
    std::optional<BakedFrameInfo> currentFrame() const;

    // The factor multiplies the clip's own speed, until the clip is played anew.
    void SetRuntimeClipSpeed(const std::string& clipName, float speed);
    float GetRuntimeClipSpeed(const std::string& clipName) const;
    float GetRuntimeClipLength(const std::string& clipName) const;  // 0 for an unknown one

    std::string defaultClip;  // else the first
    std::vector<Ref<BakedAnimationClip>> clips;
    Ref<BakedAnimationModel> model;

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    void Update(float seconds);
    void Initialise();
    void Choose(BakedAnimationClip* clip);
    void ShowFrame(size_t index);

    static inline Weak<BakedAnimationUpdateFacade> _updateManager;

    bool _initialised = false;
    bool _isPlaying = true;
    double _currentTime = 0;
    Ref<BakedAnimationClip> _currentClip, _shownClip;
    size_t _shownFrame = 0;
    std::map<std::string, float> _speeds;
    Weak<engine::MeshHolder> _holder;

    BOOST_DESCRIBE_CLASS(BakedAnimationPlayer, (Component),
                         (Play, Stop, Pause, Resume, GetClip, currentClip, currentFrame, SetRuntimeClipSpeed,
                          GetRuntimeClipSpeed, GetRuntimeClipLength, defaultClip, clips, model),
                         (), ())
};

// Has a player go round a list of clips, each for some runs.
class SequencePlayAnimationComponent : public Component {
public:
    Weak<BakedAnimationPlayer> player;
    std::vector<std::string> animationQueue;
    float cyclePerAction = 6;

protected:
    void OnStarted() override { SwitchTo(0); }
    void OnFrame() override;

private:
    void SwitchTo(size_t index);

    size_t _index = 0;
    float _elapsed = 0, _total = 0;

    BOOST_DESCRIBE_CLASS(SequencePlayAnimationComponent, (Component), (player, animationQueue, cyclePerAction), (), ())
};

}  // namespace game
