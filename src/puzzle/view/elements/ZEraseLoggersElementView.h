#pragma once

#include "engine/animation/ClipPlayer.h"
#include "puzzle/view/elements/ZEraseElementView.h"

namespace game {

// A saw, and the log that it draws in. The template points up.
class ZEraseLoggersElementView : public ZEraseElementView {
public:
    void InitElement(ZEraseElement& piece) override;
    void Reset() override;
    void ChangeTimberLength(int cells);
    void PlayBlockEffect();

    static Vector3 GetLoggerDirection(int direction);  // as angles

    Weak<engine::SortingGroup> objectLayer;
    Weak<Transform> loggersContent;
    Weak<Transform> loggersTimber;  // at the log's far end
    // Nothing here can mask the part that has gone into the saw, so this sprite, which hangs down from the far end, is
    // kept as long as the log. May be left out.
    Weak<engine::SpriteRenderer> trunk;
    Weak<engine::ClipPlayer> loggerShakeAnim;

private:
    void ShortenLoggers(int plaidNumber) override;
    void FitTrunk();

    BOOST_DESCRIBE_CLASS(ZEraseLoggersElementView, (ZEraseElementView),
                         (ChangeTimberLength, PlayBlockEffect, GetLoggerDirection, objectLayer, loggersContent,
                          loggersTimber, trunk, loggerShakeAnim),
                         (), ())
};

}  // namespace game
