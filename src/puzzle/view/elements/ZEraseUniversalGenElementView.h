#pragma once

#include "engine/animation/ClipPlayer.h"
#include "engine/time/Timer.h"
#include "foundation/events/ZEventManager.h"
#include "puzzle/view/elements/ZEraseElementView.h"

namespace game {

// A generator, with the kind that it makes. While it is enabled it refills its piece whenever a fall has ended.
class ZEraseUniversalGenElementView : public ZEraseElementView {
public:
    void InitElement(ZEraseElement& piece) override;
    void PlayDefaultAnim();  // soon, or two seconds later while the other plays
    void PlayScaleAnim() { Restart("UniversalGen_2"); }

    Weak<engine::SpriteRenderer> icon, genElementIcon;
    Weak<engine::ClipPlayer> animation;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void PlayScaleAnimation() override { PlayScaleAnim(); }
    void Restart(std::string_view clip);
    void Refill();

    Ref<ZEventListener> _fallEnd;
    engine::TimerHandle _toDefault;

    BOOST_DESCRIBE_CLASS(ZEraseUniversalGenElementView, (ZEraseElementView),
                         (PlayDefaultAnim, PlayScaleAnim, icon, genElementIcon, animation), (), ())
};

}  // namespace game
