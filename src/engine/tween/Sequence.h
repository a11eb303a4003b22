#pragma once

#include "engine/tween/Tween.h"

#include <vector>

namespace engine {

// Tweens and calls on one time line; sequences nest. However long a step is, the callbacks that it passes run in the
// order of their times. They run in every loop that goes forward. Its own ease is Linear.
//
// A tween gets its delay and loops before it is added; an endless one plays once, and one whose target is destroyed
// is skipped. Adding null does nothing. Adding throws when either has started or lies in a sequence already.
class Sequence final : public Tween {
public:
    static Ref<Sequence> Make();

    Ref<Sequence> Append(Ref<Tween> tween);  // behind all that is there
    Ref<Sequence> Join(Ref<Tween> tween);    // together with what was appended last
    Ref<Sequence> Insert(float at, Ref<Tween> tween);
    Ref<Sequence> AppendInterval(float seconds);
    Ref<Sequence> AppendCall(Action action);
    Ref<Sequence> InsertCall(float at, Action action);

private:
    struct Part {
        double at;
        Ref<Tween> tween;

        double Begin() const { return at + tween->_delay; }
    };

    Sequence();

    void RequireOpen() const;
    Ref<Sequence> Add(double at, Ref<Tween> tween);
    bool IsLinear() const { return _ease == EaseKind::Linear && _curve.keys.empty(); }
    void MoveParts(double seconds, Pass pass);

    void Show(Moment moment, const Pass& pass) override;
    void ShowStart(const Pass& pass) override;
    double NextInnerStop() const override;
    void KillParts(bool announce) override;
    void DropCallables() override;

    std::vector<Part> _parts;  // by their begin, equals in the order of adding
    double _lastAppendedAt = 0;
    Moment _shown;
    bool _sealed = false;  // it has started; unlike _begun, a Rewind leaves this

    BOOST_DESCRIBE_CLASS(Sequence, (Tween), (Make, Append, Join, Insert, AppendInterval, AppendCall, InsertCall), (),
                         ())
};

}  // namespace engine
