#include "engine/input/Gestures.h"

#include "engine/core/Log.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/Physics.h"
#include "engine/time/Clock.h"

namespace engine {
namespace {

using GestureEvent = Event<const Gesture&>;

// Follows the fingers through one frame and notes what to tell. The handlers run afterwards, so they may do anything.
class Recogniser {
public:
    using Reports = std::vector<std::pair<const GestureEvent*, Gesture>>;

    Reports Step() {
        for (Finger& finger : _fingers) Update(finger);
        for (const Touch& touch : Input::touches) {
            if (touch.phase == TouchPhase::Began && !Input::IsOverUi(touch.finger)) Begin(touch);
        }
        if (_fingers.size() > 1) {
            for (Finger& finger : _fingers) EndMove(finger);
            FollowPair(_fingers[0], _fingers[1]);
        } else if (!_fingers.empty()) {
            FollowAlone(_fingers[0]);
        }
        for (Finger& finger : _fingers) Conclude(finger);
        std::erase_if(_fingers, [](const Finger& finger) { return finger.IsOver(); });
        return std::exchange(_reports, {});
    }

    // False when that is known already.
    bool BreakOff() {
        bool isNew = false;
        for (Finger& finger : _fingers)
            isNew |= std::exchange(finger.phase, TouchPhase::Cancelled) != TouchPhase::Cancelled;
        return isNew;
    }

private:
    enum class Doing { MayTap, Holding, Swiping, Dragging, Nothing };

    struct Finger {
        Gesture gesture;
        TouchPhase phase = TouchPhase::Began;
        Doing doing = Doing::MayTap;

        bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled; }
    };

    void Tell(const GestureEvent& event, const Gesture& gesture) { _reports.emplace_back(&event, gesture); }

    static void Pick(Gesture& gesture) {
        const std::vector<TouchCamera> main{{Camera::Main()}};
        for (const auto& [camera, isUi] : Gestures::cameras.empty() ? main : Gestures::cameras) {
            if (!camera || !camera->ActiveAndEnabled()) continue;
            const Ray ray = camera->ScreenRay(gesture.position);
            if (const auto hit = Physics::Cast(ray, Physics::endless, Gestures::pickableLayers & camera->layers)) {
                gesture.picked = hit->object;
                gesture.pickedCamera = camera;
                gesture.isUiCamera = isUi;
                return;
            }
        }
    }

    void Begin(const Touch& touch) {
        Gesture gesture{.finger = touch.finger,
                        .touchCount = static_cast<int>(Input::touches.size()),
                        .startPosition = touch.position,
                        .position = touch.position,
                        .deltaTime = Clock::UnscaledDelta()};
        Pick(gesture);
        Tell(Gestures::touchStart, gesture);
        _fingers.push_back({gesture});
    }

    static void Update(Finger& finger) {
        Gesture& gesture = finger.gesture;
        const auto touch = std::ranges::find(Input::touches, gesture.finger, &Touch::finger);
        if (touch == Input::touches.end()) finger.phase = TouchPhase::Cancelled;
        gesture.deltaPosition = {};
        if (finger.IsOver()) return;

        finger.phase = touch->phase;
        gesture.touchCount = static_cast<int>(Input::touches.size());
        gesture.isOverUi = Input::IsOverUi(gesture.finger);
        gesture.position = touch->position;
        gesture.deltaPosition = touch->delta;
        gesture.deltaTime = Clock::UnscaledDelta();
        gesture.actionTime += gesture.deltaTime;
    }

