#include "puzzle/core/framework/ZGestureRecognizer2d.h"

#include "engine/time/Clock.h"

namespace game {
namespace {

class ZGestureTap : public ZGestureRecognizer2d {
public:
    void OnTouchBegin(Vector2 position) override {
        _begin = position;
        _recognizing = true;
    }
    void OnTouchMoved(Vector2 position) override { _recognizing = _recognizing && IsNear(position, _begin); }
    void OnTouchEnd(Vector2 position) override {
        if (CanCtrl && std::exchange(_recognizing, false) && IsNear(position, _begin)) OnTap(_begin);
    }

protected:
    static bool IsNear(Vector2 a, Vector2 b) { return engine::Distance(a, b) <= MoveThreshold; }
    virtual void OnTap(Vector2 position) { DoRecognized(position); }

private:
    Vector2 _begin;
    bool _recognizing = false;
};

// A second tap in time ends the pair, also when it is too far from the first.
class ZGestureDoubleTap : public ZGestureTap {
    void OnTap(Vector2 position) override {
        const double now = engine::Clock::Now();
        if (!_firstTime || now - *_firstTime >= DoubleTapThreshold) {
            _first = position;
            _firstTime = now;
            return;
        }
        _firstTime.reset();
        if (IsNear(position, _first)) DoRecognized(position);
    }

    Vector2 _first;
    std::optional<double> _firstTime;
};

// Once a touch, as soon as the finger is far enough.
class ZGestureDrag : public ZGestureRecognizer2d {
public:
    void OnTouchBegin(Vector2 position) override {
        _begin = position;
        _recognizing = true;
    }
    void OnTouchMoved(Vector2 position) override {
        if (!_recognizing || !CanCtrl || engine::Distance(position, _begin) < MoveThreshold) return;
        _recognizing = false;
        DoRecognized(_begin, position);
    }
    void OnTouchEnd(Vector2 position) override {
        OnTouchMoved(position);
        if (CanCtrl) _recognizing = false;
    }

private:
    Vector2 _begin;
    bool _recognizing = false;
};

class ZGestureSlide : public ZGestureRecognizer2d {
public:
    void OnTouchBegin(Vector2 position) override { DoRecognized(position); }
    void OnTouchMoved(Vector2 position) override { DoRecognized(position); }
    void OnTouchEnd(Vector2) override {}
};

}  // namespace

Ref<ZGestureRecognizer2d> ZGestureRecognizer2d::CreateGesture(GestureType type, GestureRecognized onRecognized) {
    Ref<ZGestureRecognizer2d> gesture;
    switch (type) {
        case GestureType::TAP: gesture = MakeRef<ZGestureTap>(); break;
        case GestureType::DOUBLE_TAP: gesture = MakeRef<ZGestureDoubleTap>(); break;
        case GestureType::DRAG: gesture = MakeRef<ZGestureDrag>(); break;
        case GestureType::SLIDE: gesture = MakeRef<ZGestureSlide>(); break;
        default: return nullptr;
    }
    gesture->_type = type;
    gesture->_onRecognized = std::move(onRecognized);
    return gesture;
}

void ZGestureRecognizer2d::DoRecognized(Vector2 first, Vector2 second) const {
    if (const GestureRecognized report = _onRecognized) report(_type, first, second);
}

}  // namespace game
