#pragma once

#include "foundation/Engine.h"

namespace game {

// An alliance's banner and the badge on it. The banner's colour is also that of its borders.
class AllianceFlagInfo : public Object {
public:
    static const std::vector<std::string> bannerStyleList, badgeIconList;  // sprites
    static const std::vector<Colour> bannerColorList, bannerStyleColorList, badgeColorList;
    static AllianceFlagInfo& defaultFlag();

    static bool IsBannerInList(std::string_view name);
    static bool IsBadgeInList(std::string_view name);

    // The first for an index outside the list.
    static Colour GetBannerColor(int index);
    static Colour GetBannerStyleColor(int index);
    static Colour GetBadgeColor(int index);

    static Ref<AllianceFlagInfo> Make(const AllianceFlagInfo& other);
    static Ref<AllianceFlagInfo> Make(std::string bannerStyle, std::string badge, int bannerColIndex,
                                      int badgeColIndex);

    // Each says whether something has changed. An unknown name stands for the first of its list.
    bool Update(std::string mbanner, std::string mbadge, int bannerColIndex, int badgeColIndex);
    bool UpdateBannerAndBadgeIcon(std::string mbanner, std::string mbadge);
    bool UpdateColor(int bannerColIndex, int badgeColIndex);
    bool UpdateBannerColor(int index);
    bool UpdateBadgeColor(int index);

    // Clear until the first update.
    Colour bannerColor() const { return _bannerColor; }
    Colour bannerStyleColor() const { return _bannerStyleColor; }
    Colour badgeColor() const { return _badgeColor; }

    std::string bannerStyle, badge;
    int bannerColorIndex = 0, badgeColorIndex = 0;

private:
    Colour _bannerColor = Colour::Clear(), _bannerStyleColor = Colour::Clear(), _badgeColor = Colour::Clear();

    BOOST_DESCRIBE_CLASS(AllianceFlagInfo, (),
                         (bannerStyleList, badgeIconList, bannerColorList, bannerStyleColorList, badgeColorList,
                          defaultFlag, IsBannerInList, IsBadgeInList, GetBannerColor, GetBannerStyleColor,
                          GetBadgeColor, (Ref<AllianceFlagInfo>(const AllianceFlagInfo&))Make,
                          (Ref<AllianceFlagInfo>(std::string, std::string, int, int))Make, Update,
                          UpdateBannerAndBadgeIcon, UpdateColor, UpdateBannerColor, UpdateBadgeColor, bannerColor,
                          bannerStyleColor, badgeColor, bannerStyle, badge, bannerColorIndex, badgeColorIndex),
                         (), ())
};

}  // namespace game
