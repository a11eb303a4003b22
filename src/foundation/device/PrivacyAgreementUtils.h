#pragma once

#include "engine/scene/Component.h"
#include "foundation/Engine.h"

namespace game {

// Prepares the rich text of the privacy and age-rating screen.
class PrivacyAgreementUtils : public Component {
public:
    struct ESRBString {
        int TextSize = 0;  // 0: the line has no size tag
        std::string TextContent;

        BOOST_DESCRIBE_CLASS(ESRBString, (), (TextSize, TextContent), (), ())
    };

    // One for each line, empty ones too, without its "<size=32>" tags; closing tags stay. Throws for a line that has
    // another tag before its size.
    static std::vector<ESRBString> GetEsrbStringSet(std::string_view text);

    BOOST_DESCRIBE_CLASS(PrivacyAgreementUtils, (Component), (GetEsrbStringSet), (), ())
};

}  // namespace game
