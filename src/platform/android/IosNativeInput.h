#pragma once

#include "engine/core/math/Rect.h"
#include "engine/scene/Component.h"
#include "foundation/Engine.h"

namespace game {

// On an iPhone, lays the native text field over the InputField of its object, which it disables. Elsewhere it is inert.
class IosNativeInput : public Component {
public:
    void OnSelect(bool selected);              // the widgets call it by name
    void OnKeyboardShow() { _isShow = true; }  // the iOS side does

    // Does nothing while the keyboard isn't shown.
    void CloseNativeInput();

    int KeyboardHeight() const;

    // What the widgets of the first label cover, in pixels from the top left. Empty without a label or its camera.
    engine::Rect LabelScreenBounds() const;

    Event<float> mKeyboardWillShowHandler;  // never raised
    Event<> mKeyboardWillHideHandler;
    Event<float> mKeyboardChangeHandler;

private:
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    void PlaceField() const;
    void ShowLabel(bool shown) const;

    bool _isShow = false;
    int _lastKeyboardHeight = 0;

    BOOST_DESCRIBE_CLASS(IosNativeInput, (Component),
                         (OnSelect, OnKeyboardShow, CloseNativeInput, KeyboardHeight, mKeyboardWillShowHandler,
                          mKeyboardWillHideHandler, mKeyboardChangeHandler),
                         (), ())
};

}  // namespace game
