#include "puzzle/view/anim/AnimTerms.h"

namespace game {
namespace {

int CellsAlong(ZCoordinate offset, ZDirection direction) {
    const ZCoordinate step = ZCoordinate::Step(direction);
    return step.x != 0 ? (offset * step.x).x : (offset * step.y).y;
}

bool LeadsUp(ZDirection direction) {
    return direction == ZDirection::RIGHT || direction == ZDirection::TOP;
}

float RocketSeconds(float cells) {
    return SecondsOf(Timing().LINE_ERASE_GAP_SEG) * cells;
}

float RocketDelay() {
    return SecondsOf(Timing().LINE_ERASE_WAIT_SEG);
}

void TurnTo(SceneObject& effect, ZDirection direction) {
    const Vector2 ahead = ZEraseDefine::DirectionToVec(direction);
    effect.transform->SetLocalAngles({0, 0, engine::Atan2(ahead.y, ahead.x) * engine::RadiansToDegrees});
}

// A row or a column. The push on the first half takes in the middle.
struct Line {
    struct Half {
        ZDirection direction;
        ZCoordinate end;
    };

    static Line Row(ZCoordinate center, ZCoordinate left, ZCoordinate right) {
        return {center, {{{ZDirection::LEFT, left}, {ZDirection::RIGHT, right}}}, ZDirection::RIGHT};
    }
    static Line Column(ZCoordinate center, ZCoordinate up, ZCoordinate down) {
        return {center, {{{ZDirection::TOP, up}, {ZDirection::BOTTOM, down}}}, ZDirection::TOP};
    }

