#include "puzzle/core/elements/SpecialElements.h"
#include "puzzle/core/elements/ZTargetHelper.h"
#include "puzzle/view/anim/AnimTerms.h"
#include "puzzle/view/elements/SimpleViews.h"
#include "puzzle/view/elements/ZEraseRainbowCakeView.h"

namespace game {
namespace {

std::string SandEffect(const ZEraseElement& sand) {
    return fmt::format("fx_sand{}", int(sand.name()) - int(ZElementName::SAND_L1) + 1);
}

void RaiseAbovePieces(engine::SpriteRenderer* sprite) {
    if (!sprite) return;
    sprite->sortingLayer = ZEraseDefine::ORDER_LAYER_EFFECT;
    sprite->sortingOrder = 450;
}

void Untie(ZEraseRopeElement& rope, int ropeIndex) {
    rope.ropeCellInfos.Remove(ropeIndex);
    for (ZEraseRopeElement* piece : {&rope, rope.left.Get(), rope.right.Get(), rope.top.Get(), rope.bottom.Get()}) {
        if (ZEraseElementView* view = piece ? ViewOf(*piece) : nullptr) view->InitElement(*piece);
    }
}

EraseAnims Grow(AnimStage& stage, ZEraseElement& floor, std::string_view effect, int segments, AnimStage::Action first,
                AnimStage::Action last) {
    if (stage.IsHeadless()) return {};
    const float seconds = SecondsOf(segments);
    const auto steps = stage.Begin()->AppendCall(std::move(first));
    steps->AppendCall([=, &stage, at = floor.coordinate()] { stage.FxWithDuration(effect, at, seconds); });
    steps->InsertCall(0.75f * seconds, [&stage, floor = Ref(&floor)] { stage.CreateElementView(*floor); });
    return {Unit(steps->AppendCall(std::move(last)))};
}

}  // namespace

// Floors

EraseAnims ZPredefinedAnim::SandErase(ZEraseElement& sand) {
    if (IsHeadless()) return {};
    const auto steps = Begin()->AppendCall([this, sand = Ref(&sand)] {
        IncreaseTargetDisplay(ZLvTarget::SAND);
        PlayAudio("m_ceramic");
        FxWithDuration(SandEffect(*sand), sand->coordinate(), 2);
    });
    return {Unit(steps->InsertCall(0.1f, [this, sand = Ref(&sand)] { ReleaseElementView(*sand); }))};
}

EraseAnims ZPredefinedAnim::SandLevelDown(ZEraseElement& old, ZEraseElement& made, float) {
    return Alone(After(0, [this, old = Ref(&old), made = Ref(&made)] {
        PlayAudio("m_ceramic");
        FxWithDuration(SandEffect(*old), old->coordinate(), 4);
        ReplaceView(*old, *made);
    }));
}

EraseAnims ZPredefinedAnim::SpreadSandErase(ZEraseElement& sand) {
    return Alone(After(0, [this, sand = Ref(&sand)] {
        IncreaseTargetDisplay(ZLvTarget::SPREAD_SAND);
        PlayAudio("m_cross_sand_clear");
        ReleaseElementView(*sand);
        FxWithDuration("FX_guojiang", sand->coordinate(), 4);
    }));
}

EraseAnims ZPredefinedAnim::SpreadSandJarErase(ZEraseElement&, Cells sanded) {
    // Sand that grows tells the display itself.
    return Alone(After(0, [spreads = !sanded.empty()] {
        if (!spreads) SyncTargetNeedDisplay(ZLvTarget::SPREAD_SAND);
    }));
}

EraseAnims ZPredefinedAnim::GenSpreadSand(ZEraseElement& made, float) {
    return Grow(*this, made, "fx_spread_sand", Timing().SPREAD_GEN_SEG, {}, [] {
        SyncTargetNeedDisplay(ZLvTarget::SPREAD_SAND);
        PlayAudio("m_cross_sand_grow");
    });
}

EraseAnims ZPredefinedAnim::GardenGenSpreadSand(ZEraseElement& made, float) {
    return Grow(*this, made, "fx_garden_spand", Timing().SPREAD_GEN_SEG, {}, [] {
        SyncTargetNeedDisplay(ZLvTarget::SAND);
        PlayAudio("m_cross_sand_grow");
    });
}

EraseAnims ZPredefinedAnim::GenJam(ZEraseElement& made, float) {
    const auto count = [] {
        IncreaseTargetDisplay(ZLvTarget::JAM);
        PlayAudio("m_carpet");
    };
    return Grow(*this, made, "fx_jam", Timing().JAM_GEN_SEG, count, {});
}

// New pieces

EraseAnims ZPredefinedAnim::SimpleGen(ZEraseElement& made, float delay) {
    ZEraseElementView* view = CreateElementView(made);
    if (!view || delay <= 1e-6f) return {};
    view->SetVisiable(false);
    return {After(delay, [piece = Ref(&made)] {
        if (piece->currentCell() && ViewOf(*piece)) ViewOf(*piece)->SetVisiable(true);
    })};
}

EraseAnim ZPredefinedAnim::DropGen(ZEraseElement& made) {
    if (IsHeadless() || made.view || !made.currentCell()) return {};
    if (ZEraseElementView* view = Board().CreateElement(&made)) view->SetAlpha(0);
    return {};
}

// Obstacles

EraseAnims ZPredefinedAnim::DishErase(ZEraseElement& dish, float) {
    const Ref piece = dynamic_cast<ZEraseDishElement*>(&dish);
    if (IsHeadless() || !piece || !ViewOf(dish)) return {};
    const int left = piece->dishCount;
    Vector3 plant = MiddleOf(dish.coordinate());
    if (auto* view = ViewOf<ZEraseDishView>(dish)) {
        if (const Transform* child = view->GetDishChild(left)) plant = Board().World2Local(child->Position());
        view->ActiveChild(left, false);
    }
    if (IsGoal(ZLvTarget::PLANT)) TweenDelay(ArrivalOf(*ZEraseElementFactory::Create(ZElementName::PLANT)), 0.5f);

    const auto steps = Begin()->AppendCall([=, this] {
        FxWithDuration(piece->cfg().EraseFx, plant.XY(), 2);
        if (const auto* view = ViewOf<ZEraseDishView>(*piece); view && left < 1) RaiseAbovePieces(view->dish);
        PlayClip(*piece, left < 1 ? "Dish_Disappear" : "Dish_Click", false);
        PlayAudio(left < 1 ? "m_plant_2" : "m_plant_1");
    });
    if (left < 1) steps->InsertCall(1.5f, [this, piece] { ReleaseElementView(*piece); });
    return {Unit(steps)};
}

EraseAnims ZPredefinedAnim::RainBowErase(ZEraseElement& cake, int color, bool isErased) {
    if (IsHeadless() || !ViewOf(cake)) return {};
    if (auto* view = ViewOf<ZEraseRainbowCakeView>(cake); view && isErased) {
        RaiseAbovePieces(view->rainbowCake);
        auto* plate = view->content() ? view->content()->sceneObject->Get<engine::SpriteRenderer>() : nullptr;
        if (plate) plate->sortingOrder += 10;
    } else if (view) {
        view->PlayAniamtion("RainbowCake_Click");
    }
    PlayAudio(isErased ? "m_towel_box_collect" : "m_towel_collect");

    EraseAnims units{After(0.04f, [=, this, cake = Ref(&cake)] {
        if (auto* view = ViewOf<ZEraseRainbowCakeView>(*cake)) {
            view->PlayFx(color);
            view->UpdateColor();
        }
        if (isErased) ReleaseElementView(*cake);
        IncreaseTargetDisplay(ZTargetHelper::GetTarget(ZElementName::TOWEL));
    })};
    if (EraseAnim puff = GetAnimName(cake)) units.push_back(std::move(puff));
    return units;
}

EraseAnim ZPredefinedAnim::GetAnimName(ZEraseElement& cake) {
    const auto* towels = dynamic_cast<ZEraseTowelElement*>(&cake);
    if (!towels || std::ranges::any_of(towels->towelList, [](int color) { return color != -1; })) return {};
    return After(0, [this, at = cake.coordinate(), kind = cake.name()] {
        FxWithDuration("fx_iron_gate_1", at, 0);
        IncreaseTargetDisplay(ZTargetHelper::GetTarget(kind));
    });
}

EraseAnim ZPredefinedAnim::Iceberg(ZEraseElement& iceberg, ZCoordinate frozen) {
    if (IsHeadless()) return {};
    PlayClip(iceberg, "Iceberg_Trigger", false);
    PlayAudio("m_ice_make");
    FxWithDuration("FX_ice_berg", frozen, 2);
    return {};
}

EraseAnim ZPredefinedAnim::FlapActive(ZEraseElement& flap, bool active) {
    if (auto* view = ViewOf<ZEraseFlapView>(flap); view && !IsHeadless()) view->SetActive(active);
    return {};
}

EraseAnim ZPredefinedAnim::MouseHoleUpdate(ZEraseElement& hole) {
    if (auto* view = ViewOf<ZEraseMouseHoleView>(hole); view && !IsHeadless()) view->Sync(hole, false);
    return {};
}

EraseAnim ZPredefinedAnim::MouseCollect(ZEraseElement&) {
    return CountIfGoal(ZLvTarget::MOUSE);
}

EraseAnim ZPredefinedAnim::IncreaseEnergy(ZEraseElement& bomb, float) {
    if (IsHeadless()) return {};
    FxWithDuration("fx_dj_dingshi_A", bomb.coordinate(), 1);
    PlayClip(bomb, "Enerybomb_Trigger", false);
    PlayAudio("m_energy_num");
    if (auto* view = ViewOf<ZEraseEnergyBombView>(bomb)) view->EnergyChanged();
    return {};
}

EraseAnims ZPredefinedAnim::RopeShake(ZEraseElement& rope, int ropeIndex, float delay) {
    const Ref piece = dynamic_cast<ZEraseRopeElement*>(&rope);
    if (IsHeadless() || !piece || !ViewOf(rope)) return {};
    return {Unit(Begin()
                     ->Insert(delay, ScaleView(rope, {1.15f, 1.15f, 1}, 0.075f)->Ease(EaseKind::OutSine))
                     ->Append(ScaleView(rope, Vector3::One(), 0.075f)->Ease(EaseKind::InSine))
                     ->AppendCall([piece, ropeIndex] { Untie(*piece, ropeIndex); }))};
}

EraseAnims ZPredefinedAnim::ConveyerMove(ZEraseElement& element) {
    if (IsHeadless() || !ViewOf(element)) return {};
    return {Unit(Begin()->Append(MoveView(element, 0.4f)->Ease(EaseKind::OutSine)))};
}

EraseAnim ZPredefinedAnim::SafeBoxHit(ZEraseElement& box, std::string_view clip, std::string_view effect) {
    if (IsHeadless()) return {};
    PlayClip(box, clip, false);
    if (effect.empty()) return {};
    return After(0, [this, at = box.coordinate(), effect = std::string(effect)] { FxWithDuration(effect, at, 0); });
}

void ZPredefinedAnim::LoggersHit(ZEraseElement& loggers, std::string_view effect) {
    if (!IsHeadless()) FxWithDuration(effect, loggers.coordinate(), 0);
}

void ZPredefinedAnim::ReleaseCurtainView(ZEraseCurtainElement& curtain) {
    engine::Tween::KillTarget(ViewOf(curtain), true);  // the last of its rise, which ends in shards
    if (ZEraseElementView* view = ViewOf(curtain)) view->Release(true);
}

}  // namespace game
