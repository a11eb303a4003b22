// The tweens that are made by Tween's own functions.

#include "engine/core/Log.h"
#include "engine/core/types/Shape.h"
#include "engine/tween/Tween.h"

namespace engine {
namespace {

template <class T>
T Between(T start, T end, float share) {
    if (share == 0) return start;
    if (share == 1) return end;
    if constexpr (std::integral<T>) {
        return Round<T>(std::lerp(static_cast<double>(start), static_cast<double>(end), double{share}));
    } else if constexpr (std::same_as<T, Quaternion>) {
        return SlerpUnclamped(start, end, share);
    } else {
        return LerpUnclamped(start, end, share);
    }
}

class MotionTween : public Tween {
protected:
    using Tween::Tween;
    virtual void Apply(float share) = 0;

private:
    void Show(Moment moment, const Pass&) final {
        Guarded([&] { Apply(ShareAt(moment)); });
    }
    void ShowStart(const Pass&) final {
        Guarded([&] { Apply(0); });
    }
};

template <class T>
class ValueTween final : public MotionTween {
public:
    // Takes either a getter or a start value.
    ValueTween(std::function<T()> get, std::optional<T> start, T end, float seconds, std::function<void(T)> set)
        : MotionTween(seconds), _get(std::move(get)), _set(std::move(set)), _start(start), _shown(start), _end(end) {}

private:
    void Apply(float share) override {
        if (!_start) _start = _get();
        _shown = Between(*_start, _end, share);
        _set(*_shown);
    }

    void Change(const Value* start, const Value& end) override {
        const T newEnd = FromValue<T>(end);
        _start = start ? FromValue<T>(*start) : _get ? std::nullopt : _shown;
        _shown = _start;
        _end = newEnd;
    }

    void DropCallables() override {
        Tween::DropCallables();
        _get = nullptr;
        _set = nullptr;
    }

    std::function<T()> _get;
    std::function<void(T)> _set;
    std::optional<T> _start, _shown;
    T _end;
};

class DrivenTween final : public MotionTween {
public:
    DrivenTween(float seconds, std::function<Motion()> begin) : MotionTween(seconds), _begin(std::move(begin)) {}

private:
    void Apply(float share) override {
        if (_begin) _motion = std::exchange(_begin, nullptr)();
        if (_motion) _motion(share);
    }

    void DropCallables() override {
        Tween::DropCallables();
        _begin = nullptr;
        _motion = nullptr;
    }

    std::function<Motion()> _begin;
    Motion _motion;
};

}  // namespace

template <Tweenable T>
Ref<Tween> Tween::To(std::type_identity_t<std::function<T()>> get, std::type_identity_t<std::function<void(T)>> set,
                     T end, float seconds) {
    return MakeRef<ValueTween<T>>(std::move(get), std::nullopt, end, seconds, std::move(set));
}

template <Tweenable T>
Ref<Tween> Tween::FromTo(T start, T end, float seconds, std::type_identity_t<std::function<void(T)>> set) {
    return MakeRef<ValueTween<T>>(nullptr, start, end, seconds, std::move(set));
}

Ref<Tween> Tween::Call(float seconds, Action action) {
    return Drive(seconds, nullptr)->OnComplete(std::move(action));
}

Ref<Tween> Tween::Drive(float seconds, std::function<Motion()> begin) {
    return MakeRef<DrivenTween>(seconds, std::move(begin));
}

#define ENGINE_TWEENS_OF(T)                                                                 \
    template Ref<Tween> Tween::To<T>(std::function<T()>, std::function<void(T)>, T, float); \
    template Ref<Tween> Tween::FromTo<T>(T, T, float, std::function<void(T)>)
ENGINE_TWEENS_OF(float);
ENGINE_TWEENS_OF(int32_t);
ENGINE_TWEENS_OF(int64_t);
ENGINE_TWEENS_OF(Vector2);
ENGINE_TWEENS_OF(Vector3);
ENGINE_TWEENS_OF(Vector4);
ENGINE_TWEENS_OF(Colour);
ENGINE_TWEENS_OF(Quaternion);

}  // namespace engine
