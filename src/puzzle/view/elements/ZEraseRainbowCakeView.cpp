#include "puzzle/view/elements/ZEraseRainbowCakeView.h"

#include "puzzle/flow/level/ZEraseManager.h"
#include "ui/util/Parts.h"

namespace game {

void ZEraseRainbowCakeView::InitElement(ZEraseElement& piece) {
    ZEraseElementView::InitElement(piece);
    DrawAt(GroupOrder());
    ZEraseTowelElement& cake = As<ZEraseTowelElement>();
    cake.Order();
    InitColor(cake);
}

void ZEraseRainbowCakeView::InitColor(const ZEraseTowelElement& cake) {
    _showColor = cake.towelList;
    _showColor.resize(colorSprites.size(), -1);
    for (size_t i = 0; i < colorSprites.size(); ++i) {
        if (!colorSprites[i]) continue;
        colorSprites[i]->SetSprite(PartAt(totalSprites, _showColor[i] - int64_t(1)));
        colorSprites[i]->SetEnabled(_showColor[i] != -1);
    }
}

void ZEraseRainbowCakeView::UpdateColor() {
    const auto* cake = dynamic_cast<ZEraseTowelElement*>(element());
    for (int i = 0; cake && i < std::ssize(cake->towelList); ++i) {
        if (engine::SpriteRenderer* slot = PartAt(colorSprites, i)) slot->SetEnabled(cake->towelList[i] != -1);
    }
}

int ZEraseRainbowCakeView::FindEraseIndex(int color) const {
    for (int i = 0; i < std::ssize(_showColor); ++i) {
        const engine::SpriteRenderer* slot = PartAt(colorSprites, i);
        if (_showColor[i] == color && slot && slot->Enabled()) return i;
    }
    return -1;
}

void ZEraseRainbowCakeView::PlayFx(int color) {
    const int slot = FindEraseIndex(color);
    if (slot < 0) return;
    if (engine::ParticleSystem* burst = PartAt(effects, slot)) burst->Play();
    if (ZPredefinedAnim* animations = ZEraseManager::Instance().animations()) {
        animations->FxWithDuration(fmt::format("fx_cupbroad_{}", color), As<ZEraseElement>().coordinate(), 2, 0, {}, {},
                                   colorSprites[slot]->transform);
    }
}

Vector3 ZEraseRainbowCakeView::GetTowelPostion(int color) const {
    const engine::SpriteRenderer* slot = PartAt(colorSprites, std::max(FindEraseIndex(color), 0));
    return (slot ? slot->transform : transform)->Position();
}

void ZEraseRainbowCakeView::PlayAniamtion(std::string_view clip) {
    if (animation) animation->PlayAlone(clip);
}

}  // namespace game
