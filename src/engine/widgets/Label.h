#pragma once

#include "engine/assets/Asset.h"
#include "engine/widgets/Widget.h"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(Alignment, Automatic, Left, Center, Right, Justified)  // Automatic: by the pivot

// A widget that shows a text.
class Label : public Widget {
public:
    void SetText(std::string_view newText) { text = newText; }
    const std::string& Text() const { return text; }

    Weak<Font> font;
    int fontSize = 16;
    Alignment alignment = Alignment::Automatic;

private:
    std::string text;  // named as templates write it

    BOOST_DESCRIBE_CLASS(Label, (Widget), (SetText, Text, font, fontSize, alignment), (), (text))
};

}  // namespace engine
