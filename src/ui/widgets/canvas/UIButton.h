#pragma once

#include "engine/canvas/Graphic.h"
#include "engine/tween/Tween.h"
#include "ui/widgets/canvas/PassThrough.h"

namespace game::Pylon::UGUIEX {

// A canvas button that shrinks and darkens while it is pressed, with the graphics right below it and its press
// children. A click is a release within 30 pixels and half a second; one after a drag reports nothing at all.
class UIButton : public engine::PointerHandler {
public:
    using PointerData = engine::PointerData;

    void SetClick(std::function<void(SceneObject*)> callback) { onClickCallback = std::move(callback); }
    void ClearOnClick() { onClickCallback = nullptr; }
    void OnClickVirtual() const;  // a click without a finger
    void Dispose();               // clears all callbacks

    void AddPressChild(SceneObject* child) { pressChildren.emplace_back(child); }
    void RemovePressChild(SceneObject* child);
    void ClearPressChild() { pressChildren.clear(); }

    void PlayScaleTween(float factor);
    void PlayColorTween(Colour colour);

    // Scripts call these; the button changes no sprite.
    void SetOriginalSpriteName(std::string_view) {}
    void ChangeSprite() {}
    void revertSprite() {}

    void OnPointerDown(const PointerData& data) override;
    void OnPointerUp(const PointerData& data) override;
    void OnPointerEnter(const PointerData& data) override;
    void OnPointerExit(const PointerData& data) override;

    std::function<void()> onPointerDown;
    std::function<void()> onPointerEnter, onPointerExit;  // while it is pressed
    std::function<void(float, float)> onPointerUp;        // with the finger's place; then, for a click, these two
    std::function<void(SceneObject*)> onClickCallback;
    std::function<void(float, float)> onClickCallbackAction;

    bool playAnim = true, playPressScale = true, playPressColor = true;
    bool penetrable = false;  // press and release go on to what lies behind
    Colour normalColor = Colour::White();
    Colour pressedColor{0.78431374f, 0.78431374f, 0.78431374f};
    float colorTweenDuration = 0.05f;
    std::vector<Weak<SceneObject>> pressChildren;

    bool isClick = false;  // of the last release
    bool isPressing = false;
    Vector3 settingScale = Vector3::One();  // at rest

protected:
    void OnCreated() override { settingScale = transform->LocalScale(); }
    void OnDisabled() override;

private:
    using Tweens = std::vector<Ref<engine::Tween>>;

    void RememberRest();
    void LetGo();

    PassThrough _press;
    double _pressedAt = 0;
    Vector2 _pressedWhere;
    std::vector<std::pair<Weak<engine::Graphic>, Colour>> _restColours;  // these two: while it is pressed
    std::vector<std::pair<Weak<Transform>, Vector2>> _restScales;
    Tweens _scaleTweens, _colourTweens;

    BOOST_DESCRIBE_CLASS(UIButton, (engine::PointerHandler),
                         (SetClick, ClearOnClick, OnClickVirtual, Dispose, AddPressChild, RemovePressChild,
                          ClearPressChild, PlayScaleTween, PlayColorTween, SetOriginalSpriteName, ChangeSprite,
                          revertSprite, onPointerDown, onPointerEnter, onPointerExit, onPointerUp, onClickCallback,
                          onClickCallbackAction, playAnim, playPressScale, playPressColor, penetrable, normalColor,
                          pressedColor, colorTweenDuration, pressChildren, isClick, isPressing, settingScale),
                         (), ())
};

}  // namespace game::Pylon::UGUIEX
