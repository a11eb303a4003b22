#pragma once

#include "engine/media/VideoPlayer.h"
#include "engine/tween/Tween.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/pictures/TextureWidget.h"
#include "foundation/Engine.h"

#include <array>

namespace game {

// The screen that plays the opening video with the engine's player. It stands on a copy of the template "GameCG", and
// destroys that at the end. A touch on the cover offers the skip.
class GameCG : public Component {
public:
    static constexpr int priority = 10;

    // Without the template, or one of its parts, a std::invalid_argument; the tutorial doesn't wait then.
    static void StartPlayCG();

    // Plays the packaged "<videoName>.mp4". The callback comes once: at the end, after a skip, or when the video isn't
    // ready within ten seconds.
    void PlayCG(std::string_view videoName, std::function<void()> callback);

    // Starts the track in the packaged text "Video/<mSubtitleCfg>", if there is one: lines of "key:start:duration", in
    // seconds. A bad line throws, and starts nothing.
    void PlaySubtitle();
    void OnShowText();  // the next line

    void ShowSkip(SceneObject* touched);
    void UpdateSkipState();  // shows the skip label that fits the orientation
    void OnSkipClick(SceneObject* touched);

    void PlayOver();
    void Dispose();  // without the callback

    bool isPlaying() const { return _isPlaying; }
    double time() const { return _videoPlayer ? _videoPlayer->Time() : 0; }

    std::string mSubtitleCfg;  // PlayCG empties it

private:
    struct Subtitle {
        std::string key;
        float start;
        float duration;
    };

    void OnDestroyed() override { StopAll(); }

    void FindParts();
    void FitAroundNotch() const;
    void ShowSkipLabel(size_t shown);
    engine::Routine PlayWorking(std::string file);
    void WatchOrientation();
    void Finish();
    void StopAll();

    Weak<engine::VideoPlayer> _videoPlayer;
    Weak<engine::RenderTexture> _target;
    Weak<engine::Panel> _canvas;
    Weak<engine::TextureWidget> _movieTex;
    Weak<engine::Label> _subtitle;
    std::array<Weak<engine::Label>, 3> _skipLabels;  // for portrait, landscape left and landscape right
    Weak<engine::Widget> _cover;

    std::function<void()> _finishCallback;
    engine::RoutineHandle _working;
    bool _isPlaying = false;
    bool _isSkipped = false;
    bool _offersSkip = false;
    float _watched = 0;  // seconds, as the next two

    float _inPortrait = 0;
    float _inLandscape = 0;
    bool _isPortrait = true;  // as last reported

    std::vector<Subtitle> _subtitles;
    size_t _nextSubtitle = 0;
    Ref<engine::Tween> _track;
    Ref<engine::Tween> _fade;

    BOOST_DESCRIBE_CLASS(GameCG, (Component),
                         (priority, StartPlayCG, PlayCG, PlaySubtitle, UpdateSkipState, PlayOver, Dispose, isPlaying,
                          time, mSubtitleCfg),
                         (), ())
};

}  // namespace game
