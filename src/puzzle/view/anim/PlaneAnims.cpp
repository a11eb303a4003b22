#include "puzzle/flow/handlers/Handlers.h"
#include "puzzle/flow/messages/ZPatternHelper.h"
#include "puzzle/flow/targeting/ZMapPickeUtil.h"
#include "puzzle/view/anim/AnimTerms.h"
#include "puzzle/view/effects/EffectParts.h"
#include "puzzle/view/effects/WindAnimPlayer.h"

namespace game {
namespace {

constexpr float planeScale = 1.05f;

// For the updates of a flight: body and shadow point along the last step.
AnimStage::Action FaceForward(SceneObject& flier) {
    return [plane = Weak(flier.Get<ZErasePlaneElement>()), last = flier.transform->LocalPosition()]() mutable {
        if (!plane || !plane->main) return;
        const Vector3 step = plane->transform->LocalPosition() - last;
        if (step.XY().Length() < 0.01f) return;
        last += step;
        plane->main->SetAngles({0, 0, engine::Atan2(step.y, step.x) * engine::RadiansToDegrees});
        if (plane->shadow) plane->shadow->SetRotation(plane->main->Rotation());
    };
}

Ref<engine::Sequence> RiseAndSink(Transform& flier, float highest, float seconds, EaseKind up, EaseKind down) {
    return engine::Sequence::Make()
        ->Append(TransformTween::Scale(flier, Vector3::One() * highest, 0.4f * seconds)->Ease(up))
        ->Append(TransformTween::Scale(flier, Vector3::One() * planeScale, 0.6f * seconds)->Ease(down));
}

// Clockwise and ever tighter, until it points at the target; then straight there.
std::vector<Vector3> LoopTowards(Vector3 from, float degrees, Vector3 target) {
    std::vector<Vector3> points;
    for (float turn = 2.05f;; turn += 0.05f) {
        const Vector3 ahead = Quaternion::Euler(0, 0, degrees) * Vector3::Right();
        points.push_back(from += ahead * 15);
        if (points.size() > 180 || (points.size() >= 48 && Dot((target - from).Normalised(), ahead) >= 0.94f)) break;
        degrees -= std::min(5.0f, turn);
    }
    points.push_back(target);
    return points;
}

Ref<engine::Sequence> Swing(SceneObject& hammer, Vector3 rest, Vector2 strike, Ref<engine::Sequence> steps) {
    constexpr float travel = 0.303f;
    const Transform* child = hammer.transform->Find("fx_chuizi");
    const Weak<SceneObject> hit = child ? child->sceneObject : nullptr;
    if (hit) hit->SetActive(false);
    // For a hammer that is a flip book; one with a clip has begun it by now.
    hammer.Send("Reset");
    hammer.Send("SetPlayState", true);

    Transform& moved = *hammer.transform;
    moved.SetPosition(rest);
    return steps->Append(ZEraseTweenExtension::DOMove(moved, strike, travel))
        ->Join(TransformTween::Scale(moved, Vector3::One() * 1.35f, travel))
        ->InsertCall(0.6f, [hit] { hit ? hit->SetActive(true) : void(); })
        ->Insert(1.4f, TransformTween::Move(moved, rest, travel));
}

ZCoordinate AimAt(const ZEraseMap* map, ZCoordinate cell) {
    const ZEraseElement* piece = map ? map->GetElement(cell, ZElementLayer::OBJECT) : nullptr;
    return IsNamed(piece, ZElementName::DISH) ? piece->coordinate() : cell;
}

void Impact(AnimStage& stage, std::string_view effect, ZCoordinate cell) {
    stage.PlayAudio("m_cross_2");
    stage.FxWithDuration(effect, cell, 2);
    stage.FlashCellGround(cell);
}

void Retarget(ZPredefinedAnim& anims, ZEraseElement& square, ZEraseFlow& flow, SceneObject& plane,
              engine::Tween& flight) {
    const auto targets =
        ZMapPickeUtil::GetRocketTarget(flow.runtime(), flow.eraseMap(), false, 1, ZEraseDefine::SquareBase);
    if (targets.empty()) return;
    flight.Kill();

    const Ref<ZEraseFlow> held = &flow;
    const ZCoordinate target = targets.front();
    const int segments = ZMapPickeUtil::CalculateSquareFlyTime(plane.transform->LocalPosition(), MiddleOf(target));
    ZEraseMsgResponse rsp;
    rsp.Animate(anims.FlyPlane(square, handlers::PLANE_EFFECT, target, flow, segments, -1, &plane));
    rsp.RocketTarget(target, segments).BlockCell(target, segments);
    flow.PlayRsp(rsp);
    flow.InsertMsgsToTimeline({ZPatternHelper::EraseSquareSquare_SingleCell(target, segments)});
}

}  // namespace

EraseAnim ZPredefinedAnim::FlyPlane(ZEraseElement& square, std::string_view effect, ZCoordinate target,
                                    ZEraseFlow& flow, int segments, int index, SceneObject* flying) {
    if (IsHeadless() || target == ZCoordinate::invalid) return {};
    return After(0, [=, this, square = Ref(&square), effect = std::string(effect), target = AimAt(eraseMap(), target),
                     flow = Weak(&flow), flying = Weak(flying)] {
        if (flow) SquareFly(*square, effect, target, *flow, SecondsOf(segments), index, flying);
    });
}

void ZPredefinedAnim::SquareFly(ZEraseElement& square, std::string_view effect, ZCoordinate target, ZEraseFlow& flow,
                                float seconds, int index, SceneObject* flying) {
    seconds -= 0.12f;
    const auto fly = [=, this, square = Ref(&square), flow = Weak(&flow)](SceneObject& plane) {
        flow ? DoFly(*square, target, *flow, plane.transform->LocalPosition(), seconds, index, plane)
             : GiveBack(&plane);
    };
    flying ? fly(*flying) : LendLater(0.05f, effect, square.coordinate().ToMapPosition(), fly);
}

void ZPredefinedAnim::DoFly(ZEraseElement& square, ZCoordinate target, ZEraseFlow& flow, Vector3 from, float seconds,
                            int index, SceneObject& plane) {
    const float wait = SecondsOf(Timing().Square_Plane_Launch_Wait);
    const float climb = index < 0 ? 0 : SecondsOf(Timing().Super_Square_Fly_Time);
    const Vector3 launch = from + ToVector3(index < 0 ? Vector2() : ZEraseDefine::Super_Square_Fly_Offset.at(index));
    const Vector3 end = MiddleOf(target), control = SquareFlyCurve(launch.XY(), end.XY());

    Transform& moved = *plane.transform;
    moved.SetLocalScale(Vector3::One() * planeScale);
    moved.SetLocalPosition(from);
    if (auto* parts = plane.Get<ZErasePlaneElement>()) {
        if (parts->main) parts->main->SetAngles({0, 0, 52});
        parts->SetShadow(seconds);
        parts->PlayLaunch();
    }

    const auto flight = Begin()->AppendInterval(wait)->Append(TransformTween::MoveLocal(moved, launch, climb));
    flight->Append(
        ZEraseTweenExtension::DoBezier(moved, control, end, seconds - wait - climb, launch, engine::Space::Self)
            ->Ease(EaseKind::InQuad));
    flight->Insert(wait, RiseAndSink(moved, 1.5f, seconds - wait, EaseKind::OutQuad, EaseKind::OutQuad));
    flight->OnUpdate(FaceForward(plane))->OnComplete([this, target, plane = Weak(&plane)] {
        Impact(*this, "fx_shizi_baozha", target);
        GiveBack(plane);
    });

    const auto check = [=, this, square = Ref(&square), flow = Weak(&flow), plane = Weak(&plane)] {
        if (!flow || !plane || IsHeadless() || !flight->IsAlive() || flow->eraseMap().GetTopElement(target)) return;
        Retarget(*this, *square, *flow, *plane, *flight);
    };
    TweenDelay(check, Timing().Square_Check_Point * seconds);
}

Vector3 ZPredefinedAnim::SquareFlyCurve(Vector2 start, Vector2 end) {
    const float shortest = Timing().Square_Plane_Fly_Angle2, longest = Timing().Square_Plane_Fly_Angle1;
    const float distance = Distance(start, end);
    const float share = (distance / ZEraseDefine::CELL_SIZE - 1) / (ZEraseDefine::MAP_MAX_DISTANCE - 1);
    const float degrees = std::clamp(std::fmod(shortest + (longest - shortest) * share, 90.0f), 15.0f, 80.0f);
    const float height = engine::Tan(degrees / engine::RadiansToDegrees) * distance / 2;

    const Vector2 way = (start - end).Normalised();
    const Vector2 aside = way.y == 0 ? Vector2::Up() : Vector2{way.y, -way.x} * (way.y < 0 ? -1 : 1);
    return ToVector3((start + end) / 2 + aside * height);
}

EraseAnim ZPredefinedAnim::FlyTarget(ZEraseElement& from, ZEraseElement& to, std::string_view animation,
                                     ZCoordinate target, ZEraseFlow&) {
    if (IsHeadless() || target == ZCoordinate::invalid) return {};
    target = AimAt(eraseMap(), target);
    const float wait = SecondsOf(Timing().Square_Plane_Launch_Wait2);
    const float seconds = SecondsOf(Timing().Square_Plane_Seg) - wait;
    const auto fly = [=, this](FrameAnim::WindAnimPlayer& wind) {
        Begin()
            ->Append(TransformTween::MoveLocal(*wind.transform, MiddleOf(target), seconds)->Ease(EaseKind::InSine))
            ->Join(RiseAndSink(*wind.transform, 1.55f, seconds, EaseKind::OutCubic, EaseKind::InCubic));
    };
    Whirl(from, to, animation, seconds, wait, fly,
          [this, target](SceneObject*) { Impact(*this, "fx_dj_daodan_boom", target); });
    return Unit(Begin());
}

EraseAnim ZPredefinedAnim::Hammer(ZCoordinate cell, float seconds) {
    if (!gameUI()) return {};
    const auto swing = [this, cell](SceneObject& hammer) {
        const Vector3 handle = Board().Coordinate2WordPos(cell + ZCoordinate::Bottom);
        Swing(hammer, gameUI() ? gameUI()->GetHummerPos() : handle, handle.XY(), Begin());
    };
    return After(0, [=, this] {
        Transform* parent = gameUI() ? gameUI()->GetAnchor(IGameDisplay::Anchor::Hummer) : nullptr;
        FxWithDuration("HummerAnim", cell, seconds + 1, 0, swing, {}, parent, true);
        PlayAudio("m_one_erase");
    });
}

ZPredefinedAnim::Strike ZPredefinedAnim::EnergySpade(ZEraseFlow&, ZCoordinate cell) {
    if (IsHeadless() || !gameUI()) return {};
    constexpr float seconds = 2;
    cell = AimAt(eraseMap(), cell);
    const float prepare = gameUI()->energyPrepareTime();
    const Vector3 start = ToVector3(AnchorOnBoard(IGameDisplay::Anchor::EnergyPos).XY());
    const auto fly = [=, this](SceneObject& rocket) {
        rocket.transform->SetLocalPosition(start);
        auto* parts = rocket.Get<ZErasePlaneElement>();
        if (parts) parts->SetShadow(seconds);
        const auto points = LoopTowards(start, parts && parts->main ? parts->main->Angles().z : 0, MiddleOf(cell));
        Begin()
            ->Append(TransformTween::PathLocal(*rocket.transform, points, seconds)->Ease(EaseKind::InSine))
            ->OnUpdate(FaceForward(rocket));
        PlayAudio("m_airplane_fly");
    };
    const auto order = [=, this] {
        FxWithDuration("FX_tishi", cell, seconds);
        PlayAudio("m_airplane_start");
        FxWithDuration("fx_energy_rocket", cell, seconds, prepare, fly,
                       [this, cell](SceneObject*) { Impact(*this, "fx_tihuan_baozha", cell); });
    };
    return {After(0, order), prepare + seconds};
}

}  // namespace game
