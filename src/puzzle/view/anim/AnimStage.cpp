#include "puzzle/view/anim/AnimStage.h"

#include "engine/core/Log.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/renderers/LineRenderer.h"
#include "engine/scene/World.h"
#include "foundation/events/ZEventManager.h"
#include "platform/audio/AudioFacade.h"
#include "puzzle/core/elements/ZTargetHelper.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/events/AudioEvents.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/view/anim/AnimTerms.h"
#include "puzzle/view/effects/EffectParts.h"
#include "puzzle/view/effects/FlyElements.h"
#include "puzzle/view/pools/PuzzleParticePool.h"
#include "puzzle/view/pools/ZEraseElementPool.h"

namespace game {
namespace {

constexpr float loopingEffectSeconds = 3;

bool IsFalling(const ZEraseElement& piece) {
    const ZEraseElement* leader =
        piece.currentCell() ? ZEraseDropDriver::GetDropControlElement(*piece.currentCell()) : nullptr;
    return leader && leader->dropInfo.hasMove();
}

// The pool must get its object back, whatever a callback does.
void CallQuietly(const auto& callback, auto&& effect) {
    try {
        if (callback) callback(effect);
    } catch (const std::exception& error) {
        engine::Log::Warning(fmt::format("The callback of a board effect failed: {}", error.what()));
    }
}

void FinishFrameAnims(SceneObject& below) {
    for (auto* animation : below.AllBelow<FrameAnim::FrameAnimation>()) animation->FinishAction();
}

float RunTimeOf(const SceneObject* effect) {
    const float seconds = effect ? PuzzlePoolAutoRecyle::GetParticleTimeLength(effect->transform) : 0;
    return seconds < 0 ? loopingEffectSeconds : seconds;
}

}  // namespace

Ref<engine::Tween> MoveView(ZEraseElement& piece, float seconds, ViewCourse course) {
    return engine::Tween::Drive(seconds, [piece = Ref(&piece), course]() -> engine::Tween::Motion {
        ZEraseElementView* view = ViewOf(*piece);
        if (!view || IsFalling(*piece)) return nullptr;
        const Vector2 start = view->transform->LocalPosition().XY(), home = piece->coordinate().ToMapPosition();
        return view->Move([=](float share) { return course(start, home, share); });
    });
}

Ref<engine::Tween> ScaleView(ZEraseElement& piece, Vector3 end, float seconds) {
    return engine::Tween::Drive(seconds, [piece = Ref(&piece), end]() -> engine::Tween::Motion {
        ZEraseElementView* view = ViewOf(*piece);
        return view ? view->Scale(end) : nullptr;
    });
}

void PlayClip(ZEraseElement& piece, std::string_view animation, bool onLowerLayers) {
    if (animation.empty()) return;
    if (onLowerLayers) return AnimStage::PlayAnimToAllUnderLayer(piece, animation);
    if (ZEraseElementView* view = ViewOf(piece)) view->PlayAnimation(animation);
}

AnimStage::AnimStage(ZEraseMapBoard* board) : isEmptyAnim(!board), _mapBoard(board) {}
AnimStage::~AnimStage() = default;

void AnimStage::Init(IGameDisplay* display, ZEraseRuntimeData& runtime) {
    _gameUI = display;
    _runtimeData = &runtime;
}

void AnimStage::SetCurrentMap(ZEraseMap& map) {
    _eraseMap = &map;
    _arrivals.clear();  // what still flies was counted on the page before
}

void AnimStage::Close() {
    const Ref<AnimStage> self = this;
    if (const ZEraseMapBoard* board = std::exchange(_mapBoard, nullptr)) {
        engine::Tween::KillTarget(board);
        FinishFrameAnims(*board->currentMapGrid().effectRoot().sceneObject);
    }
    while (!_loans.empty()) {
        SceneObject* effect = _loans.begin()->second.object;
        effect ? GiveBack(effect) : void(_loans.erase(_loans.begin()));
    }
}

ZAnimationPlayer* AnimStage::player() const {
    return _mapBoard ? &_mapBoard->animPlayer() : nullptr;
}

// Time

Ref<engine::Sequence> AnimStage::Begin() {
    Ref<engine::Sequence> steps = engine::Sequence::Make();
    steps->Target(_mapBoard)->OnKill([held = Ref(this)] {});
    if (!_mapBoard) steps->Kill();
    return steps;
}

EraseAnim AnimStage::After(float seconds, Action action) {
    return IsHeadless() ? nullptr : Unit(Begin()->InsertCall(seconds, std::move(action)));
}

void AnimStage::TweenDelay(Action callback, float seconds) {
    Begin()->InsertCall(seconds, std::move(callback));
}

void AnimStage::DelayCall(float seconds, Action action) {
    if (!_mapBoard) return;
    player()->DelayCall(seconds, [self = Ref(this), action = std::move(action)] {
        if (self->_mapBoard) action();
    });
}

// Effects

SceneObject& AnimStage::Lend(std::string_view name, Vector2 position, Transform* parent, Source source) {
    if (parent) position = {};
    if (!parent) parent = &_mapBoard->currentMapGrid().effectRoot();
    ZEraseElementPool& pool = ZEraseElementPool::Instance();
    Loan loan{nullptr, std::string(name), source};
    if (source != Source::Winds) {
        loan.object = pool.GetFx(loan.name, parent, source == Source::NewEffect);
    } else if (const auto* wind = pool.GetFrameWindAnimTemplate(loan.name, parent)) {
        loan.object = wind->sceneObject;
    }
    if (!loan.object) {
        loan = {engine::World::Create(loan.name), {}, Source::StandIn};
        loan.object->transform->SetParent(parent, engine::Keep::LocalPose);
    }

    SceneObject& effect = *loan.object;
    effect.transform->SetLocalPosition(ToVector3(position));
    _loans.insert_or_assign(effect.Id(), std::move(loan));
    return effect;
}

void AnimStage::LendLater(float delay, std::string_view name, Vector2 position, FxBegin begin, Transform* parent) {
    DelayCall(delay, [=, this, name = std::string(name), begin = std::move(begin), parent = Weak(parent)] {
        Start(Lend(name, position, parent, Source::Effects), begin);
    });
}

// The callback may end the effect.
void AnimStage::Start(SceneObject& shown, const FxBegin& begin) {
    const Weak<SceneObject> effect = &shown;
    CallQuietly(begin, shown);
    if (!effect) return;
    for (engine::ParticleSystem* particles : effect->AllBelow<engine::ParticleSystem>()) {
        particles->Stop(false);
        particles->Play(false);
    }
    for (engine::TrailRenderer* trail : effect->AllBelow<engine::TrailRenderer>()) trail->Clear();
}

void AnimStage::GiveBack(SceneObject* effect) {
    const auto entry = effect ? _loans.extract(effect->Id()) : decltype(_loans)::node_type();
    if (!entry) return;
    const Loan& loan = entry.mapped();
    if (auto* carrier = effect->Get<ZEraseFlyCollection1Element>()) carrier->Recycle();
    if (auto* wind = effect->Get<FrameAnim::WindAnimPlayer>()) {
        FinishFrameAnims(*effect);
        if (loan.source == Source::Winds && ZEraseElementPool::HasInstance())
            return ZEraseElementPool::Instance().PutFrameWindAnimTemplate(loan.name, wind);
    }
    if (loan.source == Source::StandIn || !ZEraseElementPool::HasInstance()) return engine::World::Destroy(effect);
    ZEraseElementPool::Instance().PutFx(loan.name, effect);
}

// The finish is queued by the show, for the time that was fixed here: queued together, it would run first whenever
// both fall due in one frame.
void AnimStage::ShowFor(float duration, float delay, std::function<Weak<SceneObject>()> show, FxFinish finish,
                        bool autoRecycle) {
    if (!_mapBoard) return;
    const double endTime = player()->elapsedTime() + delay + duration;
    DelayCall(delay, [=, this, show = std::move(show), finish = std::move(finish)] {
        const auto left = static_cast<float>(endTime - player()->elapsedTime());
        const Weak<SceneObject> effect = show();
        DelayCall(left, [=, this] {
            CallQuietly(finish, effect.Get());
            if (!autoRecycle) return;
            duration == 0 ? DelayCall(RunTimeOf(effect), [this, effect] { GiveBack(effect); }) : GiveBack(effect);
        });
    });
}

void AnimStage::FxWithDuration(std::string_view name, Vector2 position, float duration, float delay, FxBegin begin,
                               FxFinish finish, Transform* parent, bool reGet, bool autoRecycle) {
    if (name.empty()) return;
    auto show = [=, this, name = std::string(name), begin = std::move(begin), parent = Weak(parent)] {
        const Weak<SceneObject> effect = &Lend(name, position, parent, reGet ? Source::NewEffect : Source::Effects);
        if (!autoRecycle) _loans.erase(effect->Id());
        Start(*effect, begin);
        return effect;
    };
    ShowFor(duration, delay, std::move(show), std::move(finish), autoRecycle);
}

void AnimStage::FxWithDuration(std::string_view name, ZCoordinate cell, float duration, float delay, FxBegin begin,
                               FxFinish finish, Transform* parent, bool reGet, bool autoRecycle) {
    FxWithDuration(name, cell.ToMapPosition(), duration, delay, std::move(begin), std::move(finish), parent, reGet,
                   autoRecycle);
}

void AnimStage::FxWithDurationCurtain(std::string_view name, ZCoordinate cell, float duration, float delay,
                                      FxBegin begin, FxFinish finish, Transform* parent, bool autoRecycle) {
    FxWithDuration(name, cell.CurtainEffectToMapPos(), duration, delay, std::move(begin), std::move(finish), parent,
                   false, autoRecycle);
}

void AnimStage::FrameAnimWithDuration(std::string_view name, ZCoordinate cell, float duration, float delay,
                                      WindBegin begin, FxFinish finish, Transform* parent) {
    if (name.empty()) return;
    auto show = [=, this, name = std::string(name), parent = Weak(parent)] {
        const Weak<SceneObject> effect = &Lend(name, cell.ToMapPosition(), parent, Source::Winds);
        auto* wind = effect->Get<FrameAnim::WindAnimPlayer>();
        if (!wind) {
            wind = effect->Add<FrameAnim::WindAnimPlayer>();
            wind->element1Trans = wind->element2Trans = wind->transform;
        }
        if (begin) engine::Guarded([&] { begin(*wind); });
        return effect;
    };
    ShowFor(duration, delay, std::move(show), std::move(finish), true);
}

void AnimStage::Whirl(ZEraseElement& first, ZEraseElement& second, std::string_view animation, float seconds,
                      float delay, WindBegin begin, FxFinish finish, Action loaded) {
    auto play = [=, first = Ref(&first), second = Ref(&second),
                 animation = std::string(animation)](FrameAnim::WindAnimPlayer& wind) {
        const ZDirection direction = ZCoordinate::MakeDirection(first->coordinate(), second->coordinate());
        wind.PlayAnim(animation, first->name(), second->name(), direction, seconds, loaded);
        begin(wind);
    };
    FrameAnimWithDuration("COMBINE_COURSE", first.coordinate(), seconds, delay, std::move(play), std::move(finish));
}

void AnimStage::FlashCellGround(ZCoordinate cell, float delay) {
    FxWithDuration("fx_cell_flash", cell, 1, delay, [](SceneObject& effect) {
        if (auto* flash = effect.Get<ZEraseCellFlash>()) flash->Flash();
    });
}

void AnimStage::SendSound(std::string_view name) {
    ZEventManager::Instance().Send(GameEvents::PlaySound::Create(std::string(name), 1, {}, false));
}

void AnimStage::PlayAudio(std::string_view name) {
    if (name.empty()) return;
    SendSound(name);
    AudioFacade::PlayAudioByMetaMusicName(std::string(name), 0, {}, 0);
}

// Views

ZEraseElementView* AnimStage::CreateElementView(ZEraseElement& element) {
    ZEraseElementView* view = IsHeadless() || !element.currentCell() ? nullptr : _mapBoard->CreateElement(&element);
    if (!view) return nullptr;
    view->SetVisiable(true);
    view->SetPosition(element.coordinate());
    return view;
}

void AnimStage::ReleaseElementView(ZEraseElement& element) {
    ZEraseElementView* view = ViewOf(element);
    if (IsHeadless() || !view) return;
    KillHintBounce(view->root());
    view->Release(true);
    element.view = nullptr;
}

void AnimStage::ReplaceView(ZEraseElement& old, ZEraseElement& made) {
    ReleaseElementView(old);
    CreateElementView(made);
}

void AnimStage::PlayAnimToAllUnderLayer(ZEraseElement& top, std::string_view animation) {
    PlayClip(top, animation, false);
    const ZEraseCell* cell = top.currentCell();
    for (int layer = int(top.layer()) + 1; cell && layer <= int(ZElementLayer::CURTAIN); ++layer) {
        if (ZEraseElement* piece = cell->Get(ZElementLayer(layer))) PlayClip(*piece, animation, false);
    }
}

void AnimStage::KillHintBounce(Transform* nudged) {
    engine::Tween::KillTarget(nudged, true);
}

// The display

bool AnimStage::NeedCollectTarget(ZElementName kind) const {
    return !_gameUI || !_gameUI->IsTargetDisplayFinished(ZTargetHelper::GetTarget(kind));
}

bool AnimStage::NeedFlyTarget(ZElementName kind) const {
    return _gameUI && _gameUI->isContentShown() && NeedCollectTarget(kind);
}

struct AnimStage::Arrival : Object {
    explicit Arrival(ZEraseElement& piece) : piece(&piece), target(ZTargetHelper::GetTarget(piece.name())) {}

