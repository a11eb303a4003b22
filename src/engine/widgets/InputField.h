#pragma once

#include "engine/core/Event.h"
#include "engine/widgets/Label.h"

namespace engine {

// A text that the player edits, shown on a label.
class InputField : public Component {
public:
    const std::string& GetValue() const { return value; }
    void SetValue(std::string_view text);  // only a real change raises onChange

    bool IsSelected() const;

    Weak<Label> label;
    Event<> onChange;

private:
    std::string value;  // named as templates write it

    BOOST_DESCRIBE_CLASS(InputField, (Component), (GetValue, SetValue, IsSelected, label, onChange), (), (value))
};

}  // namespace engine
