#include "engine/core/Random.h"
#include "puzzle/view/anim/AnimTerms.h"
#include "puzzle/view/elements/SimpleViews.h"

namespace game {
namespace {

void MoveToSortingLayer(const ZEraseElement& piece, std::string_view layer) {
    ZEraseElementView* view = ViewOf(piece);
    if (!view) return;
    for (const Weak<engine::Renderer>& renderer : view->renders()) {
        if (renderer) renderer->sortingLayer = layer;
    }
}

}  // namespace

EraseAnim ZPredefinedAnim::Swap(ZEraseElement& element, bool isFrom, bool) {
    ZEraseElementView* view = ViewOf(element);
    if (IsHeadless() || !view) return {};
    KillHintBounce(view->root());
    if (!isFrom) view->PlaySwapAnim();

    const Ref piece = &element;
    const auto steps = Begin()->AppendCall([piece, isFrom] {
        PlayAudio(piece->cfg().MoveSound.empty() ? "m_exchange" : piece->cfg().MoveSound);
        if (!isFrom) MoveToSortingLayer(*piece, ZEraseDefine::ORDER_LAYER_EFFECT);
    });
    steps->Append(MoveView(element, SecondsOf(Timing().SWAP_SEG)));
    return Unit(steps->AppendCall([piece, isFrom] {
        if (!isFrom) MoveToSortingLayer(*piece, ZEraseDefine::ORDER_LAYER_ELEMENT);
    }));
}

EraseAnim ZPredefinedAnim::SwapEffect(ZEraseElement& element, bool horizontal) {
    const ZCoordinate at = element.coordinate();
    FxWithDuration("fx_cuowu", at, 0.6f, 0, [=, piece = Ref(&element)](SceneObject& effect) {
        if (!horizontal) effect.transform->SetLocalAngles({0, 0, 90});
        if (const ZEraseElementView* view = ViewOf(*piece))
            effect.transform->SetLocalPosition((view->transform->LocalPosition() + MiddleOf(at)) / 2);
    });
    return {};
}

EraseAnim ZPredefinedAnim::SpecialSwapEffect(ZCoordinate, ZCoordinate) {
    return After(0, [] { PlayAudio("m_combine_special"); });
}

void ZPredefinedAnim::ShowTapEffect(ZCoordinate cell, bool canSwap) {
    if (IsHeadless()) return;
    HideTapEffect();
    if (canSwap) _tapEffect = &Lend("TapEffect", cell.ToMapPosition());
    PlayElementTap(cell);
}

void ZPredefinedAnim::HideTapEffect() {
    GiveBack(std::exchange(_tapEffect, nullptr));
}

void ZPredefinedAnim::PlayElementTap(ZCoordinate cell) {
    ZEraseElement* top = eraseMap() ? eraseMap()->GetTopElement(cell) : nullptr;
    if (!top || !ViewOf(*top)) return;
    PlayClip(*top, top->cfg().TapAnim, top->cfg().TapUnderLayer == 1);
    FxWithDuration(top->cfg().TapFx, cell, 2);
}

// The pieces leave one by one, swirl round the middle, and arrive together.
EraseAnim ZPredefinedAnim::Shuffle(ZEraseElement& element) {
    if (IsHeadless() || !ViewOf(element)) return {};
    const auto swirl = [middle = Board().GetMapBoardCenter() + Vector2{2, 2}](Vector2 start, Vector2 home, float t) {
        const Vector2 offset = start - middle;
        return OnBezier(start, middle + (offset + Vector2{-offset.y, offset.x}) / 2, middle, home, t);
    };
    const float late = SecondsOf(engine::Random::Int(5, 20));
    const auto move = MoveView(element, SecondsOf(Timing().Shuff_Animation_Seg) - late, swirl);
    return Unit(
        Begin()->Insert(SecondsOf(Timing().Shuff_Animation_Waite_Seg) + late, move->Ease(EaseKind::OutBack, 0.8f)));
}

EraseAnim ZPredefinedAnim::ShuffleFx() {
    if (IsHeadless()) return {};
    const float seconds = SecondsOf(Timing().Shuff_Animation_Seg) + SecondsOf(Timing().Shuff_Animation_Waite_Seg);
    FxWithDuration("fx_ui_dj_A", Board().GetMapBoardCenter(), seconds);
    PlayAudio("m_shuffle");
    return {};
}

EraseAnim ZPredefinedAnim::Appearance(ZEraseElement& element, float delay) {
    const Weak view = ViewOf(element);
    if (!mapBoard() || !view) return {};
    view->transform->SetLocalScale({});
    const auto steps = Begin()->AppendCall([view] { view->SetVisiable(true); });
    steps->Append(ScaleView(element, Vector3::One(), 0.3f)->Ease(EaseKind::OutBack, 1.7f));
    for (engine::SpriteRenderer* sprite : view->sceneObject->AllBelow<engine::SpriteRenderer>()) {
        const float shown = std::exchange(sprite->colour.a, 0);  // nothing after Disappear
        steps->Join(sprite->TweenAlpha(shown > 0 ? shown : 1, 0.4f));
    }
    steps->Delay(delay);
    return Unit(steps);
}

EraseAnim ZPredefinedAnim::Disappear(ZEraseElementView& view, float duration) {
    if (!mapBoard() || !view.sceneObject) return {};
    const auto steps = Begin();
    for (engine::SpriteRenderer* sprite : view.sceneObject->AllBelow<engine::SpriteRenderer>())
        steps->Join(sprite->TweenAlpha(0, duration));
    return Unit(steps);
}

void ZPredefinedAnim::ChangeRootIconLayer(ZEraseElement& element) {
    if (auto* view = ViewOf<ZErasePlainElementView>(element)) view->ChangeRootIconLayer(element.layer());
}

}  // namespace game
