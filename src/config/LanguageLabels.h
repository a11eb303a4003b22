#pragma once

#include "engine/scene/Component.h"
#include "foundation/Engine.h"

#include <string>
#include <string_view>

namespace engine {
class Label;
}

namespace game {

// Shows a key's text in the label of its object: when started, and again whenever the language changes.
class LanguageString : public Component {
public:
    static constexpr std::string_view kLanguageChanged = "MSG_LANGUAGE_CHANGE";  // a message of the Dispatcher

    std::string LanguageKey;  // empty: the label is left alone

private:
    void OnCreated() override;
    void OnStarted() override { Show(); }
    void OnDestroyed() override { _languageChanged.End(); }
    void Show();

    Weak<engine::Label> _label;
    Subscription _languageChanged;

    BOOST_DESCRIBE_CLASS(LanguageString, (Component), (LanguageKey), (), ())
};

// Shows a key's text in the label of its object: when created, and again when asked.
class LanguageText : public Component {
public:
    std::string LanguageListID;

    void refreshUI();

private:
    void OnCreated() override;

    Weak<engine::Label> _label;

    BOOST_DESCRIBE_CLASS(LanguageText, (Component), (LanguageListID, refreshUI), (), ())
};

}  // namespace game
