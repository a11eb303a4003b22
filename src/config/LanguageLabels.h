#pragma once

#include "engine/scene/Component.h"
#include "foundation/Engine.h"

#include <string>
#include <string_view>

namespace engine {
class Label;
class TextMesh;
}  // namespace engine

namespace game {

// Shows a key's text in the label of its object: when started, and again whenever the language changes.
class LanguageString : public Component {
public:
    static constexpr std::string_view languageChanged = "MSG_LANGUAGE_CHANGE";  // a message of the Dispatcher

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

// The same for the text mesh of its object.
class LanguageMeshText : public Component {
public:
    std::string LanguageListID;

    void refreshUI();

private:
    void OnCreated() override;

    Weak<engine::TextMesh> _mesh;

    BOOST_DESCRIBE_CLASS(LanguageMeshText, (Component), (LanguageListID, refreshUI), (), ())
};

// Line spacings by language that templates store beside a text mesh. They are never applied, also not by refreshUI.
class LanguageMeshTextLineSpacing : public Component {
public:
    float chineseLineSpacing = -10;
    float japaneseLineSpacing = -10;
    float otherLineSpacing = -30;

    void refreshUI() {}

private:
    BOOST_DESCRIBE_CLASS(LanguageMeshTextLineSpacing, (Component),
                         (chineseLineSpacing, japaneseLineSpacing, otherLineSpacing, refreshUI), (), ())
};

}  // namespace game
