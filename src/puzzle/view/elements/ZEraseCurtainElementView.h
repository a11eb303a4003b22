#pragma once

#include "engine/animation/SkeletonAnimation.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "engine/render/renderers/TextMesh.h"
#include "foundation/events/ZEventManager.h"
#include "puzzle/core/elements/SpecialElements.h"
#include "puzzle/view/elements/ZEraseElementView.h"

namespace game {

// The sign on a curtain: the kind that it waits for, and how many. Its animations are named by the curtain's height.
class ZEraseCurtainRopeAnim : public Component {
public:
    void Init(const ZEraseCurtainElement& curtain);
    void SetText(int number);
    void PlayBrokenAnim(int height);  // a piece has arrived
    void PlayEraseAnim(int height);   // the last has
    void PlayRopeBrokenEffect();
    void PlayBrandEffect();

    static std::string GetCurtainIcon(ZElementName awaited);
    engine::Material* SelectMaterial(ZElementName awaited) const;
    void InitTagMaterial(ZElementName awaited);

    Weak<engine::SkeletonAnimation> ropeAnim;
    Weak<engine::SpriteRenderer> cleanElement;
    Weak<engine::TextMesh> elementNum;
    std::vector<Weak<engine::ParticleSystem>> ropeBrokenEffect;
    Weak<engine::ParticleSystem> brandBrokenEffect, curtainCollectEffect, ice;
    std::vector<Weak<engine::Material>> iceMaterials;

private:
    void OnEnabled() override;
    void Animate(std::string_view what, int height);

    BOOST_DESCRIBE_CLASS(ZEraseCurtainRopeAnim, (Component),
                         (Init, SetText, PlayBrokenAnim, PlayEraseAnim, PlayRopeBrokenEffect, PlayBrandEffect,
                          GetCurtainIcon, SelectMaterial, InitTagMaterial, ropeAnim, cleanElement, elementNum,
                          ropeBrokenEffect, brandBrokenEffect, curtainCollectEffect, ice, iceMaterials),
                         (), ())
};

// A curtain, put together from nine kinds of tile. While it is enabled it follows the count of its piece, and at 0 it
// opens, which takes four seconds; then it tells the rules.
class ZEraseCurtainElementView : public ZEraseElementView {
public:
    void InitElement(ZEraseElement& piece) override;
    void Reset() override;

    void SetCurtainSize();
    void SetCurtainRope();  // a height without a rope of its own takes the last
    void SetMaskPos();
    void SetFlyToCurtainPos(const ZEraseCurtainElement& curtain);

    void CheckTargetErase(ZEraseCurtainElement& curtain, int number);
    void CurtainBrokenEvent(ZEraseCurtainElement& curtain);
    void PlayRopeAnim();
    static std::vector<ZCoordinate> SetCurtainBrokenEffect(const ZEraseCurtainElement& curtain);  // the row above it

    ZEraseCurtainRopeAnim* zEraseCurtainRopeAnim() const { return _rope; }

    Vector3 _flyToPos;  // where pieces land, on the board

    Weak<Transform> mask;
    std::vector<Weak<ZEraseCurtainRopeAnim>> curtainRopeAnim;  // by height
    Weak<SceneObject> topLeftSprite, topCenterSprite, topRightSprite;
    Weak<SceneObject> centerLeftSprite, centerCenterSprite, centerRightSprite;
    Weak<SceneObject> bottomLeftSprite, bottomCenterSprite, bottomRightSprite;

private:
    void OnEnabled() override;
    void OnDisabled() override;

    ZEraseCurtainElement& Curtain() const { return As<ZEraseCurtainElement>(); }
    ZEraseCurtainElement* Waiting(ZElementName kind) const;
    Transform* AddPart(const SceneObject* source);
    void RemoveParts();
    void OnCounted(ZElementName kind, std::function<void(ZEraseCurtainElement*)> eraseAction);
    void OnPieceFlies(ZElementName kind, float seconds);
    void BreakRope();
    void ClipToCells();
    void EndOpening(const ZEraseCurtainElement& curtain);

    Weak<ZEraseCurtainRopeAnim> _rope;
    int _curElementNum = 0;
    std::vector<Ref<ZEventListener>> _listeners;

    BOOST_DESCRIBE_CLASS(ZEraseCurtainElementView, (ZEraseElementView),
                         (SetCurtainSize, SetCurtainRope, SetMaskPos, SetFlyToCurtainPos, CheckTargetErase,
                          CurtainBrokenEvent, PlayRopeAnim, SetCurtainBrokenEffect, zEraseCurtainRopeAnim, _flyToPos,
                          mask, curtainRopeAnim, topLeftSprite, topCenterSprite, topRightSprite, centerLeftSprite,
                          centerCenterSprite, centerRightSprite, bottomLeftSprite, bottomCenterSprite,
                          bottomRightSprite),
                         (), ())
};

}  // namespace game
