#include "puzzle/view/anim/AnimTerms.h"
#include "puzzle/view/effects/LoadUtil.h"
#include "puzzle/view/pools/ZEraseElementPool.h"

namespace game {
namespace {

bool IsShoved(ZElementGroup group) {
    using enum ZElementGroup;
    return group == NORMAL || group == COIN || group == TIRE || group == JAM_BAG;
}

void PlayTrigger(const ZEraseElement& special, float seconds) {
    if (ZEraseElementView* view = ViewOf(special)) view->PlayTriggerAnim(seconds);
}

void ShowSuperBombCharging(Transform& parent, Vector3 world, float seconds) {
    constexpr auto name = "SUPER_BOMB_CREAT";
    const auto play = [world](FrameAnim::FrameAnimation* animation) {
        animation->transform->SetPosition(world);
        match3::tools::LoadUtil::PlayAnimation(*animation->sceneObject, name);
        animation->Play();
    };
    ZEraseElementPool::Instance().GetFrameAnimTemplate(name, &parent, {}, {}, play, {}, seconds);
}

void ShootRay(AnimStage& stage, ZCoordinate from, ZCoordinate target, float delay, float flight, float explosion) {
    stage.FxWithDuration("fx_erase_color_tail", from, flight + 1, delay, [=, &stage](SceneObject& ray) {
        stage.Begin()->Append(TransformTween::MoveLocal(*ray.transform, MiddleOf(target), flight));
    });
    stage.FxWithDuration("FX_ts_A", target, explosion - delay - flight, delay + flight);
    stage.FxWithDuration("FX_ts_D", target, 1, explosion);
    stage.FlashCellGround(target, explosion);
}

}  // namespace

void ZPredefinedAnim::PushCell(ZCoordinate cell, Vector2 force, float delay) {
    const ZEraseCell* place = eraseMap() ? eraseMap()->GetCell(cell) : nullptr;
    const ZEraseElement* top = place ? place->GetTopElement(ZElementLayer::OBJECT) : nullptr;
    if (!top || top->layer() != ZElementLayer::OBJECT || !IsShoved(top->group())) return;
    const ZEraseElementView* view = ViewOf(*top);
    if (!view || !view->body()) return;
    KillHintBounce(view->root());
    view->body()->AddForce(force, delay);
}

void ZPredefinedAnim::BombAreaPush(ZCoordinate center, int range, float force, float speed, float delay) {
    if (!eraseMap() || range < 1) return;
    const auto reach = static_cast<float>(range);
    for (const ZEraseCell* cell : eraseMap()->Cells()) {
        const Vector2 offset = AsVector(cell->coordinate() - center);
        const float distance = offset.Length();
        if (distance > reach) continue;
        PushCell(cell->coordinate(), offset.Normalised() * (reach - distance) * force,
                 distance / reach * speed + delay);
    }
}

void ZPredefinedAnim::LinePush(ZCoordinate start, ZDirection direction, int length, float speed, int range, float force,
                               float delay, bool includeStart) {
    if (!eraseMap()) return;
    const Vector2 ahead = ZEraseDefine::DirectionToVec(direction);
    for (const ZEraseCell* cell : eraseMap()->Cells()) {
        const Vector2 offset = AsVector(cell->coordinate() - start);
        const float steps = Dot(offset, ahead);
        const Vector2 aside = offset - ahead * steps;
        if (steps < (includeStart ? 0 : 1) || steps > static_cast<float>(length)) continue;
        if (aside == Vector2()) {
            PushCell(cell->coordinate(), ahead * force, steps * speed + delay);
        } else if (aside.Length() <= static_cast<float>(range)) {
            PushCell(cell->coordinate(), aside.Normalised() * force / 2, steps * speed + std::max(0.0f, delay - 0.2f));
        }
    }
}

EraseAnims ZPredefinedAnim::BombErase(ZEraseElement& bomb, Cells blasted) {
    if (IsHeadless()) return {};
    const auto steps =
        Begin()->AppendCall([this, bomb = Ref(&bomb), area = std::vector(blasted.begin(), blasted.end())] {
            const ZSegmentConfig& timing = Timing();
            const ZCoordinate at = bomb->coordinate();
            const float delay = SecondsOf(timing.BOMB_ERASE_DELAY);
            PlayAudio("m_double_bomb");
            FxWithDuration("Fx_baozha", at, 1);
            BombAreaPush(at, timing.PUSH_BOMB_AREA, timing.PUSH_BOMB_FORCE, timing.PUSH_BOMB_SPEED, delay);
            FlashCellGround(at, delay);
            for (ZCoordinate cell : area) {
                const Vector2 offset = AsVector(cell - at);
                const float ring = std::max(std::abs(offset.x), std::abs(offset.y));
                FlashCellGround(cell, delay + SecondsOf(timing.BOMB_ERASE_GAP_SEG) * ring);
            }
        });
    AppendEraseFx(bomb, steps.Get()).AppendCommonErase(bomb, *steps);
    return {Unit(steps)};
}

EraseAnims ZPredefinedAnim::SuperBombErase(ZEraseElement& center, ZEraseElement& other, Cells blasted) {
    if (IsHeadless()) return {};
    const float delay = SecondsOf(Timing().BOMB_ERASE_SUPER_BOMB_DELAY);
    const ZCoordinate at = center.coordinate();
    const auto steps = Begin()->AppendCall([=, this, center = Ref(&center), other = Ref(&other)] {
        const ZEraseElementView* view = ViewOf(*center);
        ShowSuperBombCharging(Board().currentMapGrid().effectRoot(),
                              view ? view->transform->Position() : Board().Coordinate2WordPos(at), delay);
        ReleaseElementView(*center);
        ReleaseElementView(*other);
    });
    steps->InsertCall(delay, [=, this, area = std::vector(blasted.begin(), blasted.end())] {
        const ZSegmentConfig& timing = Timing();
        Board().currentMapGrid().ShakeBoard();
        FxWithDuration("FX_baozha_C", at, 4);
        BombAreaPush(at, timing.PUSH_DOUBLE_BOMB_AREA, timing.PUSH_BOMB_FORCE, timing.PUSH_BOMB_SPEED,
                     timing.PUSH_DOUBLE_BOMB_WAIT);
        FlashCellGround(at, delay);
        for (ZCoordinate cell : area)
            FlashCellGround(cell, delay + SecondsOf(timing.BOMB_ERASE_GAP_SEG) * AsVector(cell - at).Length());
    });
    return {Unit(steps->InsertCall(delay + 0.4f, [] { PlayAudio("m_double_bomb"); }))};
}

EraseAnim ZPredefinedAnim::SmallCrossErase(ZEraseElement& square) {
    return After(0, [this, square = Ref(&square)] {
        using enum ZDirection;
        const ZCoordinate at = square->coordinate();
        PlayTrigger(*square, 0);
        FlashCellGround(at);
        PlayAudio("m_cross_1");
        FxWithDuration("fx_shizi_A", at, 4);
        for (ZDirection side : {LEFT, TOP, RIGHT, BOTTOM}) {
            const ZCoordinate twoSteps = ZCoordinate::Step(side) * 2;
            FlashCellGround(at + side);
            PushCell(at + twoSteps, AsVector(twoSteps) * Timing().PUSH_SQUARE_FORCE, 0);
        }
    });
}

EraseAnim ZPredefinedAnim::SquareErase(ZEraseElement& square) {
    return After(0, [this, square = Ref(&square)] { FxWithDuration("fx_shizi_A", square->coordinate(), 4); });
}

EraseAnim ZPredefinedAnim::Square3x3Erase(ZEraseElement& square) {
    return After(0, [this, square = Ref(&square)] {
        const ZCoordinate at = square->coordinate();
        FxWithDuration("fx_shizi_C", at, 4);
        BombAreaPush(at, Timing().PUSH_3x3SQUARE_AREA, Timing().PUSH_3x3SQUARE_FORCE, Timing().PUSH_BOMB_SPEED, 0);
        for (ZDirection side : ZEraseDefine::ALL_DIRS_BOX) FlashCellGround(at + side);
    });
}

EraseAnims ZPredefinedAnim::FullScreenErase(ZEraseElement& from, ZEraseElement& to) {
    if (IsHeadless()) return {};
    const auto charge = [this, at = from.coordinate()](auto&) {
        PlayAudio("m_color_color");
        FxWithDuration("FX_ts_C", at, 11);
    };
    const auto shake = [this](SceneObject*) { Board().currentMapGrid().ShakeBoard(); };
    Whirl(from, to, ZEraseDefine::FullScreen, SecondsOf(Timing().FULLSCREEN_DELAY), 0, charge, shake);
    return {After(0, [this, from = Ref(&from), to = Ref(&to)] {
        ReleaseElementView(*from);
        ReleaseElementView(*to);
    })};
}

EraseAnims ZPredefinedAnim::MagicErase(ZEraseElement& center, ZEraseElement& magic, Cells targets, Ticks delays,
                                       Ticks rayTimes, int exploreTime, int color) {
    if (targets.empty()) ReleaseElementView(magic);
    if (IsHeadless() || targets.empty()) return {};
    if (delays.size() < targets.size() || rayTimes.size() < targets.size())
        throw std::invalid_argument("Each target of a colour special needs a delay and a ray time");

    const ZCoordinate at = center.coordinate();
    const float seconds = SecondsOf(exploreTime);
    const auto steps = Begin()->AppendCall([=, this, center = Ref(&center), magic = Ref(&magic)] {
        PlayTrigger(*center, seconds);
        if (magic != center) PlayTrigger(*magic, seconds);
        FxWithDuration("fx_ts_B", at, seconds);
        PlayAudio("m_color_erase");
    });
    for (size_t i = 0; i < targets.size(); ++i) {
        steps->AppendCall([=, this, target = targets[i], delay = SecondsOf(delays[i]),
                           flight = SecondsOf(rayTimes[i])] {
            const ZEraseElement* piece = eraseMap() ? eraseMap()->GetElement(target, ZElementLayer::OBJECT) : nullptr;
            if (piece && piece->color() == color) ShootRay(*this, at, target, delay, flight, seconds);
        });
    }
    return {Unit(steps->InsertCall(seconds, [=, this, magic = Ref(&magic)] {
        FxWithDuration("fx_baozha_light", at, 3);
        ReleaseElementView(*magic);
        PlayAudio("m_combo_1");
    }))};
}

}  // namespace game
