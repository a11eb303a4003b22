#pragma once

#include "engine/animation/ClipPlayer.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "puzzle/core/elements/SpecialElements.h"
#include "puzzle/view/elements/ZEraseElementView.h"

namespace game {

// A cake with a slot for each colour that it still needs, as far as it has slots.
class ZEraseRainbowCakeView : public ZEraseElementView {
public:
    void InitElement(ZEraseElement& piece) override;
    void InitColor(const ZEraseTowelElement& cake);

    // When a colour is erased: the first finds its slot and bursts it, the second then hides it.
    void PlayFx(int color);
    void UpdateColor();

    int FindEraseIndex(int color) const;       // the first slot that shows it, or -1
    Vector3 GetTowelPostion(int color) const;  // of that slot, or else of the first, in the world
    void PlayAniamtion(std::string_view clip);

    Weak<engine::SpriteRenderer> rainbowCake;
    std::vector<Weak<engine::Sprite>> totalSprites;  // by colour, from 1
    std::vector<Weak<engine::SpriteRenderer>> colorSprites;
    std::vector<Weak<engine::ParticleSystem>> effects;  // by slot
    Weak<Transform> towelParent;
    Weak<engine::ClipPlayer> animation;

private:
    std::vector<int> _showColor;  // by slot

    BOOST_DESCRIBE_CLASS(ZEraseRainbowCakeView, (ZEraseElementView),
                         (InitColor, PlayFx, UpdateColor, FindEraseIndex, GetTowelPostion, PlayAniamtion, rainbowCake,
                          totalSprites, colorSprites, effects, towelParent, animation),
                         (), ())
};

}  // namespace game
