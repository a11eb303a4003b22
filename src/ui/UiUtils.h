#pragma once

#include "foundation/Engine.h"

#include <optional>

namespace game {

// Small chores of the interface.
// Not yet: all that needs widgets.
class UiUtils {
public:
    // "[first]second", or the second alone when the first is empty.
    static std::string AddBrackets(std::string_view first, std::string_view second);

    // The address of the last link in a text with markup.
    static std::optional<std::string> GetUrlFromText(std::string_view text);

    BOOST_DESCRIBE_CLASS(UiUtils, (), (AddBrackets, GetUrlFromText), (), ())
};

}  // namespace game
