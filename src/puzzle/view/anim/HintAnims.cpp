#include "engine/render/renderers/LineRenderer.h"
#include "puzzle/view/anim/AnimTerms.h"
#include "puzzle/view/effects/EffectParts.h"

namespace game {
namespace {

void Glow(const std::vector<Weak<SceneObject>>& flashes) {
    for (const Weak<SceneObject>& flash : flashes) {
        if (auto* light = flash ? flash->Get<ZEraseCellFlash>() : nullptr) light->Hint(1.7f);
    }
}

engine::SpriteRenderer* FirstSprite(const ZEraseElement* piece) {
    const ZEraseElementView* view = piece ? ViewOf(*piece) : nullptr;
    return view ? view->sceneObject->FirstBelow<engine::SpriteRenderer>() : nullptr;
}

// The piece leans twice toward its partner, and over it. Null when it can't.
Ref<engine::Tween> Nudge(const ZEraseElement* piece, const ZEraseElement* partner, Vector2 toward) {
    const ZEraseElementView* view = piece ? ViewOf(*piece) : nullptr;
    if (!view || !view->root()) return nullptr;
    if (view->body()) view->body()->Reset();
    ZPredefinedAnim::KillHintBounce(view->root());

    struct Pose {
        float cells, scale, seconds;
        EaseKind ease = EaseKind::OutSine;
    };
    constexpr Pose poses[] = {
        {0.13f, 1.1f, 0.5f}, {0.1f, 1.08f, 0.175f}, {0.13f, 1.1f, 0.175f}, {0, 1, 0.9f, EaseKind::OutBack}};
    const auto steps = engine::Sequence::Make();
    for (const auto& [cells, scale, seconds, ease] : poses) {
        const Vector2 place = toward * ZEraseDefine::CELL_SIZE * cells;
        steps->Append(ZEraseTweenExtension::DOLocalMove(*view->root(), place, seconds)->Ease(ease));
        steps->Join(TransformTween::Scale(*view->root(), Vector3::One() * scale, seconds)->Ease(ease));
    }

    const Weak sprite = FirstSprite(piece);
    if (const auto* other = FirstSprite(partner); sprite && other && other->sortingOrder >= sprite->sortingOrder) {
        const int before = std::exchange(sprite->sortingOrder, other->sortingOrder + 1);
        steps->OnKill([sprite, before] { sprite ? void(sprite->sortingOrder = before) : void(); });
    }
    return steps->Target(view->root());
}

// Along the edges of the cells, from the lower left corner of the first. A corner is named by the cell to its upper
// right.
std::vector<ZCoordinate> Outline(ZPredefinedAnim::Cells cells) {
    struct Edge {
        ZCoordinate step, oneSide, otherSide;
    };
    constexpr Edge edges[] = {{ZCoordinate::Left, {-1, 0}, {-1, -1}},
                              {ZCoordinate::Right, {0, 0}, {0, -1}},
                              {ZCoordinate::Top, {-1, 0}, {0, 0}},
                              {ZCoordinate::Bottom, {-1, -1}, {0, -1}}};
    const auto isHinted = [&](ZCoordinate cell) { return std::ranges::count(cells, cell) > 0; };

    std::vector<ZCoordinate> corners{cells.front()};
    ZCoordinate back;
    do {
        const ZCoordinate at = corners.back();
        const Edge* edge = std::ranges::find_if(edges, [&](const Edge& next) {
            return next.step != back && isHinted(at + next.oneSide) != isHinted(at + next.otherSide);
        });
        if (edge == std::end(edges)) break;
        corners.push_back(at + edge->step);
        back = edge->step * -1;
    } while (corners.back() != corners.front() && corners.size() <= 30);
    return corners;
}

}  // namespace

EraseAnim ZPredefinedAnim::HintNormal(Cells cells, ZCoordinate from, ZCoordinate to) {
    if (IsHeadless() || (_hintSeq && _hintSeq->IsAlive())) return {};
    for (ZCoordinate cell : cells) _flashCells.emplace_back(&Lend("fx_cell_flash", cell.ToMapPosition()));
    Glow(_flashCells);
    if (!eraseMap() || !eraseMap()->IsInside(from)) return {};

    _hintSeq = Begin()->AppendCall([=, map = Ref(eraseMap())] {
        const Vector2 toward = AsVector(to - from).Normalised();
        for (ZElementLayer layer : ZEraseMap::movingLayers) {
            const auto nudge = Nudge(map->GetElement(from, layer), map->GetTopElement(to), toward);
            if (nudge) nudge->Id(std::string(nudgeId));
        }
    });
    _hintSeq->InsertCall(1.75f, [this] { Glow(_flashCells); })->Loops(-1);
    return {};
}

EraseAnim ZPredefinedAnim::HintSpecial(Cells cells, ZCoordinate from, ZCoordinate to) {
    if (IsHeadless() || _fxSpecialHint) return {};
    HintNormal(cells, from, to);
    _fxSpecialHint = &Lend("FX_hint", ZCoordinate{std::min(from.x, to.x), std::min(from.y, to.y)}.ToMapPosition());
    if (from.y == to.y) _fxSpecialHint->transform->SetLocalAngles({0, 0, -90});
    return {};
}

void ZPredefinedAnim::HideHint() {
    Kill(_hintSeq);
    for (const Weak<SceneObject>& flash : std::exchange(_flashCells, {})) GiveBack(flash);
    GiveBack(std::exchange(_fxSpecialHint, nullptr));
    GiveBack(std::exchange(_hintBorder, nullptr));
}

void ZPredefinedAnim::ShowHintLineRender(Cells cells) {
    if (!mapBoard() || _hintBorder || cells.empty()) return;
    std::vector<Vector3> points;
    for (ZCoordinate corner : Outline(cells)) {
        const Vector2 place = AsVector(corner) - Vector2{0.5f, 0.5f};
        points.push_back(ToVector3(Board().Coordinate2WordPos(place.x, place.y).XY()));
    }
    _hintBorder = &Lend("HintBorder", {});
    if (auto* line = _hintBorder->Get<engine::LineRenderer>()) line->SetPositions(GeneRoundedBorder(points));
}

std::vector<Vector3> ZPredefinedAnim::GeneRoundedBorder(const std::vector<Vector3>& closedOutline) {
    if (closedOutline.size() < 2) return {};
    const size_t count = closedOutline.size() - 1;
    std::vector<Vector3> points;
    bool wasRounded = false;
    for (size_t i = 0; i < count; ++i) {
        const Vector3 a = closedOutline[i], b = closedOutline[(i + 1) % count], c = closedOutline[(i + 2) % count];
        if (!wasRounded) points.push_back(a);
        wasRounded = Dot((b - a).Normalised(), (c - b).Normalised()) < 0.1f;
        for (int step = 0; wasRounded && step < 20; ++step) {
            const float t = static_cast<float>(step) / 20;
            points.push_back(Lerp(Lerp(Lerp(a, b, 0.8f), b, t), Lerp(b, Lerp(b, c, 0.2f), t), t));
        }
    }
    if (wasRounded) points.erase(points.begin());
    points.push_back(points.front());
    return points;
}

}  // namespace game
