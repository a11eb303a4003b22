#pragma once

#include "engine/scene/Component.h"
#include "foundation/Engine.h"

namespace game {

// Keeps the CanvasText beside it showing a text code in the puzzle's language. Any other kind of label keeps its text.
class ZLocalizeLabel : public Component {
public:
    // Of the component's object, added if need be. The parameter is none, a number, a text, or a list of such.
    static ZLocalizeLabel& SetText(Component& component, std::string code, Value parameter = {});
    static ZLocalizeLabel& GetOrCreate(Component& component, std::string code);

    void UpdateText();
    void OnLanguageChange(const std::string&) { UpdateText(); }

    std::optional<std::string> orgText;

private:
    void OnCreated() override;
    void OnDestroyed() override { _language.End(); }

    Value _parameter;
    Subscription _language;

    BOOST_DESCRIBE_CLASS(ZLocalizeLabel, (Component), (SetText, GetOrCreate, UpdateText, OnLanguageChange, orgText), (),
                         ())
};

}  // namespace game
