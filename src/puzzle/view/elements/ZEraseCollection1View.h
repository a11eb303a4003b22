#pragma once

#include "engine/animation/SkeletonAnimation.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "puzzle/view/elements/IdleChoice.h"
#include "puzzle/view/elements/ZEraseElementView.h"

namespace game {

// The names of a figure's animations.
BOOST_DEFINE_ENUM_CLASS(Collection1AnimType, Motionless, Idle, LookAround, Fly, Falling, Bounce)

// A figure in a block of wood that is to be brought down. It idles, with pauses, until something happens to it.
class ZEraseCollection1View : public ZEraseElementView {
public:
    struct AnimProbs {
        Collection1AnimType AnimType{};
        float prob = 0;

        BOOST_DESCRIBE_CLASS(AnimProbs, (), (AnimType, prob), (), ())
    };

    void InitElement(ZEraseElement& piece) override;
    void Reset() override;
    void SetSortingOrder(std::string_view layer, int order) override;
    void PlayFallingAnim() override { PlayAnim(Collection1AnimType::Falling, false); }
    void PlayFallEndAnim(bool isCollected) override;
    void PlayCollectAnim() override;

    void PlayAnim(Collection1AnimType type, bool isLoop);
    void PlayIdleAnim();
    static Collection1AnimType CalculateProb(const std::vector<AnimProbs>& choices);

    // Runs once, when the next animation ends.
    void AddCompleteCallBack(std::function<void()> action);
    void UnRegisterAll() { _completions.clear(); }

    Weak<engine::SkeletonAnimation> animPlayer;
    Weak<engine::MeshRenderer> animPlayerMeshRenderer;
    Weak<engine::SpriteRenderer> woodSprite;
    Weak<engine::ParticleSystem> woodBlockPs;
    std::vector<AnimProbs> IdleProbs;
    float idleLowerLimit = 0, idleUpperLimit = 0;  // of a pause, in seconds

private:
    void Show(Collection1AnimType type, bool isLoop);
    void Rest();

    std::vector<std::function<void()>> _completions;
    Subscription _completed;
    engine::RoutineHandle _pause;

    BOOST_DESCRIBE_CLASS(ZEraseCollection1View, (ZEraseElementView),
                         (PlayAnim, PlayIdleAnim, CalculateProb, AddCompleteCallBack, UnRegisterAll, animPlayer,
                          animPlayerMeshRenderer, woodSprite, woodBlockPs, IdleProbs, idleLowerLimit, idleUpperLimit),
                         (), ())
};

}  // namespace game
