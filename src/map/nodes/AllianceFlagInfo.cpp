#include "map/nodes/AllianceFlagInfo.h"

#include "collections/Singleton.h"

namespace game {
namespace {

std::vector<Colour> FlagColours(std::initializer_list<uint32_t> rgbs) {
    std::vector<Colour> colours;
    for (const uint32_t rgb : rgbs) {
        colours.push_back(engine::ToColour({uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb)}));
    }
    return colours;
}

Colour ColourOrFirst(const std::vector<Colour>& colours, int index) {
    return colours[index >= 0 && index < std::ssize(colours) ? index : 0];
}

struct DefaultFlag : Singleton<DefaultFlag> {
    const Ref<AllianceFlagInfo> flag = AllianceFlagInfo::Make({}, {}, 15, 6);
};

}  // namespace

const std::vector<std::string> AllianceFlagInfo::bannerStyleList = {"lianmeng_beijing01", "lianmeng_beijing02",
                                                                    "lianmeng_beijing03", "lianmeng_beijing04",
                                                                    "lianmeng_beijing05", "lianmeng_beijing06"};
const std::vector<std::string> AllianceFlagInfo::badgeIconList = {"lianmeng_tuan",  "lianmeng_tuan1", "lianmeng_tuan2",
                                                                  "lianmeng_tuan3", "lianmeng_tuan4", "lianmeng_tuan5"};
const std::vector<Colour> AllianceFlagInfo::bannerColorList =
    FlagColours({0xD6007B, 0xBD00CE, 0xA33DF1, 0x7730E3, 0x7050F3, 0x3C6AEF, 0x297FE7, 0x16A5EC, 0x00C3E7, 0x14A95B,
                 0x25C015, 0xE0C812, 0xE79F17, 0xCE6D00, 0xCE4900, 0xCE0000});
const std::vector<Colour> AllianceFlagInfo::bannerStyleColorList =
    FlagColours({0xD6007B, 0x9341B7, 0x7B00CE, 0x5200CE, 0x2900CE, 0x0034CE, 0x005DCE, 0x008ACE, 0x00C7CE, 0x006633,
                 0x267D00, 0x85BC35, 0xCE8E00, 0xCE6D00, 0xCE4900, 0xBA001A});
const std::vector<Colour> AllianceFlagInfo::badgeColorList =
    FlagColours({0xFFBEFF, 0xBDCFFF, 0xB5F3FF, 0xBDFFC6, 0xFFFFFF, 0xFFF7BD, 0xFFCBCE});

AllianceFlagInfo& AllianceFlagInfo::defaultFlag() {
    return *DefaultFlag::Instance().flag;
}

bool AllianceFlagInfo::IsBannerInList(std::string_view name) {
    return std::ranges::count(bannerStyleList, name) > 0;
}

bool AllianceFlagInfo::IsBadgeInList(std::string_view name) {
    return std::ranges::count(badgeIconList, name) > 0;
}

Colour AllianceFlagInfo::GetBannerColor(int index) {
    return ColourOrFirst(bannerColorList, index);
}

Colour AllianceFlagInfo::GetBannerStyleColor(int index) {
    return ColourOrFirst(bannerStyleColorList, index);
}

Colour AllianceFlagInfo::GetBadgeColor(int index) {
    return ColourOrFirst(badgeColorList, index);
}

Ref<AllianceFlagInfo> AllianceFlagInfo::Make(const AllianceFlagInfo& other) {
    return Make(other.bannerStyle, other.badge, other.bannerColorIndex, other.badgeColorIndex);
}

Ref<AllianceFlagInfo> AllianceFlagInfo::Make(std::string bannerStyle, std::string badge, int bannerColIndex,
                                             int badgeColIndex) {
    auto flag = MakeRef<AllianceFlagInfo>();
    flag->Update(std::move(bannerStyle), std::move(badge), bannerColIndex, badgeColIndex);
    return flag;
}

bool AllianceFlagInfo::Update(std::string mbanner, std::string mbadge, int bannerColIndex, int badgeColIndex) {
    const bool changed = UpdateBannerAndBadgeIcon(std::move(mbanner), std::move(mbadge));
    return UpdateColor(bannerColIndex, badgeColIndex) || changed;
}

bool AllianceFlagInfo::UpdateBannerAndBadgeIcon(std::string mbanner, std::string mbadge) {
    if (!IsBannerInList(mbanner)) mbanner = bannerStyleList.front();
    if (!IsBadgeInList(mbadge)) mbadge = badgeIconList.front();
    const bool changed = mbanner != bannerStyle || mbadge != badge;
    bannerStyle = std::move(mbanner);
    badge = std::move(mbadge);
    return changed;
}

bool AllianceFlagInfo::UpdateColor(int bannerColIndex, int badgeColIndex) {
    const bool changed = UpdateBannerColor(bannerColIndex);
    return UpdateBadgeColor(badgeColIndex) || changed;
}

bool AllianceFlagInfo::UpdateBannerColor(int index) {
    _bannerColor = GetBannerColor(index);
    _bannerStyleColor = GetBannerStyleColor(index);
    return std::exchange(bannerColorIndex, index) != index;
}

bool AllianceFlagInfo::UpdateBadgeColor(int index) {
    _badgeColor = GetBadgeColor(index);
    return std::exchange(badgeColorIndex, index) != index;
}

}  // namespace game
