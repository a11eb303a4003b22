#pragma once

#include "collections/ResetAtEnd.h"
#include "engine/input/Collider.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "engine/widgets/tweens/WidgetTweens.h"
#include "foundation/Engine.h"

namespace game {

// A control made of a background and a label, and perhaps a second of each.
class LabelSpriteComponent : public Component {
public:
    void SetValue();  // takes a missing background and label from its object, or from below

    std::string text() const { return label->Text(); }
    void set_text(std::string_view value) { label->SetText(value); }
    std::string bgUrl() const { return bgSprite ? bgSprite->SpriteName() : ""; }
    void set_bgUrl(std::string_view value) { bgSprite->SetSprite(value); }

    // Off, it is grey and takes no touches. On, it has the look that it had when this was first set.
    bool interactive() const { return bgSprite && !bgSprite->IsDisabled(); }
    void set_interactive(bool value);

    bool enableCollider() const;
    void set_enableCollider(bool value);
    bool disableBg() const { return bgSprite && bgSprite->IsDisabled(); }
    void set_disableBg(bool value);
    void setLabelGray(int type);  // there is only type 0

    Weak<engine::SpriteWidget> bgSprite, bgSprite2;
    Weak<engine::Label> label, label2;

protected:
    std::string _bgGraySprite;  // without one the background keeps its sprite

private:
    struct OwnLook {
        std::array<Colour, 2> text, effect;
        std::string sprite;
    };

    std::optional<OwnLook> _ownLook;

    BOOST_DESCRIBE_CLASS(LabelSpriteComponent, (Component),
                         (SetValue, text, set_text, bgUrl, set_bgUrl, interactive, set_interactive, enableCollider,
                          set_enableCollider, disableBg, set_disableBg, setLabelGray, bgSprite, bgSprite2, label,
                          label2),
                         (_bgGraySprite), ())
};

// The common button. It grows while it is pressed and sounds when clicked; after a quick tap a bright copy of its
// background grows and fades on the effect layer.
class ScaledLabelSpriteComponent : public LabelSpriteComponent {
public:
    static constexpr std::string_view CLICK_EFFECT = "ClickEffect";

    void UpdateScale();                 // the target's present scale becomes that at rest
    static void ClearAllCacheObject();  // destroys the click effects that wait to be used again

    void OnPress(bool isPressed);
    void OnClick() const;

    static inline std::string clickAudio;
    std::string clickAudioId;  // instead of clickAudio
    bool mute = false;
    std::string disableTips;  // kept for scripts

    Weak<Transform> tweenTarget;  // else its own, unless withoutTweenScale
    bool withoutTweenScale = false;
    Vector3 pressed{1.08f, 1.08f, 1.08f};
    float duration = 0.2f;
    bool clickEffect = true;
    bool isButton = false;  // when grey, it shows the standard button's sprite

protected:
    void OnCreated() override { engine::MakeTouchable(*sceneObject); }
    void OnStarted() override;
    void OnDisabled() override;

private:
    struct Shape {
        Vector2Int size;
        Vector3 scale;
    };

    Shape BackgroundShape() const { return {{bgSprite->width, bgSprite->height}, bgSprite->transform->LocalScale()}; }
    bool ShowsBackground() const { return bgSprite && bgSprite->ActiveAndEnabled(); }
    void CentreBackground();
    void RestoreBackground();
    void PlayClickEffect();
    void OnClickEffectFinished();
    void PutClickEffectAway();

    static inline std::vector<Weak<SceneObject>> _idleEffects;
    static inline const ResetAtEnd _reset{_idleEffects};

    bool _started = false;
    Vector3 _restScale = Vector3::One();
    engine::Pivot _restPivot = engine::Pivot::Center;
    Weak<engine::BoxCollider> _box;  // the background's, unless that keeps it by itself
    engine::Bounds _restBox;
    Vector3 _boxOffset;  // from the background's middle

    std::optional<double> _pressedAt;
    std::optional<Shape> _centredAt;  // the background's, while its pivot is in the middle
    Weak<engine::ScaleTween> _effect;

    BOOST_DESCRIBE_CLASS(ScaledLabelSpriteComponent, (LabelSpriteComponent),
                         (CLICK_EFFECT, UpdateScale, ClearAllCacheObject, OnPress, OnClick, clickAudio, clickAudioId,
                          mute, disableTips, tweenTarget, withoutTweenScale, pressed, duration, clickEffect, isButton),
                         (), ())
};

// Keeps its object where a sprite is.
class ScaledFollowEffect : public Component {
public:
    Weak<engine::SpriteWidget> origin;

private:
    void OnFrame() override;

    BOOST_DESCRIBE_CLASS(ScaledFollowEffect, (Component), (origin), (), ())
};

}  // namespace game
