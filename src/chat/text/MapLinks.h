#pragma once

#include "engine/core/Describe.h"

#include <optional>
#include <string>

namespace game {

struct LinkedPlace {
    int kingdom = 0;  // 0 when the link names none
    int x = 0;
    int y = 0;

    bool operator==(const LinkedPlace&) const = default;
};
BOOST_DESCRIBE_STRUCT(LinkedPlace, (), (kingdom, x, y))

// Links to the world map in the markup of a line: coordinates that a player has typed, and shared bookmarks.
class MapLinks {
public:
    // The deployment setting with the address that begins a coordinate's link.
    static constexpr std::string_view siteSetting = "chat.site";

    // The text for a label: white, and each "345:678" or "K:12 345,678" in it a link. No visible character changes.
    static std::string MarkCoordinates(std::string_view text);
    static std::string LinkCoordinates(std::string_view text);  // without the colour

    static std::string Bookmark(LinkedPlace place);

    // Where the address of a link of either kind leads; nothing for any other, or when a field is no number.
    static std::optional<LinkedPlace> Read(std::string_view url);

    BOOST_DESCRIBE_CLASS(MapLinks, (), (MarkCoordinates, Bookmark, Read), (), ())
};

}  // namespace game
