#include "engine/render/Camera.h"
#include "foundation/events/ZEventManager.h"
#include "platform/audio/AudioFacade.h"
#include "puzzle/core/elements/ZTargetHelper.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/view/anim/AnimTerms.h"
#include "puzzle/view/effects/FlyElements.h"
#include "puzzle/view/elements/SimpleViews.h"
#include "puzzle/view/elements/ZEraseCurtainElementView.h"

namespace game {
namespace {

constexpr auto inWorld = engine::Space::World;

// The copy shows the piece. Gives its lift, unless the effect can show none.
template <class Copy>
Ref<engine::Tween> Lift(SceneObject& effect, const ZEraseElement& piece, float seconds) {
    auto* copy = effect.Get<Copy>();
    if (!copy) return nullptr;
    copy->SetElement(piece);
    return copy->TargetFlyUpWithDuration(seconds, 128, piece.name() != ZElementName::TOWEL);
}

float RightEdge() {
    const engine::Camera& camera = ZEraseInputBoard::BoardCamera();
    return camera.transform->Position().x + camera.size * camera.Aspect();
}

float TrailSeconds(Vector3 from, Vector3 to) {
    return std::min(1.0f, Distance(from, to) / 1200);
}

int FlightSegments(Vector3 from, Vector3 to, int perCell, float most) {
    const float segments = std::ceil(Distance(from, to) / ZEraseDefine::CELL_SIZE * static_cast<float>(perCell));
    return engine::Truncate(std::clamp(segments, 40.0f, most));
}

struct Way {
    ZLvTarget target;
    Vector3 end;
    float distance;
    float seconds;
    AnimStage::Action arrive;
};

Way WayToCounter(AnimStage& stage, ZEraseElement& piece, float speed, float least, float most) {
    const ZLvTarget target = ZTargetHelper::GetTarget(piece.name());
    const Vector3 end = stage.gameUI()->GetTargetPosition(target);
    const float distance = Distance(stage.Board().Coordinate2WordPos(piece.coordinate()), end);
    return {target, end, distance, std::clamp(distance / speed, least, most), stage.ArrivalOf(piece)};
}

// Without a life, the flight gives the effect back.
EraseAnim TakeOff(AnimStage& stage, ZEraseElement& piece, bool removeOldView, Vector3 start, float delay,
                  std::string effect, float life, Transform* parent, AnimStage::FxBegin fly) {
    const auto begin = [=, &stage, piece = Ref(&piece)](SceneObject& copy) {
        if (start != Vector3()) copy.transform->SetPosition(start);
        if (removeOldView) stage.ReleaseElementView(*piece);
        fly(copy);
    };
    return stage.After(delay, [=, &stage, at = piece.coordinate(), parent = Weak(parent)] {
        life > 0 ? stage.FxWithDuration(effect, at, life, 0, begin, {}, parent)
                 : stage.LendLater(0, effect, at.ToMapPosition(), begin, parent);
    });
}

// `swing` is how far to the right of the counter, in the world, it turns in, as far as the screen has room.
void FlyCopy(AnimStage& stage, ZEraseElement& piece, Transform& copy, const Way& way, float swing,
             Ref<engine::Tween> lift) {
    const bool isTowel = piece.name() == ZElementName::TOWEL;
    Vector3 out = copy.Position() + Vector3{0.3f * way.distance}, in = way.end + Vector3{swing};
    for (Vector3* control : {&out, &in}) control->x = std::min(control->x, RightEdge());
    const auto steps =
        stage.Begin()->Append(ZEraseTweenExtension::DoBezier(copy, out, in, way.end, way.seconds, inWorld));
    steps->Join(std::move(lift));
    if (isTowel) {
        steps->Join(TransformTween::RotateLocal(copy, {0, 0, 90}, way.seconds));
        steps->Join(TransformTween::Scale(copy, Vector3::One() * 0.6f, way.seconds));
    }
    steps->AppendCall([&stage, isTowel, way] {
        way.arrive();
        if (stage.gameUI()) stage.gameUI()->PlayTargetCollect(way.target);
        stage.PlayAudio(isTowel ? "m_towel_arrive" : "m_target_collect");
    });
}

// The effect shows the gift coming out, as its child of the same name; from there it flies to its counter.
EraseAnim PopOut(ZPredefinedAnim& anims, ZEraseElement& giver, Ref<ZEraseElement> given, std::string_view effect,
                 std::function<bool()> isWanted) {
    constexpr float seconds = 0.833f;
    const ZCoordinate at = giver.coordinate();
    const auto gift = std::make_shared<Weak<Transform>>();
    const auto steps = anims.Begin()->AppendCall([=, &anims, giver = Ref(&giver)] {
        anims.PlayAudio("m_bread");
        if (!isWanted()) return;
        anims.FxWithDuration(effect, at, seconds + 0.016f, 0,
                             [=](SceneObject& fx) { *gift = fx.transform->Find(effect); });
        if (giver != given) PlayClip(*giver, "BreadMachine_Trigger", false);
    });
    return Unit(steps->InsertCall(seconds, [=, &anims, isOnItsWay = anims.ArrivalOf(*given)] {
        if (!isWanted()) return;
        // In a slow frame the effect has gone back to the pool already.
        const bool isOut = *gift && (*gift)->sceneObject->ActiveInHierarchy();
        const Vector3 start = isOut ? (*gift)->Position() : anims.Board().Coordinate2WordPos(at);
        if (const EraseAnim flight = anims.FlyToTargetWidget(*given, false, start, 0)) flight->Play();
    }));
}

void Trail(AnimStage& stage, std::string_view effect, Vector3 from, Vector3 to, float afterglow) {
    if (!stage.mapBoard()) return;
    SceneObject& spark = stage.Lend(effect, from.XY());
    const Vector3 handle{(from.x + to.x) / 2, from.y + 0.7f * (to.y - from.y), to.z};
    stage.Begin()
        ->Append(TransformTween::PathLocal(*spark.transform, {handle, to}, TrailSeconds(from, to),
                                           engine::PathKind::CatmullRom))
        ->AppendInterval(afterglow)
        ->AppendCall([&stage, spark = Weak(&spark)] { stage.GiveBack(spark); });
}

struct Throw {
    std::string_view sound, effect;  // at the giver
    std::string_view landingSound, landingEffect;
    bool jumpsForGame = true;  // the game's player hears the jump too
    bool toCurtain = false;
};

Ref<engine::Sequence> Carry(AnimStage& stage, SceneObject& copy, ZElementName item, Ref<engine::Tween> move,
                            float height) {
    const auto steps = stage.Begin()->Append(move);
    auto* icon = copy.Get<ZEraseFlyElement>();
    if (!icon) return steps;
    icon->SetElement(*ZEraseElementFactory::Create(item));
    return steps->Join(icon->FlyUpWithDuration(move->Duration(), height));
}

ZPredefinedAnim::Flight ThrowItem(AnimStage& stage, ZEraseElement& giver, Vector3 end, ZElementName item,
                                  const Throw& how) {
    if (stage.IsHeadless()) return {};
    const ZCoordinate at = giver.coordinate();
    const int segments = FlightSegments(MiddleOf(at), end, Timing().Collection_Fly_Seg, 60);
    const float seconds = SecondsOf(segments), airborne = seconds - 0.16f;
    const auto fly = [=, &stage, kind = giver.name()](SceneObject& copy) {
        const float height = 256 * static_cast<float>(segments) / 40;
        const auto steps = Carry(stage, copy, item, TransformTween::MoveLocal(*copy.transform, end, airborne), height);
        if (how.toCurtain) {
            // It shrinks as if for the whole time, but is gone before that.
            const float size = engine::Lerp(1, 0.6f, Eased(EaseKind::OutSine, airborne / seconds));
            steps->Join(
                TransformTween::Scale(*copy.transform, Vector3::One() * size, airborne)->Ease(EaseKind::OutSine));
            ZEventManager::Instance().Send(GameEvents::CurtainRopeAnimEvent::Create(kind, seconds));
        }
        how.jumpsForGame ? stage.PlayAudio("m_drop_jump") : stage.SendSound("m_drop_jump");
    };
    const auto steps = stage.Begin()->AppendCall([=, &stage, giver = Ref(&giver)] {
        if (!how.toCurtain) stage.ReleaseElementView(*giver);
        stage.PlayAudio(how.sound);
        stage.FxWithDuration(how.effect, at, 1);
        stage.FxWithDuration("fx_fly_target", at, how.toCurtain ? airborne : seconds + 0.1f, 0, fly);
    });
    steps->InsertCall(seconds - 0.24f, [=, &stage] {
        stage.FxWithDuration(how.landingEffect, end.XY(), 2);
        stage.PlayAudio(how.landingSound);
    });
    return {Unit(steps), segments};
}

}  // namespace

// To the display

EraseAnim ZPredefinedAnim::FlyToTarget(ZEraseElement& element, bool removeOldView, float delay) {
    return FlyToTarget(element, removeOldView, {}, delay);
}

EraseAnim ZPredefinedAnim::FlyToTarget(ZEraseElement& element, bool removeOldView, Vector3 start, float delay) {
    if (IsHeadless() || !gameUI()) return {};
    const Way way = WayToCounter(*this, element, 1600, 0.8f, 1.2f);
    const float height = element.name() == ZElementName::PLANT   ? 100
                         : element.name() == ZElementName::TOWEL ? 200
                                                                 : 128;
    const float scale = gameUI()->GetTargetSize(way.target).y / (height * Board().contentScale());
    const auto fly = [=, this, piece = Ref(&element)](SceneObject& copy) {
        copy.transform->SetLocalScale({scale, scale, 1});
        FlyCopy(*this, *piece, *copy.transform, way, 512 * Board().contentScale(),
                Lift<ZEraseFlyElement>(copy, *piece, way.seconds));
    };
    return TakeOff(*this, element, removeOldView, start, delay, "fx_fly_target", way.seconds + 0.04f, nullptr, fly);
}

// One camera sees the board and the widgets, so the copy starts at the very place in the world.
EraseAnim ZPredefinedAnim::FlyToTargetWidget(ZEraseElement& element, bool removeOldView, Vector3 start, float delay) {
    if (IsHeadless() || !gameUI()) return {};
    if (start == Vector3()) start = Board().Coordinate2WordPos(element.coordinate());  // not the container
    const Way way = WayToCounter(*this, element, 1, 0.4f, 0.4f);
    const auto fly = [=, this, piece = Ref(&element)](SceneObject& copy) {
        FlyCopy(*this, *piece, *copy.transform, way, 0.7f, Lift<ZEraseFlyElementKit>(copy, *piece, way.seconds));
    };
    return TakeOff(*this, element, removeOldView, start, delay, "FlyTargetUI", way.seconds + 0.04f,
                   gameUI()->GetAnchor(IGameDisplay::Anchor::FlyTargetContainer), fly);
}

EraseAnim ZPredefinedAnim::FlyToTarget(ZEraseElement& element, bool removeOldView, Vector3 start,
                                       std::string_view effect) {
    if (IsHeadless() || !gameUI()) return {};
    const Way way = WayToCounter(*this, element, 1500, 1, 1.5f);
    const auto fly = [this, way](SceneObject& copy) {
        const Vector3 from = copy.transform->Position();
        const Vector3 top{(from.x + way.end.x) / 2, from.y + way.distance / 2};
        Begin()
            ->Append(ZEraseTweenExtension::DoBezier(*copy.transform, top, way.end, way.seconds - 0.2f, inWorld))
            ->AppendCall([] { PlayAudio("m_target_collect"); })
            ->AppendCall(way.arrive);
    };
    return TakeOff(*this, element, removeOldView, start, 0, std::string(effect), way.seconds + 2, nullptr, fly);
}

EraseAnim ZPredefinedAnim::Collection1FlyToTarget(ZEraseElement& element, bool removeOldView, Vector3 start,
                                                  float delay) {
    if (IsHeadless() || !gameUI()) return {};
    const Way way = WayToCounter(*this, element, 1600, 0.8f, 1.2f);
    const auto fly = [this, way, piece = Ref(&element)](SceneObject& copy) {
        const Vector2 end = way.end.XY() + Vector2{0.4f, 0.3f} * Board().contentScale();
        Begin()
            ->Insert(0.8f, ZEraseTweenExtension::DOMove(*copy.transform, end, way.seconds))
            ->AppendCall([this, way, copy = Weak(&copy)] {
                if (gameUI()) gameUI()->PlayTargetCollect(way.target);
                PlayAudio("m_target_collect");
                FxWithDuration("FX_ts_A_MG", Vector2(), 2, 0,
                               [way](SceneObject& fx) { fx.transform->SetPosition(way.end); });
                GiveBack(copy);
                way.arrive();
            });
        if (auto* carrier = copy.Get<ZEraseFlyCollection1Element>()) {
            carrier->SetNormalElement(*piece);
            carrier->FlyCollectWithDuration(2, way.seconds, 512);
        }
    };
    return TakeOff(*this, element, removeOldView, start, delay, "fx_fly_collection1", 0, nullptr, fly);
}

EraseAnim ZPredefinedAnim::Collection1Collect(ZEraseElement& element, float delay, bool, int) {
    if (IsHeadless()) return {};
    PlayAudio("m_drop_collect");
    if (NeedFlyTarget(element.name())) {
        const ZEraseElementView* view = ViewOf(element);
        return Collection1FlyToTarget(element, true, view ? view->transform->Position() : Vector3(), delay);
    }
    const auto steps = Begin();
    AppendCommonErase(element, *steps).AppendEraseFx(element).AppendIncreaseTarget(element, steps.Get());
    return Unit(steps);
}

EraseAnim ZPredefinedAnim::FlyToCurrency(ZEraseElement& element) {
    if (IsHeadless() || !gameUI()) return {};
    const Vector3 from = Board().Coordinate2WordPos(element.coordinate());
    const Vector3 end = gameUI()->GetFestivalCurrencyPosition();
    const float seconds = std::clamp(Distance(from, end) / 1500, 0.6f, 1.0f);
    const auto fly = [=, this, piece = Ref(&element)](SceneObject& copy) {
        copy.transform->SetLocalScale({60.000004f, 60.000004f, 1});
        const auto steps = Begin();
        steps->Append(ZEraseTweenExtension::DoBezier(*copy.transform, {from.x, end.y}, end, seconds, inWorld));
        if (auto* icon = copy.Get<ZEraseFlyElement>()) {
            icon->SetCurrencyElement(*piece);
            steps->Join(icon->FlyUpWithDuration(seconds, 2.56f));
        }
        steps->AppendCall([this, piece] {
            if (gameUI()) gameUI()->PlayCurrencyCollect();
            PlayAudio("m_collect_candy");
            IncreaseCurrencyDisplay(*piece);
        });
    };
    return TakeOff(*this, element, false, {}, 0, "fx_fly_target", seconds, nullptr, fly);
}

EraseAnim ZPredefinedAnim::PlayFlyToTarget(ZEraseElement& medicalKit) {
    return IsHeadless() ? nullptr : PopOut(*this, medicalKit, &medicalKit, "fx_medicalkit", [] { return true; });
}

EraseAnim ZPredefinedAnim::BreadCollect(ZEraseElement& machine) {
    if (IsHeadless()) return {};
    const Ref<ZEraseElement> bread = ZEraseElementFactory::Create(ZElementName::BREAD);
    bread->SetCoordinate(machine.coordinate());
    return PopOut(*this, machine, bread, "fx_bread", [this] { return NeedCollectTarget(ZElementName::BREAD); });
}

// The bonus run

EraseAnims ZPredefinedAnim::BonusModeTurnSpecial(ZEraseElement& old, ZEraseElement& made, float delay) {
    using enum IGameDisplay::Anchor;
    if (IsHeadless() || !gameUI()) {
        ReplaceView(old, made);
        return {};
    }
    const bool isTimed = runtimeData() && runtimeData()->mode() == ZMapMode::TIME;
    const Vector3 from = AnchorOnBoard(isTimed ? limitLabelTime : limitLabelMove), to = MiddleOf(made.coordinate());
    const auto steps = Begin()->InsertCall(delay, [=, this] {
        AudioFacade::PlayAudioByMetaMusicName("stepsToFlyCoin", 0, {}, 0);
        Trail(*this, "FX_jiesuan_tuowei", from, to, 5);
    });
    return {
        Unit(steps->AppendInterval(TrailSeconds(from, to))->AppendCall([=, this, old = Ref(&old), made = Ref(&made)] {
            FxWithDuration("fx_tihuan_baozha", to.XY(), 2);
            ReplaceView(*old, *made);
        }))};
}

EraseAnim ZPredefinedAnim::PlayShineToPosition(ZEraseElement& element, float delay) {
    if (IsHeadless() || !gameUI()) return {};
    const Vector3 from = MiddleOf(element.coordinate()), to = AnchorOnBoard(IGameDisplay::Anchor::coinTargetIcon);
    TweenDelay([=, this] { Trail(*this, "FlyCoin", from, to, 0); }, delay);
    return {};
}

// Across the board

ZPredefinedAnim::Flight ZPredefinedAnim::CollectionGen(ZEraseElement& generator, ZCoordinate target,
                                                       ZElementName item) {
    return ThrowItem(*this, generator, MiddleOf(target), item,
                     {"m_drop_basket", "FX_collection_gen", "m_drop_landing", "FX_tishi"});
}

ZPredefinedAnim::Flight ZPredefinedAnim::GiftBox(ZEraseElement& box, ZCoordinate target, ZElementName item) {
    return ThrowItem(*this, box, MiddleOf(target), item, {"m_gift_box", "FX_gift_1", "m_combine", "fx_tihuan_baozha"});
}

ZPredefinedAnim::Flight ZPredefinedAnim::FlyToTargetPoint(ZEraseElement& generator, ZCoordinate target,
                                                          ZElementName item) {
    return ThrowItem(*this, generator, MiddleOf(target), item,
                     {"m_gift_box", "FX_gift_1", "m_combine", "fx_tihuan_baozha", false});
}

ZPredefinedAnim::Flight ZPredefinedAnim::CurtainFlyAnim(ZEraseElement& element, Vector3 end, ZElementName item) {
    return ThrowItem(*this, element, end, item,
                     {.landingSound = "m_combine", .jumpsForGame = false, .toCurtain = true});
}

EraseAnim ZPredefinedAnim::FlyToCurtain(ZEraseElement& element, ZEraseCurtainElement& curtain) {
    const auto* view = ViewOf<ZEraseCurtainElementView>(curtain);
    return view ? CurtainFlyAnim(element, view->_flyToPos, element.name()).anim : nullptr;
}

float ZPredefinedAnim::BubbleMachineErase(ZEraseElement& machine, ZEraseMap&, std::span<ZEraseElement* const> targets) {
    if (IsHeadless()) return 0;
    if (const Weak view = ViewOf<ZEraseBubbleMachineView>(machine)) {
        const auto showLevel = [piece = Ref(&machine)] {
            auto* shown = ViewOf<ZEraseBubbleMachineView>(*piece);
            if (shown) shown->ShowLevel(piece->GetCommonValue(ZEraseElement::CommonIntKey::LEVEL));
        };
        if (machine.GetCommonValue(ZEraseElement::CommonIntKey::LEVEL) == 3) {
            view->PlayAnimation("BubbleMachine_Trigger2", showLevel);
        } else {
            view->PlayAnimation("BubbleMachine_Trigger1");
            showLevel();
            PlayAudio("m_bubblemaker_water");
        }
    }

    const std::vector<ZCoordinate>& nozzles = machine.GetCoordinates();
    float seconds = 0;  // the first bubble's, for all
    for (size_t i = 0; i < targets.size() && !nozzles.empty(); ++i) {
        const Ref target = targets[i];
        if (!target) continue;
        const ZCoordinate from = nozzles[i % nozzles.size()];
        const Vector3 end = MiddleOf(target->coordinate());
        if (seconds == 0) seconds = SecondsOf(FlightSegments(MiddleOf(from), end, Timing().Bubble_Fly_Seg, 70));
        FxWithDuration("fx_fly_target", from, seconds + 0.05f, 0, [=, this](SceneObject& copy) {
            auto move = ViewOf(*target) ? ZEraseTweenExtension::DoElementChase(*copy.transform, *target, seconds)
                                        : TransformTween::MoveLocal(*copy.transform, end, seconds);
            Carry(*this, copy, ZElementName::BUBBLE, std::move(move), 256);
            PlayAudio("m_drop_jump");
        });
    }
    if (seconds > 0) PlayAudio("m_bubblemaker_bubble");
    return seconds;
}

}  // namespace game