    void FollowAlone(Finger& finger) {
        const Gesture& gesture = finger.gesture;
        if (finger.IsOver()) return;
        const bool resting = finger.doing == Doing::MayTap || finger.doing == Doing::Holding;
        if (resting && Distance(gesture.position, gesture.startPosition) >= Gestures::ClickDistance()) {
            finger.doing = gesture.picked ? Doing::Dragging : Doing::Swiping;
            // It starts where the finger last was, so that this frame's way isn't lost.
            Gesture start = gesture;
            start.position -= std::exchange(start.deltaPosition, {});
            Tell(gesture.picked ? Gestures::dragStart : Gestures::swipeStart, start);
        }
        if (finger.doing == Doing::Dragging) Tell(Gestures::drag, gesture);
        if (finger.doing == Doing::Swiping) Tell(Gestures::swipe, gesture);
        if (finger.doing == Doing::MayTap && Clock::Reached(gesture.actionTime, Gestures::longTapSeconds)) {
            finger.doing = Doing::Holding;
            Tell(Gestures::longTapStart, gesture);
        }
    }

    void FollowPair(const Finger& first, const Finger& second) {
        const Gesture& one = first.gesture;
        const Gesture& other = second.gesture;
        Gesture both = one;
        both.position = (one.position + other.position) / 2;
        both.deltaPosition = (one.deltaPosition + other.deltaPosition) / 2;
        if (first.IsOver() || second.IsOver()) {
            return Tell(std::exchange(_pinched, false) ? Gestures::pinchEnd : Gestures::cancelTwoFingers, both);
        }

        const float spread = Distance(one.position, other.position) -
                             Distance(one.position - one.deltaPosition, other.position - other.deltaPosition);
        if (!Gestures::pinchEnabled || spread == 0) return;
        _pinched = true;
        both.deltaPinch = std::abs(spread);
        Tell(spread < 0 ? Gestures::pinchIn : Gestures::pinchOut, both);
        Tell(Gestures::pinch, both);
    }

    void EndMove(Finger& finger) {
        const Doing did = std::exchange(finger.doing, Doing::Nothing);
        if (did == Doing::Dragging) Tell(Gestures::dragEnd, finger.gesture);
        if (did == Doing::Swiping) Tell(Gestures::swipeEnd, finger.gesture);
    }

    void Conclude(Finger& finger) {
        if (!finger.IsOver()) return Tell(Gestures::touchDown, finger.gesture);
        const bool lifted = finger.phase == TouchPhase::Ended;
        if (lifted && finger.doing == Doing::MayTap) Tell(Gestures::tap, finger.gesture);
        EndMove(finger);
        Tell(lifted ? Gestures::touchUp : Gestures::cancel, finger.gesture);
    }

    std::vector<Finger> _fingers;  // the oldest first
    bool _pinched = false;
    Reports _reports;
};

Recogniser recogniser;
Weak<GestureRoot> gestureRoot;

bool GesturesAreOn() {
    return Gestures::enabled && !Gestures::suspended && (!gestureRoot || gestureRoot->ActiveAndEnabled());
}

}  // namespace

float Gestures::ClickDistance() {
    return 15 * screen.dpi / 160;
}

void Gestures::Reset() {
    recogniser = {};
    interrupted.Raise();
}

void Gestures::Recognise() {
    if (!GesturesAreOn()) {
        if (recogniser.BreakOff()) Guarded([] { interrupted.Raise(); });
        return;
    }
    for (const auto& report : recogniser.Step()) {
        // A tap that opens a window switches gestures off; its finger still leaves.
        if (!suspended) Guarded([&report] { report.first->Raise(report.second); });
    }
}

void Gestures::Shutdown() {
    for (GestureEvent* event :
         {&touchStart, &touchDown, &touchUp, &cancel, &tap, &longTapStart, &swipeStart, &swipe, &swipeEnd, &dragStart,
          &drag, &dragEnd, &pinch, &pinchIn, &pinchOut, &pinchEnd, &cancelTwoFingers}) {
        event->Clear();
    }
    interrupted.Clear();
    enabled = pinchEnabled = twistEnabled = true;
    suspended = false;
    cameras.clear();
    pickableLayers = ~0u;
    Reset();
}

void GestureRoot::OnEnabled() {
    gestureRoot = this;
    Gestures::cameras = cameras;
    Gestures::pickableLayers = pickableLayers;
}

}  // namespace engine