    const Ref<ZEraseElement> piece;
    const ZLvTarget target;
    bool isOver = false;
};

// One for all that is built for the same piece, which is counted once.
AnimStage::Action AnimStage::ArrivalOf(ZEraseElement& piece) {
    std::erase_if(_arrivals, [](const Weak<Arrival>& arrival) { return !arrival; });
    const auto known = std::ranges::find_if(_arrivals, [&](auto& arrival) { return arrival->piece == &piece; });
    const Ref<Arrival> arrival = known == _arrivals.end() ? MakeRef<Arrival>(piece) : Ref(known->Get());
    if (known == _arrivals.end()) _arrivals.emplace_back(arrival);
    return [arrival] {
        arrival->isOver = true;
        IncreaseTargetDisplay(arrival->target);
    };
}

int AnimStage::InFlight(ZLvTarget target) const {
    return int(std::ranges::count_if(_arrivals, [target](const Weak<Arrival>& arrival) {
        return arrival && arrival->target == target && !arrival->isOver && !arrival->piece->currentCell();
    }));
}

void AnimStage::AppendIncreaseTarget(ZEraseElement& element, engine::Sequence* steps) {
    if (steps) steps->AppendCall(ArrivalOf(element));
}

bool AnimStage::IsGoal(ZLvTarget target) const {
    return _runtimeData && _runtimeData->goal->HasTarget(target);
}

EraseAnim AnimStage::CountIfGoal(ZLvTarget target) {
    return After(0, [this, target] {
        if (IsGoal(target)) IncreaseTargetDisplay(target);
    });
}

void AnimStage::IncreaseTargetDisplay(ZLvTarget target) {
    ZEventManager::Instance().Send(GameEvents::EraseIncreaseTargetDisplay::Create(target));
}

void AnimStage::SyncTargetNeedDisplay(ZLvTarget target) {
    ZEventManager::Instance().Send(GameEvents::EraseSyncTargetNeedDisplay::Create(target));
}

void AnimStage::IncreaseCurrencyDisplay(ZEraseElement& element) {
    ZEventManager::Instance().Send(GameEvents::EraseFestivalCurrency::Create(&element));
}

// The middle of the board for one that the display lacks.
Vector3 AnimStage::AnchorOnBoard(IGameDisplay::Anchor anchor) const {
    const Transform* place = _gameUI->GetAnchor(anchor);
    return place ? _mapBoard->World2Local(place->Position()) : ToVector3(_mapBoard->GetMapBoardCenter());
}

Vector2 AnimStage::GetUIPos(Vector3 world) {
    const engine::Camera* camera = engine::Camera::ForLayer(ZEraseDefine::M3_Layer());
    if (!camera) throw std::logic_error("There is no UI camera");
    return camera->ToScreen(world).XY() - Vector2Int{engine::screen.width, engine::screen.height}.ToFloat() / 2;
}

}  // namespace game
