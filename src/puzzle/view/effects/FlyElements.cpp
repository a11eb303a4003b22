#include "puzzle/view/effects/FlyElements.h"

#include "foundation/components/BehaviourExt.h"
#include "puzzle/core/board/ZSegmentConfig.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/view/pools/ZEraseElementPool.h"

namespace game {
namespace {

constexpr int flyingOrder = 1000;

int TowelColorOf(const ZEraseElement& towel) {
    return std::clamp(towel.GetCommonValue(ZEraseElement::CommonIntKey::COLOR), 1, 6);
}

std::string FlyingSpriteOf(const ZEraseElement& piece) {
    if (piece.name() == ZElementName::TOWEL) {
        return piece.resource() + std::string(engine::EnumName(RainBowColor(1 << TowelColorOf(piece))));
    }
    switch (piece.group()) {
        case ZElementGroup::JEWELRY_BOX: return "JEWELRY";
        case ZElementGroup::STATUE: return "STATUE_DIAMOND";
        case ZElementGroup::MedicalKit: return "MedicalKit";
        default: return ZEraseManager::Instance().GetResName(piece.name());
    }
}

// Each of the two may be null. They double and vanish at the heights given.
void ShowHeight(const Component* icon, const Component* shadow, float height, float doubled, float vanished) {
    if (icon) {
        icon->transform->SetLocalScale({1 + height / doubled, 1 + height / doubled, 0});
        icon->transform->SetLocalPosition({0, height, 0});
    }
    if (shadow) shadow->transform->SetLocalScale({1 - height / vanished, 1 - height / vanished, 0});
}

Ref<engine::Tween> Lift(Component& flier, Weak<Component> icon, Weak<Component> shadow, float seconds, float height) {
    const auto show = [=](float t) { ShowHeight(icon, shadow, 4 * height * t * (1 - t), 1000, 1500); };
    return engine::Tween::FromTo(0.0f, 1.0f, seconds, show)->Target(&flier);
}

}  // namespace

void ZEraseFlyElement::SetElement(const ZEraseElement& piece) {
    Show(ZEraseManager::Instance().GetElementSprite(FlyingSpriteOf(piece)));
    if (piece.name() != ZElementName::TOWEL) return;
    const int order = ZEraseDefine::ElementLayerToOrder(ZElementLayer::OBJECT, false, ZElementGroup::NONE);
    SetSortingOrder(ZEraseDefine::ORDER_LAYER_ELEMENT, order + ZEraseDefine::GetTowelColors()[TowelColorOf(piece) - 1]);
    engine::Timer::Schedule(_leavesCake, 0.15f,
                            [this] { SetSortingOrder(ZEraseDefine::ORDER_LAYER_GAME_UI, flyingOrder); });
}

void ZEraseFlyElement::SetCurrencyElement(const ZEraseElement& piece) {
    Show(piece.IsFestivalCurrency() ? ZEraseManager::Instance().GetFestivalCurrencySprite() : nullptr);
}

void ZEraseFlyElement::Show(engine::Sprite* sprite) {
    _leavesCake.Cancel();
    SetSortingOrder(ZEraseDefine::ORDER_LAYER_GAME_UI, flyingOrder);
    for (engine::SpriteRenderer* icon : {mainIcon, shadowIcon}) {
        if (icon) icon->SetSprite(sprite);
    }
}

void ZEraseFlyElement::SetSortingOrder(std::string_view layer, int order) {
    for (engine::SpriteRenderer* icon : {mainIcon, shadowIcon}) {
        if (!icon) continue;
        icon->sortingLayer = layer;
        icon->sortingOrder = int(0u + order - (icon != mainIcon.Get()));
    }
}

Ref<engine::Tween> ZEraseFlyElement::FlyUpWithDuration(float seconds, float height) {
    return Lift(*this, mainIcon.Get(), shadowIcon.Get(), seconds, height);
}

Ref<engine::Tween> ZEraseFlyElement::TargetFlyUpWithDuration(float seconds, float height, bool rotate) {
    const auto show = [icon = mainIcon, shadow = shadowIcon, height, rotate](float t) {
        ShowHeight(icon, shadow, ZEraseConfig::segConfig().flyTargetHeightCurve.Evaluate(t) * height, 256, 750);
        const float lean = t < 0.3f ? -5 * t / 0.3f : -5 + 5 * std::clamp((t - 0.6f) / 0.4f, 0.0f, 1.0f);
        for (const engine::SpriteRenderer* part : {icon, shadow}) {
            if (rotate && part) part->transform->SetLocalAngles({0, 0, lean});
        }
    };
    return engine::Tween::FromTo(0.0f, 1.0f, seconds, show)->Target(this);
}

void ZEraseFlyElementKit::SetElement(const ZEraseElement& piece) {
    Show(ZEraseManager::Instance().elementAtlas(), FlyingSpriteOf(piece));
}

// A widget shows only what lies in an atlas.
void ZEraseFlyElementKit::SetCurrencyElement(const ZEraseElement& piece) {
    const engine::Sprite* coin =
        piece.IsFestivalCurrency() ? ZEraseManager::Instance().GetFestivalCurrencySprite() : nullptr;
    if (!coin || !coin->texture) return Show(nullptr, {});
    const engine::Rect rect = coin->rect;
    _currencyAtlas = MakeRef<engine::Atlas>();
    _currencyAtlas->texture = coin->texture;
    engine::AtlasEntry& entry = _currencyAtlas->entries.emplace_back();
    entry.name = "coin";
    entry.x = engine::Round(rect.x);
    entry.y = coin->texture->Height() - engine::Round(rect.y + rect.height);
    entry.width = engine::Round(rect.width);
    entry.height = engine::Round(rect.height);
    Show(_currencyAtlas.Get(), "coin");
}

void ZEraseFlyElementKit::Show(engine::Atlas* atlas, std::string_view sprite) {
    for (engine::SpriteWidget* icon : {mainIcon, shadowIcon}) {
        if (!icon) continue;
        icon->atlas = atlas;
        icon->SetSprite(sprite);
    }
}

Ref<engine::Tween> ZEraseFlyElementKit::FlyUpWithDuration(float seconds, float height) {
    return Lift(*this, mainIcon.Get(), shadowIcon.Get(), seconds, height);
}

Ref<engine::Tween> ZEraseFlyElementKit::TargetFlyUpWithDuration(float seconds, float, bool) {
    return Lift(*this, nullptr, nullptr, seconds, 0);
}

void ZEraseFlyCollection1Element::SetNormalElement(ZEraseElement& piece) {
    Recycle();
    view = ZEraseElementPool::Instance().GetElement(std::string(engine::EnumName(piece.name())), transform);
    if (!view) return;
    view->SetSortingOrder(ZEraseDefine::ORDER_LAYER_EFFECT, flyingOrder);
    view->PlayCollectAnim();
}

void ZEraseFlyCollection1Element::FlyCollectWithDuration(float delay, float seconds, float height) {
    BehaviourExt::Delay(*this, delay, [this, seconds, height] { FlyUpWithDuration(seconds, height); });
}

Ref<engine::Tween> ZEraseFlyCollection1Element::FlyUpWithDuration(float seconds, float height) {
    return Lift(*this, view.Get(), nullptr, seconds, height);
}

void ZEraseFlyCollection1Element::Recycle() {
    StopRoutines();
    engine::Tween::KillTarget(this);
    if (ZEraseElementView* carried = std::exchange(view, nullptr)) carried->Release(true);
}

}  // namespace game
