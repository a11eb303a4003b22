#pragma once

#include "engine/render/renderers/Renderer.h"
#include "engine/widgets/controls/Toggle.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "ui/widgets/buttons/RestScale.h"

namespace game {

// Scales its target while the object is pressed or hovered over. It takes over those events of its WidgetListener.
class ButtonScale : public Component {
public:
    virtual void OnDown(SceneObject*) { ScaleBy(pressed); }
    virtual void OnUp(SceneObject* object);
    virtual void onEnter(SceneObject*) { ScaleBy(hover); }

    Weak<Transform> tweenTarget;  // else its own
    Vector3 hover{1.1f, 1.1f, 1.1f};
    Vector3 pressed{1.05f, 1.05f, 1.05f};
    float duration = 0.2f;
    bool IsScale = true;
    bool IsSoundOn = true;  // stored only

protected:
    void OnStarted() override;
    void OnEnabled() override { Relax(); }
    void OnDisabled() override { Relax(); }

private:
    void ScaleBy(Vector3 factor);
    void Relax();

    std::optional<RestScale> _scale;  // from its start on

    BOOST_DESCRIBE_CLASS(ButtonScale, (Component),
                         (OnDown, OnUp, onEnter, tweenTarget, hover, pressed, duration, IsScale, IsSoundOn), (), ())
};

// Reports clicks on its object, but not the second of a double tap.
class UIButtonClick : public Component {
public:
    void OnClick();

    std::string AudioName() const { return audioNmae; }
    void set_AudioName(std::string_view value) { audioNmae = value; }

    static inline Weak<UIButtonClick> current;  // the one whose onClick is being raised

    std::vector<engine::WiredCall> calls;  // run with onClick
    Event<> onClick;
    double clickTime = 0;  // of the game: clicks before it are ignored

    // Stored only.
    std::string audioNmae;
    bool PlayAuio = true;
    float btnCD = 0;

protected:
    void OnCreated() override;

private:
    BOOST_DESCRIBE_CLASS(UIButtonClick, (Component),
                         (OnClick, AudioName, set_AudioName, current, calls, onClick, clickTime, audioNmae, PlayAuio,
                          btnCD),
                         (), ())
};

// Shows or hides a check mark; at first it is what the mark's object says.
class CheckBox : public Component {
public:
    bool selected() const { return _selected; }
    void set_selected(bool value);

    Weak<engine::SpriteWidget> fg;

protected:
    void OnCreated() override { _selected = fg && fg->sceneObject->ActiveSelf(); }

private:
    bool _selected = true;

    BOOST_DESCRIBE_CLASS(CheckBox, (Component), (selected, set_selected, fg), (), ())
};

// For a toggle's wired call: the target is active while the toggle is on, or with `invert` while it is off.
class ToggleVisibilityAssistant : public Component {
public:
    void OnStateChange(const engine::Toggle& toggle) const {
        if (target) target->SetActive(toggle.GetValue() != invert);
    }

    Weak<SceneObject> target;
    bool invert = false;

    BOOST_DESCRIBE_CLASS(ToggleVisibilityAssistant, (Component), (OnStateChange, target, invert), (), ())
};

class ToggleRenderer : public Component {
public:
    void Toggle() const { target->SetEnabled(!target->Enabled()); }

    Weak<engine::Renderer> target;

    BOOST_DESCRIBE_CLASS(ToggleRenderer, (Component), (Toggle, target), (), ())
};

}  // namespace game
