#include "platform/video/GameCG.h"

#include "config/Language.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/device/Screen.h"
#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "engine/tween/Sequence.h"
#include "engine/widgets/WidgetListener.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/scene/Live.h"
#include "foundation/text/Split.h"
#include "foundation/threading/timers/RealTimer.h"
#include "platform/device/NotchFit.h"
#include "platform/video/CGBIUtils.h"
#include "platform/video/OpeningVideo.h"
#include "resources/Resource.h"
#include "resources/download/PathManager.h"

namespace game {

using engine::Clock;
using engine::Label;
using engine::Orientation;
using engine::screen;

namespace {

constexpr float preparationLimit = 10;
constexpr float turnCountsAfter = 3;

template <class T>
T* PartOf(const Transform& root, std::string_view path) {
    const Transform* child = root.Find(path);
    T* part = child ? child->sceneObject->Get<T>() : nullptr;
    if (!part) throw std::invalid_argument("the video screen lacks " + std::string(path));
    return part;
}

// The widget's click event, without the handlers that it had.
Event<SceneObject*>& ClearedClicks(Component* widget) {
    Event<SceneObject*>& onClick = engine::WidgetListener::Get(Live(widget).sceneObject)->onClick;
    onClick.Clear();
    return onClick;
}

}  // namespace

void GameCG::StartPlayCG() {
    const auto* source = engine::Assets::Load<SceneObject>(std::string(TEMPLATE_PATH) + "GameCG");
    engine::World::Copy(Live(source))->Add<GameCG>()->PlayCG("Cg", [] {
        OutputLogger::Log("CG Player Finish");
        openingVideo::End();
    });
    openingVideo::Begin();
}

void GameCG::PlayCG(std::string_view videoName, std::function<void()> callback) {
    StopAll();
    FindParts();
    mSubtitleCfg.clear();
    _offersSkip = _isSkipped = false;
    _isPlaying = true;
    _nextSubtitle = 0;
    _isPortrait = screen.orientation == Orientation::Portrait || screen.orientation == Orientation::PortraitUpsideDown;
    _finishCallback = std::move(callback);

    FitAroundNotch();
    _canvas->sceneObject->SetActive(true);
    for (Label* skip : _skipLabels) {
        skip->SetText("Skip");
        skip->sceneObject->SetActive(false);
    }
    _movieTex->texture = engine::Texture2D::Black();
    _subtitle->SetText("");
    ClearedClicks(_cover).Add(this, &GameCG::ShowSkip);
    _working = _movieTex->StartRoutine(PlayWorking(std::string(videoName) + ".mp4"));
}

void GameCG::PlaySubtitle() {
    _subtitles.clear();
    const auto* file = engine::Assets::Load<engine::TextAsset>("Video/" + mSubtitleCfg);
    if (!file) return;

    std::vector<Subtitle> lines;
    for (std::string line : Split(file->Text(), '\n')) {
        if (line.ends_with('\r')) line.pop_back();
        if (line.empty()) continue;
        const std::vector<std::string> fields = Split(line, ':');
        if (fields.size() < 3) throw std::invalid_argument("a subtitle is no key:start:duration: " + line);
        lines.push_back({fields[0], Parse<float>(fields[1]), Parse<float>(fields[2])});
    }
    if (lines.empty()) return;

    _subtitles = std::move(lines);
    const Ref<engine::Sequence> track = engine::Sequence::Make();
    for (const Subtitle& line : _subtitles) track->InsertCall(line.start, [this] { OnShowText(); });
    Kill(_track);
    _track = track->Target(this);
}

void GameCG::OnShowText() {
    const size_t index = _nextSubtitle++;
    Kill(_fade);
    if (index >= _subtitles.size() || !_subtitle) return;

    Label* label = _subtitle;
    label->SetText(Language::GetContent(_subtitles[index].key));
    label->alpha = 0;
    _fade =
        engine::Tween::FromTo(0.0f, 1.0f, _subtitles[index].duration, [label](float alpha) { label->alpha = alpha; });
    _fade->Target(label)->Ease(engine::EaseKind::OutQuint)->Loops(2, /*backAndForth=*/true);
}

void GameCG::ShowSkip(SceneObject*) {
    ClearedClicks(_cover);
    _cover->sceneObject->SetActive(false);
    _offersSkip = true;
    ShowSkipLabel(1);
    for (Label* skip : _skipLabels) ClearedClicks(skip).Add(this, &GameCG::OnSkipClick);
}

void GameCG::UpdateSkipState() {
    if (!_offersSkip) return;
    if (screen.orientation == Orientation::Portrait) ShowSkipLabel(0);
    if (screen.orientation == Orientation::LandscapeLeft) ShowSkipLabel(1);
    if (screen.orientation == Orientation::LandscapeRight) ShowSkipLabel(2);
}

void GameCG::OnSkipClick(SceneObject*) {
    if (_isSkipped || !_isPlaying) return;
    _isSkipped = true;
    CGBIUtils::SendCGSkip(_watched);
}

void GameCG::PlayOver() {
    if (std::exchange(_isPlaying, false) && !_isSkipped) CGBIUtils::SendPlayEnd();
    Finish();
}

void GameCG::Dispose() {
    StopAll();
    engine::World::Destroy(sceneObject);
}

void GameCG::FindParts() {
    const Transform& root = Live<Transform>(transform);
    _videoPlayer = PartOf<engine::VideoPlayer>(root, "Video Player");
    _canvas = PartOf<engine::Panel>(root, "Canvas");
    _movieTex = PartOf<engine::TextureWidget>(root, "Canvas/movieTex");
    _subtitle = PartOf<Label>(root, "Canvas/Subtitle");
    _skipLabels = {PartOf<Label>(root, "Canvas/Skip1"), PartOf<Label>(root, "Canvas/Skip2"),
                   PartOf<Label>(root, "Canvas/Skip3")};
    _cover = PartOf<engine::Widget>(root, "Canvas/Cover");
}

void GameCG::FitAroundNotch() const {
    if (!NotchFit::differentResolution) return;
    NotchFit::FixCamera(*sceneObject);
    const Vector2 whole = engine::ScreenSizeFor(*transform);
    _canvas->SetRect(0, 0, whole.x, whole.y * NotchFit::orthographicSize);
}

void GameCG::ShowSkipLabel(size_t shown) {
    for (size_t i = 0; i < _skipLabels.size(); ++i) Live<Label>(_skipLabels[i]).sceneObject->SetActive(i == shown);
}

// It can't outlive this component, whose end stops it.
engine::Routine GameCG::PlayWorking(std::string file) {
    const Ref<engine::VideoPlayer> player = _videoPlayer.Lock();
    _target = engine::RenderTexture::Take(1080, 1920, 24);
    player->address = PathManager::streamingAssetsPath() + "/" + file;
    player->target = _target;
    _movieTex->texture = _target.Get();
    player->Play();

    for (const float start = RealTimer::elapsedSeconds(); !player->IsPrepared();) {
        if (RealTimer::elapsedSeconds() - start > preparationLimit) {
            _isPlaying = false;
            OutputLogger::Log("cg视频播放超时");
            Finish();
            co_return;
        }
        co_await engine::NextFrame();
    }

    CGBIUtils::SendPlayStart();
    _watched = 0;
    while (!_isSkipped && player->IsPlaying()) {
        WatchOrientation();
        _watched += Clock::Delta();
        co_await engine::NextFrame();
    }
    player->Stop();
    PlayOver();
}

void GameCG::WatchOrientation() {
    const bool portrait = screen.orientation == Orientation::Portrait;
    const bool landscape =
        screen.orientation == Orientation::LandscapeLeft || screen.orientation == Orientation::LandscapeRight;
    if (!portrait && !landscape) return;

    (portrait ? _inLandscape : _inPortrait) = 0;
    float& held = portrait ? _inPortrait : _inLandscape;
    held += Clock::Delta();
    if (held >= turnCountsAfter && std::exchange(_isPortrait, portrait) != portrait) CGBIUtils::SendDirChange(_watched);
}

// A callback that throws must not leave the screen over the game.
void GameCG::Finish() {
    const Ref<GameCG> self(this);
    if (const auto callback = std::exchange(_finishCallback, nullptr)) engine::Guarded(callback);
    Dispose();
}

void GameCG::StopAll() {
    Kill(_track);
    Kill(_fade);
    _subtitles.clear();
    _working.Stop();
    if (_videoPlayer) _videoPlayer->Stop();
    if (_target) engine::RenderTexture::Give(_target);
}

}  // namespace game