    ZCoordinate center;
    std::array<Half, 2> halves;
    ZDirection axis;
};

void PushAlong(ZPredefinedAnim& anims, const Line& line, int range, float delay) {
    for (bool isFirst = true; const auto& [direction, end] : line.halves) {
        anims.LinePush(line.center, direction, CellsAlong(end - line.center, direction), Timing().PUSH_LINE_SPEED,
                       range, Timing().PUSH_LINE_FORCE, delay, std::exchange(isFirst, false));
    }
}

// The middle flashes with the way down. The way up goes to the edge when its end lies in the first row or column.
void FlashAlong(AnimStage& stage, ZCoordinate center, ZDirection direction, ZCoordinate end, float delay) {
    if (!stage.eraseMap()) return;
    const bool isOpen = LeadsUp(direction) && CellsAlong(end, direction) < 1;
    for (const ZEraseCell* cell : stage.eraseMap()->Cells()) {
        const int steps = CellsAlong(cell->coordinate() - center, direction);
        if (cell->coordinate() != center + ZCoordinate::Step(direction) * steps) continue;
        if (steps >= (LeadsUp(direction) ? 1 : 0) && (isOpen || steps <= CellsAlong(end - center, direction)))
            stage.FlashCellGround(cell->coordinate(), delay + RocketSeconds(steps));
    }
}

// It stops at the near edge of its end. A rocket is turned to its way, and bursts there unless it has left the board.
void Launch(AnimStage& stage, std::string_view effect, ZCoordinate center, ZDirection direction, ZCoordinate end,
            float delay, bool isRocket) {
    if (!stage.mapBoard()) return;
    const float seconds = RocketSeconds(CellsAlong(end - center, direction));
    const Vector2 stop = end.ToMapPosition() - ZEraseDefine::DirectionToVec(direction) * (ZEraseDefine::CELL_SIZE / 2);
    const ZEraseMapGrid& grid = stage.Board().currentMapGrid();
    const ZCoordinate last = LeadsUp(direction) ? ZCoordinate{grid.width() - 1, grid.height() - 1} : ZCoordinate::zero;

    FlashAlong(stage, center, direction, end, delay);
    const float life = delay + seconds + Timing().LINE_ERASE_EFFECT_REMOVE_DELAY;
    stage.FxWithDuration(effect, center, life, 0, [=, &stage](SceneObject& shot) {
        if (isRocket) TurnTo(shot, direction);
        stage.Begin()->Insert(
            delay, ZEraseTweenExtension::DOLocalMove(*shot.transform, stop, seconds)->Ease(EaseKind::Linear));
    });
    if (isRocket && CellsAlong(end - last, direction) <= 0)
        stage.FxWithDuration(ZEraseDefine::fx_dj_daodan_b, stop, 1, delay + seconds);
}

EraseAnim Fire(AnimStage& stage, float delay, AnimStage::Action launch) {
    if (!stage.mapBoard()) return {};
    return Unit(
        stage.Begin()->AppendCall(std::move(launch))->InsertCall(delay, [] { AnimStage::PlayAudio("m_line_erase"); }));
}

EraseAnim RocketPair(AnimStage& stage, const Line& line, float delay, int color) {
    return Fire(stage, delay, [=, &stage] {
        for (const auto& [direction, end] : line.halves)
            Launch(stage, ZEraseDefine::GetRocketFxByColor(color), line.center, direction, end, delay, true);
    });
}

EraseAnims LineErase(ZPredefinedAnim& anims, ZEraseElement& piece, const Line& line, int color, bool removeView,
                     std::string effect) {
    if (anims.IsHeadless()) return {};
    const auto steps = anims.Begin()->AppendCall([=, &anims, piece = Ref(&piece)] {
        anims.FxWithDuration(effect, line.center, 4, 0,
                             [axis = line.axis](SceneObject& burst) { TurnTo(burst, axis); });
        if (removeView) anims.ReleaseElementView(*piece);
        PushAlong(anims, line, Timing().PUSH_LINE_AREA, Timing().PUSH_LINE_DELAY);
    });
    anims.AppendEraseFx(piece, steps.Get());
    return {Unit(steps), RocketPair(anims, line, RocketDelay(), color)};
}

EraseAnims LineBooster(ZPredefinedAnim& anims, ZCoordinate cell, ZDirection direction, int length, EraseAnim rocket) {
    const auto steps = anims.Begin()->AppendCall([=, &anims] {
        anims.LinePush(cell, direction, length, Timing().PUSH_LINE_SPEED, Timing().PUSH_LINE_AREA,
                       Timing().PUSH_LINE_FORCE, Timing().PUSH_LINE_DELAY, direction == ZDirection::TOP);
    });
    if (ZEraseElement* top = anims.eraseMap() ? anims.eraseMap()->GetTopElement(cell) : nullptr)
        anims.AppendEraseFx(*top, steps.Get());
    return {Unit(steps), std::move(rocket)};
}

}  // namespace

EraseAnim ZPredefinedAnim::RocketLineH(ZCoordinate center, ZCoordinate left, ZCoordinate right, float delay,
                                       int color) {
    return RocketPair(*this, Line::Row(center, left, right), delay, color);
}

EraseAnim ZPredefinedAnim::RocketLineV(ZCoordinate center, ZCoordinate up, ZCoordinate down, float delay, int color) {
    return RocketPair(*this, Line::Column(center, up, down), delay, color);
}

EraseAnims ZPredefinedAnim::LineHErase(ZEraseElement& element, ZCoordinate left, ZCoordinate right, int color,
                                       bool removeView, bool hasBomb, std::string_view effect) {
    return LineErase(*this, element, Line::Row(element.coordinate(), left, right), color, removeView,
                     std::string(hasBomb ? effect : ""));
}

EraseAnims ZPredefinedAnim::LineVErase(ZEraseElement& element, ZCoordinate up, ZCoordinate down, int color,
                                       bool removeView, bool hasBomb, std::string_view effect) {
    return LineErase(*this, element, Line::Column(element.coordinate(), up, down), color, removeView,
                     std::string(hasBomb ? effect : ""));
}

EraseAnims ZPredefinedAnim::LineCross(ZEraseElement& from, ZEraseElement& to, ZCoordinate left, ZCoordinate right,
                                      ZCoordinate up, ZCoordinate down) {
    if (IsHeadless()) return {};
    const Line row = Line::Row(from.coordinate(), left, right), column = Line::Column(from.coordinate(), up, down);
    const auto burst = [=, this, from = Ref(&from), to = Ref(&to)] {
        FxWithDuration(ZEraseDefine::fx_dj_daodan_b, row.center, 4, 0, [=, this](SceneObject&) {
            ReleaseElementView(*from);
            ReleaseElementView(*to);
        });
        for (const Line& line : {row, column})
            PushAlong(*this, line, Timing().PUSH_LINE_AREA, Timing().PUSH_LINE_DELAY);
    };
    return {After(0, burst), RocketPair(*this, row, RocketDelay(), -1), RocketPair(*this, column, RocketDelay(), -1)};
}

EraseAnims ZPredefinedAnim::ThreeLineErase(ZEraseElement& center, ZEraseElement& other, const ThreeLineEdges& edges,
                                           std::string_view animation) {
    if (IsHeadless()) return {};
    const ZCoordinate at = center.coordinate();
    const float wait = SecondsOf(Timing().LINE_ERASE_THREE_WAIT_SEG);
    const float charge = SecondsOf(Timing().LINE_ERASE_THREE_Anim_SEG);
    const auto release = [this, center = Ref(&center), other = Ref(&other)](auto&) {
        ReleaseElementView(*center);
        ReleaseElementView(*other);
    };
    Whirl(center, other, animation, charge + 0.04f, wait, release, {},
          [this, at] { FxWithDuration("fx_dj_daodan_loop", at, 2); });

    const auto fire = [this](const Line& line, int lane) {
        if (const EraseAnim rockets = RocketPair(*this, line, RocketDelay(), -1)) rockets->Play();
        PushAlong(*this, line, lane == 1 ? 0 : Timing().PUSH_THREE_LINE_AREA, Timing().PUSH_THREE_LINE_DEALY);
    };
    const auto blast = [=, this] {
        FxWithDuration("FX_QY_heng_bao", at, 2);
        for (int lane = 0; lane < 3; ++lane) {
            const ZCoordinate row = at + ZCoordinate{0, lane - 1}, column = at + ZCoordinate{lane - 1, 0};
            fire(Line::Row(row, {edges[0][lane], row.y}, {edges[1][lane], row.y}), lane);
            fire(Line::Column(column, {column.x, edges[3][lane]}, {column.x, edges[2][lane]}), lane);
        }
    };
    TweenDelay(blast, wait + charge);
    return {Unit(Begin())};
}

// Boosters

EraseAnim ZPredefinedAnim::RocketLineHProp(ZCoordinate center, ZCoordinate right, float delay) {
    return Fire(*this, delay,
                [=, this] { Launch(*this, "fx_dj_electric_saw", center, ZDirection::RIGHT, right, delay, false); });
}

EraseAnim ZPredefinedAnim::RocketLineVProp(ZCoordinate center, ZCoordinate up, float delay) {
    return Fire(*this, delay, [=, this] {
        const float crossing = RocketSeconds(static_cast<float>(Board().currentMapGrid().height()) + 0.5f);
        FxWithDuration("fx_dj_arrow_b", center, Timing().LINE_ERASE_EFFECT_REMOVE_DELAY + delay + crossing);
        Launch(*this, "fx_dj_arrow", center, ZDirection::TOP, up, delay, false);
    });
}

EraseAnims ZPredefinedAnim::LineHPropErase(ZCoordinate cell, ZCoordinate right) {
    if (IsHeadless()) return {};
    return LineBooster(*this, cell, ZDirection::RIGHT, (right - cell).x, RocketLineHProp(cell, right, RocketDelay()));
}

EraseAnims ZPredefinedAnim::LineVPropErase(ZCoordinate cell, ZCoordinate up) {
    if (IsHeadless()) return {};
    return LineBooster(*this, cell, ZDirection::TOP, (up - cell).y,
                       RocketLineVProp(cell + ZCoordinate::Bottom, up, RocketDelay()));
}

}  // namespace game
