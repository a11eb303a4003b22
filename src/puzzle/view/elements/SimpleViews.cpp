#include "puzzle/view/elements/SimpleViews.h"

#include "foundation/text/Parse.h"
#include "puzzle/core/elements/SpecialElements.h"
#include "ui/util/Parts.h"

namespace game {

void ZErasePlainElementView::InitElement(ZEraseElement& piece) {
    ZEraseElementView::InitElement(piece);
    SetElementImg(piece, icon);
}

void ZErasePlainElementView::ChangeRootIconLayer(ZElementLayer layer) {
    if (icon) icon->sortingOrder = ZEraseDefine::ElementLayerToOrder(layer, false, ZElementGroup::NONE);
}

void ZEraseCurrencyElementView::InitElement(ZEraseElement& piece) {
    ZEraseElementView::InitElement(piece);
    SetElementImg(piece, icon);
    SetElementCurrencyImg(piece, currencyIcon);
    if (currencyIcon) currencyIcon->transform->SetLocalScale({32, 32, 1});
}

void ZEraseHasGroundElementView::InitElement(ZEraseElement& piece) {
    ZEraseElementView::InitElement(piece);
    SetElementImg(piece, elementImg);
    if (!groundImg) return;
    groundImg->sortingLayer = ZEraseDefine::ORDER_LAYER_ELEMENT;
    groundImg->sortingOrder = ZEraseDefine::ElementLayerToOrder(piece.layer(), true, ZElementGroup::NONE);
}

void ZEraseFlapView::InitElement(ZEraseElement& piece) {
    ZEraseElementView::InitElement(piece);
    SetElementImg(piece, spriteRender);
    SetActive(piece.isActive);
}

void ZEraseFlapView::SetActive(bool shut) {
    if (spriteRender) spriteRender->transform->SetLocalScale({1, shut ? 1 : 0.1f, 1});
}

void ZEraseGardenElementView::InitElement(ZEraseElement& piece) {
    ZEraseElementView::InitElement(piece);
    ChangeGardenIcon(piece.level());
}

void ZEraseGardenElementView::ChangeGardenIcon(int level) {
    if (curGardenState) curGardenState->SetSprite(PartAt(gardenIcon, std::max(level, 1) - 1));
}

void ZEraseColorBoxView::InitElement(ZEraseElement& piece) {
    ZEraseElementView::InitElement(piece);
    const std::optional<int> shown = TryParse<int>(piece.param);
    int color = 0;
    for (const auto* boxes : {&blues, &yellows, &whites, &greens, &reds, &purples}) {
        ++color;
        int level = 0;
        for (engine::SpriteRenderer* box : *boxes) {
            ShowPart(box, ++level == piece.level() && color == shown);
            DrawAt(box, LayerOrder());
        }
    }
}

void ZEraseMedicalKitView::InitElement(ZEraseElement& piece) {
    ZEraseElementView::InitElement(piece);
    SetElementImg(piece, icon);
    if (!multiFrameAnimation) return;
    _finished = multiFrameAnimation->FinishEvent.Add([this] { SetElementImg(*element(), icon); });
    if (std::exchange(_curElementName, piece.name()) != piece.name()) multiFrameAnimation->Play();
}

void ZEraseMouseHoleView::InitElement(ZEraseElement& piece) {
    ZEraseElementView::InitElement(piece);
    DrawAt(LayerOrder(), [](const engine::Renderer& part) {
        return IsSprite(part) && part.sortingLayer == ZEraseDefine::ORDER_LAYER_ELEMENT;
    });
    Sync(piece, false);
}

void ZEraseMouseHoleView::Sync(const ZEraseElement& piece, bool) {
    const auto* hole = dynamic_cast<const ZEraseMouseHoleElement*>(&piece);
    const bool isOut = hole && hole->holeState == ZEraseMouseHoleElement::HoleState::MOUSE;
    for (SceneObject* part : showObjs) ShowPart(part, isOut);
    for (SceneObject* part : hideObjs) ShowPart(part, !isOut);
}

void ZEraseBubbleMachineView::InitElement(ZEraseElement& piece) {
    ZEraseElementView::InitElement(piece);
    DrawAt(LayerOrder());
    ShowLevel(piece.level());
}

void ZEraseBubbleMachineView::ShowLevel(int level) {
    if (level < 1 || level > 3) return;
    ShowPart(level1, level == 1);
    ShowPart(level2, level == 2);
}

void ZEraseDishView::InitElement(ZEraseElement& piece) {
    ZEraseElementView::InitElement(piece);
    DrawAt(dish, GroupOrder());
    for (engine::SpriteRenderer* plant : child) DrawAt(plant, GroupOrder() + 1);
    ActiveChild(As<ZEraseDishElement>().dishCount, true);
}

void ZEraseDishView::ActiveChild(int left, bool) {
    for (int i = 0; i < std::ssize(child); ++i) ShowPart(child[i], ZEraseDefine::MAX_DISH_COUNT - i <= left);
}

Transform* ZEraseDishView::GetDishChild(int left) const {
    const engine::SpriteRenderer* plant = PartAt(child, ZEraseDefine::MAX_DISH_COUNT - 1 - int64_t(left));
    if (!plant) plant = PartAt(child, 0);
    return plant ? plant->transform.Get() : nullptr;
}

void ZEraseNumView::SetNum(int num) {
    if (unitDigit) unitDigit->SetText(std::to_string(num));
}

void ZEraseEnergyBombView::InitElement(ZEraseElement& piece) {
    ZEraseElementView::InitElement(piece);
    SetElementImg(piece, icon);
    int order = LayerOrder();
    for (engine::Renderer* renderer : sceneObject->AllBelow<engine::Renderer>(true)) {
        renderer->sortingLayer = ZEraseDefine::ORDER_LAYER_ELEMENT;
        renderer->sortingOrder = order++;
    }
    EnergyChanged();
}

void ZEraseEnergyBombView::EnergyChanged() {
    if (numView) numView->SetNum(As<ZEraseEnergyBombElement>().energy);
}

}  // namespace game
