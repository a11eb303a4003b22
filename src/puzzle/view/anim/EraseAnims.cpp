#include "foundation/events/ZEventManager.h"
#include "foundation/text/Parse.h"
#include "platform/audio/AudioFacade.h"
#include "puzzle/core/elements/SpecialElements.h"
#include "puzzle/core/elements/ZTargetHelper.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/flow/messages/ZEraseMsg.h"
#include "puzzle/view/anim/AnimTerms.h"

namespace game {
namespace {

void PlayEraseSound(const ZEraseElement& piece, bool isPatternMatch, int combo) {
    const std::string& own = piece.cfg().EraseSound;
    if (piece.group() == ZElementGroup::BULB) return ZPredefinedAnim::PlayAudio("m_bulb_disappear");
    if (piece.group() == ZElementGroup::COLLECTION) return ZPredefinedAnim::PlayAudio("m_drop_collect");
    if (piece.group() != ZElementGroup::NORMAL || !isPatternMatch) return;
    if (own == "Chess_grenade_erase") return void(AudioFacade::PlayOnce(own));
    ZPredefinedAnim::PlayAudio(own.empty() ? fmt::format("m_combo_{}", std::clamp(combo, 1, 7)) : own);
}

Ref<engine::Tween> Swell(ZEraseElement& piece) {
    return ViewOf(piece) ? ScaleView(piece, {1.15f, 1.15f, 1}, 0.15f)->Ease(EaseKind::OutSine) : nullptr;
}

// A new view that grows from that size.
Ref<engine::Tween> GrowView(ZEraseElement& piece, float from, float to, float seconds) {
    if (const ZEraseElementView* view = ViewOf(piece)) view->transform->SetLocalScale(Vector3::One() * from);
    return ScaleView(piece, Vector3::One() * to, seconds);
}

std::string WoodEffect(const ZEraseElement& piece, int color) {
    return fmt::format("fx_wood_{}_{}", piece.level(), ZEraseDefine::GetColorDesc(color));
}

void PlayRowErase(AnimStage& stage, ZEraseElement& piece) {
    const M3ElementRow& row = piece.cfg();
    stage.FxWithDuration(row.EraseFx, piece.coordinate(), 2);
    PlayClip(piece, row.EraseAnim, row.TapUnderLayer == 1);
    stage.PlayAudio(row.EraseSound);
}

}  // namespace

// Erasing

ZPredefinedAnim& ZPredefinedAnim::AppendCommonErase(ZEraseElement& element, engine::Sequence& steps) {
    if (!ViewOf(element)) return *this;
    steps.Append(ScaleView(element, {}, Timing().Normal_Element_Erase_Animation_Play_Time)->Ease(EaseKind::InQuint));
    steps.AppendCall([self = Ref(this), piece = Ref(&element)] { self->ReleaseElementView(*piece); });
    return *this;
}

ZPredefinedAnim& ZPredefinedAnim::AppendEraseFx(ZEraseElement& element, engine::Sequence* steps) {
    (steps ? Ref(steps) : Begin())->AppendCall([self = Ref(this), piece = Ref(&element)] {
        const ZCoordinate at = piece->coordinate();
        self->FxWithDuration(piece->cfg().EraseFx, at, 3, Timing().Normal_Element_Erase_Broken_Delay_Time);
        if (ZTargetHelper::TargetNeedPlayDiffuseFx(ZTargetHelper::GetTarget(piece->name())))
            self->FxWithDuration("fx_normal_diffuse", at, 3, Timing().Normal_Element_Erase_Diffuse_Time);
    });
    return *this;
}

EraseAnim ZPredefinedAnim::NormalErase(ZEraseElement& element, float, bool isPatternMatch, int combo) {
    if (IsHeadless()) return {};
    PlayEraseSound(element, isPatternMatch, combo);
    const auto steps = Begin();
    AppendCommonErase(element, *steps).AppendEraseFx(element, steps.Get()).AppendIncreaseTarget(element, steps.Get());
    return Unit(steps);
}

EraseAnim ZPredefinedAnim::CoinErase(ZEraseElement& element, bool isBonusMode) {
    if (IsHeadless()) return {};
    const auto steps = Begin()->AppendCall([isBonusMode, coin = Ref(&element)] {
        if (isBonusMode) ZEventManager::Instance().Send(GameEvents::EraseCoinExplore::Create(coin));
    });
    AppendCommonErase(element, *steps).AppendEraseFx(element, steps.Get()).AppendIncreaseTarget(element, steps.Get());
    return Unit(steps);
}

EraseAnim ZPredefinedAnim::NoEffectErase(ZEraseElement& element, bool immediate) {
    if (IsHeadless()) return {};
    if (immediate) return After(0.05f, [this, piece = Ref(&element)] { ReleaseElementView(*piece); });
    const auto steps = Begin();
    AppendCommonErase(element, *steps);
    return Unit(steps);
}

EraseAnim ZPredefinedAnim::EraseElement(ZEraseElement& element, float delay) {
    if (IsHeadless()) return {};
    const Ref piece = &element;
    const auto steps = Begin();
    if (ViewOf(element)) {
        steps->AppendInterval(delay)->Append(Swell(element))->AppendCall([this, piece] {
            PlayAudio(piece->cfg().EraseSound);
            FxWithDuration(piece->cfg().EraseFx, piece->coordinate(), 2);
        });
    }
    AppendIncreaseTarget(element, steps->AppendCall([this, piece] { ReleaseElementView(*piece); }).Get());
    return Unit(steps);
}

EraseAnim ZPredefinedAnim::EraseWithFx(ZEraseElement& element, std::string_view effect, std::string_view sound,
                                       float delay) {
    if (IsHeadless()) return {};
    const auto steps = Begin()->Append(Swell(element));
    steps->AppendCall([=, this, piece = Ref(&element), effect = std::string(effect), sound = std::string(sound)] {
        PlayAudio(sound);
        FxWithDuration(effect, piece->coordinate(), delay);
        ReleaseElementView(*piece);
    });
    AppendIncreaseTarget(element, steps.Get());
    return Unit(steps);
}

Ref<engine::Sequence> ZPredefinedAnim::EraseElementTween(ZEraseElement& element, float delay) {
    if (IsHeadless() || !ViewOf(element)) return {};
    const Ref piece = &element;
    const auto steps = Begin()->InsertCall(delay, [this, piece] {
        if (ViewOf(*piece)) PlayRowErase(*this, *piece);
    });
    steps->AppendInterval(element.cfg().EraseAnim.empty() ? 0 : 0.17f);
    return steps->AppendCall([this, piece] { ReleaseElementView(*piece); });
}

EraseAnims ZPredefinedAnim::EraseWithCfg(ZEraseElement& element, float delay) {
    if (IsHeadless()) return {};
    const auto steps = EraseElementTween(element, delay);
    const ZLvTarget target = ZTargetHelper::GetTarget(element.name());
    // A medical kit is counted by its flight. A piece that is hit again within the tick that made it has no view yet.
    if (IsGoal(target) && target != ZLvTarget::MEDICALKIT) (steps ? steps : Begin())->OnComplete(ArrivalOf(element));
    return Alone(Unit(steps));
}

EraseAnims ZPredefinedAnim::EraseWithCfgWithoutAnim(ZEraseElement& element) {
    return Alone(CountIfGoal(ZTargetHelper::GetTarget(element.name())));
}

EraseAnims ZPredefinedAnim::FlyTargetAndEraseWithFx(ZEraseElement& element, float eraseDelay) {
    if (IsHeadless()) return {};
    const Ref piece = &element;
    const auto steps = Begin()->AppendCall([this, piece] { PlayRowErase(*this, *piece); });
    steps->InsertCall(eraseDelay, [this, piece] { ReleaseElementView(*piece); });
    if (NeedCollectTarget(element.name())) AppendIncreaseTarget(element, steps.Get());
    return {Unit(steps)};
}

// Changing

Ref<engine::Sequence> ZPredefinedAnim::ModifyElementTween(ZEraseElement& old, ZEraseElement& made, float delay,
                                                          std::string effect, std::string sound, std::string animation,
                                                          bool onLowerLayers) {
    if (IsHeadless()) return {};
    return Begin()->InsertCall(delay, [=, this, old = Ref(&old), made = Ref(&made)] {
        ReplaceView(*old, *made);
        FxWithDuration(effect, made->coordinate(), 2);
        PlayClip(*made, animation, onLowerLayers);
        PlayAudio(sound);
    });
}

EraseAnims ZPredefinedAnim::ModifyWithCfg(ZEraseElement& old, ZEraseElement& made, float delay) {
    const M3ElementRow& row = old.cfg();
    return Alone(
        Unit(ModifyElementTween(old, made, delay, row.EraseFx, row.EraseSound, row.EraseAnim, row.TapUnderLayer == 1)));
}

EraseAnims ZPredefinedAnim::ModifyColorBox(ZEraseElement& old, ZEraseElement& made, float delay) {
    if (IsHeadless()) return {};
    const std::string effect = WoodEffect(old, TryParse<int>(old.param).value_or(0));
    return {Unit(ModifyElementTween(old, made, delay, effect, old.cfg().EraseSound, old.cfg().EraseAnim, false))};
}

EraseAnims ZPredefinedAnim::JewelryBoxClose(ZEraseElement& old, ZEraseElement& made, float delay) {
    return Alone(Unit(ModifyElementTween(old, made, delay, "", "m_jewelry_box_close", old.cfg().EraseAnim, false)));
}

EraseAnims ZPredefinedAnim::ModifyDirectly(ZEraseElement& old, ZEraseElement& made, float delay) {
    return Alone(Unit(ModifyElementTween(old, made, delay, "", "", "", false)));
}

EraseAnims ZPredefinedAnim::DecreaseLayerModify(ZEraseElement& old, ZEraseElement& made, float seconds) {
    if (IsHeadless()) return {};
    constexpr float squeezed = 0.78f;
    const float quarter = seconds / 4;
    const auto steps =
        Begin()->AppendCall([=, old = Ref(&old)] { ScaleView(*old, Vector3::One() * squeezed, quarter); });
    steps->InsertCall(quarter, [=, this, old = Ref(&old), made = Ref(&made)] {
        ReplaceView(*old, *made);
        GrowView(*made, squeezed, 1.08f, 2 * quarter);
    });
    return {
        Unit(steps->InsertCall(3 * quarter, [=, made = Ref(&made)] { ScaleView(*made, Vector3::One(), quarter); }))};
}

EraseAnims ZPredefinedAnim::ModifyWithFx(ZEraseElement& old, ZEraseElement& made, std::string effect, float,
                                         std::string sound) {
    if (IsHeadless()) return {};
    constexpr float seconds = 0.3f;
    EraseAnims units = DecreaseLayerModify(old, made, seconds);
    units.push_back(After(0, [=, this, at = old.coordinate()] {
        PlayAudio(sound);
        FxWithDuration(effect, at, 2, seconds / 4);
    }));
    return units;
}

EraseAnims ZPredefinedAnim::ModifyRopeHead(ZEraseElement& old, ZEraseElement& made, float delay) {
    const auto* rope = dynamic_cast<ZEraseRopeElement*>(&old);
    return ModifyWithFx(old, made, WoodEffect(old, rope ? rope->ropeColor : 0), delay, "m_wood");
}

EraseAnims ZPredefinedAnim::ModifySpreadSandJar(ZEraseElement& old, ZEraseElement& made, float delay) {
    return ModifyWithFx(old, made, fmt::format("FX_jam_bag{}", old.level()), delay, "m_carpet_break");
}

EraseAnims ZPredefinedAnim::ModifyBooster(ZEraseElement& old, ZEraseElement& made, float delay) {
    return Alone(After(delay, [this, old = Ref(&old), made = Ref(&made)] {
        PlayAudio("m_booster_put");
        ReplaceView(*old, *made);
        GrowView(*made, 0, 1, 0.4f)->Ease(EaseKind::OutBack, 3);
        FxWithDuration("fx_tihuan_baozha", old->coordinate(), 2);
    }));
}

EraseAnims ZPredefinedAnim::MagicTurnElement(ZEraseElement& old, ZEraseElement& made, float) {
    if (IsHeadless()) return {};
    PlayAudio("m_booster_put");
    ReplaceView(old, made);
    if (ZEraseElementView* view = ViewOf(made)) view->PlayCombinedAnim();
    return {};
}

EraseAnims ZPredefinedAnim::PlayUniversalAnim(ZEraseElement& generator) {
    if (!mapBoard()) return {};
    return {Unit(Begin()->AppendCall([piece = Ref(&generator)] { ZEraseUniversalGenElement::PlayAnim(*piece); }))};
}

EraseAnim ZPredefinedAnim::NormalModifyCollect(ZEraseElement& old) {
    if (!IsHeadless() && NeedCollectTarget(old.name())) IncreaseTargetDisplay(ZTargetHelper::GetTarget(old.name()));
    return {};
}

// Combining

// The pieces of one group are counted one after another.
EraseAnims ZPredefinedAnim::Combine(ZEraseElement& piece, uint32_t groupId, Ref<engine::Sequence> steps) {
    _combieCount = std::exchange(_combieGroupId, groupId) == groupId ? _combieCount + 1 : 0;
    if (steps) steps->OnComplete([this, piece = Ref(&piece)] { ReleaseElementView(*piece); });
    EraseAnims units = Alone(Unit(steps));
    if (!NeedCollectTarget(piece.name())) return units;
    const auto count = Begin()->AppendInterval(0.1f * static_cast<float>(_combieCount));
    AppendIncreaseTarget(piece, count.Get());
    units.push_back(Unit(count));
    return units;
}

EraseAnims ZPredefinedAnim::CombieToSpecial(ZEraseElement& element, const ZEraseMsg& match, float delay) {
    if (IsHeadless()) return {};
    if (!ViewOf(element)) return Combine(element, match.group_id, nullptr);
    const auto steps = Begin()->InsertCall(delay, [this, at = element.coordinate()] {
        PlayAudio("m_combine");
        FlashCellGround(at);
    });
    const auto gather = [center = match.center.ToMapPosition()](Vector2 start, Vector2, float share) {
        return LerpUnclamped(start, center, share);
    };
    steps->Append(MoveView(element, SecondsOf(Timing().Combie_Special_Seg), gather)->Ease(EaseKind::InSine));
    return Combine(element, match.group_id, steps);
}

EraseAnims ZPredefinedAnim::CombieErase(ZEraseElement& element, uint32_t groupId) {
    if (IsHeadless()) return {};
    if (!ViewOf(element)) return Combine(element, groupId, nullptr);
    const auto steps = Begin()->AppendCall([this, at = element.coordinate()] { FlashCellGround(at); });
    return Combine(element, groupId, steps->AppendInterval(SecondsOf(Timing().Combie_Special_Seg)));
}

EraseAnims ZPredefinedAnim::CombieTurn(ZEraseElement& special, float delay) {
    return Alone(After(SecondsOf(Timing().Combie_Special_Seg) + delay, [this, piece = Ref(&special)] {
        ZEraseElementView* view = CreateElementView(*piece);
        if (!view) return;
        if (view->anchor()) view->anchor()->SetLocalScale({});
        FxWithDuration("fx_ronghe_A", piece->coordinate(), 0, 0, {}, {}, view->transform);
        view->PlayCombinedAnim();
    }));
}

}  // namespace game
