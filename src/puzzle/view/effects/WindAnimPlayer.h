#pragma once

#include "engine/scene/Transform.h"
#include "engine/time/Timer.h"
#include "foundation/Engine.h"
#include "puzzle/core/board/ZCoordinate.h"
#include "puzzle/core/elements/ZEraseKinds.h"

namespace game::FrameAnim {

// Whirls two specials that were swapped together. Each shows as the frame animation KIND_COURSE with the clip
// KIND_Course. Whoever took it from the pool gives it back.
class WindAnimPlayer : public Component {
public:
    enum class EnwindAnimType {
        DoubleColorAnim = 1,
        SquareAnim1,
        SquareAnim2,
        LineHAnim1,
        LineHAnim2,
        LineVAnim,
        LineVAnim2,
    };
    BOOST_DESCRIBE_NESTED_ENUM(EnwindAnimType, DoubleColorAnim, SquareAnim1, SquareAnim2, LineHAnim1, LineHAnim2,
                               LineVAnim, LineVAnim2)

    // Ignored while it plays. `loaded` is called when both frame animations have begun.
    void PlayAnim(std::string_view trigger, ZElementName first, ZElementName second, ZDirection direction,
                  float seconds, std::function<void()> loaded);
    bool isPlaying() const { return _playing.Active(); }

    // Its own clip, from m3_wind_anim; empty for an unknown trigger and for a diagonal.
    static std::string GetAnimName(std::string_view trigger, ZDirection direction);

    Weak<Transform> element1Trans, element2Trans;

private:
    void OnDisabled() override { _playing.Cancel(); }
    bool PlayFrameAnim(ZElementName kind, Transform* parent, float seconds);

    engine::TimerHandle _playing;

    BOOST_DESCRIBE_CLASS(WindAnimPlayer, (Component), (PlayAnim, isPlaying, GetAnimName, element1Trans, element2Trans),
                         (), ())
};

}  // namespace game::FrameAnim
