#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "ui/util/tweens/UTweener.h"

namespace game {

// When a ValueTween puts its value back to the beginning, and whether a run ends exactly on ResetToEnd.
struct TweenHabits {
    bool resetsAtPlay = false;
    bool resetsAfterDelay = false;
    bool snapsToEnd = false;
};

// Moves one value of a target, which is found on its own object unless the template names one. Numbers stay between
// the two ends; vectors follow a curve beyond them. The resets ignore the direction, so a snap ends on `to` either way.
template <class T>
class ValueTween : public UTweener {
public:
    using UTweener::Play;
    void Play() override { Play(_habits.resetsAtPlay); }
    void ResetToBeginning() override { Show(from); }
    void ResetToEnd() override { Show(to); }

    T from, to;

protected:
    explicit ValueTween(TweenHabits habits, T ends = {}) : from(ends), to(ends), _habits(habits) {}

    virtual void FindTarget() = 0;
    virtual void Show(T value) = 0;

    void OnCreated() override {
        FindTarget();
        if (_habits.snapsToEnd) onFinished.Add(static_cast<UTweener*>(this), &UTweener::ResetToEnd);
        UTweener::OnCreated();
    }
    void OnPlayStart() override {
        if (_habits.resetsAfterDelay) ResetToBeginning();
    }
    using UTweener::OnUpdate;
    void OnUpdate(float percent) override {
        Show(Between(std::same_as<T, float> ? engine::Clamp01(percent) : percent));
    }

    T Between(float share) const { return IsInverse() ? to + (from - to) * share : from + (to - from) * share; }

private:
    const TweenHabits _habits;

    BOOST_DESCRIBE_CLASS(ValueTween, (UTweener), (from, to), (), ())
};

class UTransformTween : public ValueTween<Vector3> {
public:
    Weak<Transform> m_transform;

protected:
    using ValueTween::ValueTween;
    void FindTarget() override;

private:
    BOOST_DESCRIBE_CLASS(UTransformTween, (ValueTween<Vector3>), (m_transform), (), ())
};

// Never leaves the box between its ends. Its resets follow m_reverse.
class UTweenPosition : public UTransformTween {
public:
    UTweenPosition() : UTransformTween({.resetsAtPlay = true, .resetsAfterDelay = true, .snapsToEnd = true}) {}

    void SetPosition(Vector3 position) const;
    void ResetPosition(bool isFrom) const { SetPosition(isFrom ? from : to); }
    void ResetToBeginning() override { ResetPosition(!m_reverse); }
    void ResetToEnd() override { ResetPosition(m_reverse); }

    bool m_local = false;

private:
    void Show(Vector3 value) override { SetPosition(Min(Max(value, Min(from, to)), Max(from, to))); }

    BOOST_DESCRIBE_CLASS(UTweenPosition, (UTransformTween), (SetPosition, ResetPosition, m_local), (), ())
};

class UTweenRotation : public UTransformTween {
public:
    UTweenRotation() : UTransformTween({.resetsAtPlay = true, .snapsToEnd = true}) {}

    void SetRotation(Vector3 angles) const;

    bool m_local = false;

private:
    void Show(Vector3 value) override { SetRotation(value); }
    void OnPlayEnd() override;

    BOOST_DESCRIBE_CLASS(UTweenRotation, (UTransformTween), (SetRotation, m_local), (), ())
};

class UTweenScale : public UTransformTween {
public:
    UTweenScale() : UTransformTween({.resetsAtPlay = true, .snapsToEnd = true}) {}

    void SetScale(Vector3 scale) const;

    float extraDelay = 0;  // stored only

private:
    void Show(Vector3 value) override { SetScale(value); }

    BOOST_DESCRIBE_CLASS(UTweenScale, (UTransformTween), (SetScale, extraDelay), (), ())
};

// Fades graphics of a canvas and sprite renderers; an empty list stands for all on and below its object.
class UTweenAlpha : public ValueTween<float> {
public:
    UTweenAlpha() : ValueTween({.resetsAtPlay = true, .snapsToEnd = true}, 1) {}

    void SetAlpha(float alpha);
    float GetAlpha() const { return _alpha; }

    std::vector<Weak<engine::Graphic>> m_graphics;
    std::vector<Weak<engine::SpriteRenderer>> m_sprites;
    std::vector<std::string> filterNames;  // of objects whose graphics are left alone

private:
    void FindTarget() override;
    void Show(float value) override { SetAlpha(value); }

    float _alpha = 0;

    BOOST_DESCRIBE_CLASS(UTweenAlpha, (ValueTween<float>), (SetAlpha, GetAlpha, m_graphics, m_sprites, filterNames), (),
                         ())
};

class UTweenImage : public ValueTween<float> {
public:
    UTweenImage() : ValueTween({.resetsAfterDelay = true, .snapsToEnd = true}, 1) {}

    void SetValue(float fillAmount) const;

    Weak<engine::CanvasImage> image;

private:
    void FindTarget() override;
    void Show(float value) override { SetValue(value); }

    BOOST_DESCRIBE_CLASS(UTweenImage, (ValueTween<float>), (SetValue, image), (), ())
};

// Changes one side of a canvas rectangle.
class USideTween : public ValueTween<float> {
public:
    Weak<engine::RectTransform> m_transform;

protected:
    explicit USideTween(int axis) : ValueTween({.resetsAfterDelay = true}), _axis(axis) {}
    void FindTarget() override;
    void Show(float value) override;

private:
    const int _axis;

    BOOST_DESCRIBE_CLASS(USideTween, (ValueTween<float>), (m_transform), (), ())
};

class UTweenWidth : public USideTween {
public:
    enum class DirectionStyle { RightToLeft, LeftToRight, SideToMiddle };
    BOOST_DESCRIBE_NESTED_ENUM(DirectionStyle, RightToLeft, LeftToRight, SideToMiddle)

    UTweenWidth() : USideTween(0) {}
    void SetWidth(float width) { Show(width); }

    DirectionStyle m_sdirecttiontyle{};  // stored only

    BOOST_DESCRIBE_CLASS(UTweenWidth, (USideTween), (SetWidth, m_sdirecttiontyle), (), ())
};

class UTweenHight : public USideTween {
public:
    enum class DirectionStyle { TopToBottom, BottomToTop, SideToMiddle };
    BOOST_DESCRIBE_NESTED_ENUM(DirectionStyle, TopToBottom, BottomToTop, SideToMiddle)

    UTweenHight() : USideTween(1) {}
    void SetHight(float height) { Show(height); }

    DirectionStyle m_sdirecttiontyle{};  // stored only

    BOOST_DESCRIBE_CLASS(UTweenHight, (USideTween), (SetHight, m_sdirecttiontyle), (), ())
};

}  // namespace game
