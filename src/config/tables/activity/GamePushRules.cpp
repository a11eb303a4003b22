#include "config/tables/activity/GamePushRules.h"

#include "config/ClientConfig.h"
#include "config/records/loading/Cells.h"

namespace game {
namespace {

constexpr int64_t millisecondsPerDay = 86'400'000;

std::string_view TextOrEmpty(const Value& value) {
    return value.Kind() == engine::ValueKind::Text ? value.As<std::string_view>() : std::string_view();
}

}  // namespace

bool LoginPushStrategy::IsStrategyReached(const Value& ctx) const {
    const int logins = ctx.Number<int32_t>();
    return (_type == GamePushStrategyType::FirstLogin && logins == 1) ||
           (_type == GamePushStrategyType::NotFirstLogin && logins >= 2);
}

BuildingUpgradePushStrategy::BuildingUpgradePushStrategy(std::string_view raw) {
    for (const auto& [group, bracketed] : ParseCell<std::vector<std::pair<std::string, std::string>>>(raw, ";|")) {
        if (bracketed.size() < 2) throw FormatError(fmt::format("\"{}\" is no list of levels", bracketed));
        const auto ranges = ParseCell<std::vector<LevelRange>>(bracketed.substr(1, bracketed.size() - 2), ",-");
        std::ranges::copy(ranges, std::back_inserter(_buildingSet.GetOrAdd(group)));
    }
}

bool BuildingUpgradePushStrategy::IsStrategyReached(const Value& ctx) const {
    const auto* building = ctx.If<engine::List>();
    if (!building || building->items.size() < 2) {
        throw std::invalid_argument("The upgrade of a building is told by its group and its level");
    }
    const int level = building->items[1].Number<int32_t>();
    return std::ranges::any_of(_buildingSet[building->items[0].As<std::string_view>()],
                               [&](LevelRange range) { return range.first <= level && level <= range.second; });
}

bool MissionCompletePushStrategy::IsStrategyReached(const Value& ctx) const {
    return TextOrEmpty(ctx) == _missionId;
}

bool GetHeroPushStrategy::IsStrategyReached(const Value& ctx) const {
    return TextOrEmpty(ctx) == _heroMetaId;
}

GamePushPicture::GamePushPicture(std::string heading, std::string text, std::string_view relativeUrl,
                                 RedirectionType target, std::string targetParam, int priority)
    : AbstractGamePushContent(priority),
      title(std::move(heading)),
      desc(std::move(text)),
      redirection(target),
      redirectionParam(std::move(targetParam)) {
    if (relativeUrl.empty()) return;
    assetUrl = fmt::format("{}Assets/Common/Images/{}", ClientConfig::Release_CDN.Get(), relativeUrl);
}

BuildingLevelGamePushCondition::BuildingLevelGamePushCondition(std::string_view rawParam) {
    const auto parts = Split(rawParam, '|');
    if (parts.size() < 3) throw FormatError(fmt::format("\"{}\" is no building group with two levels", rawParam));
    buildingGroupId = parts[0];
    buildingMinLevel = Parse<int>(parts[1]);
    buildingMaxLevel = Parse<int>(parts[2]);
}

RegisterTimeGamePushCondition::RegisterTimeGamePushCondition(std::string_view rawParam) {
    const auto [fewestDays, mostDays] = ParseCell<std::pair<int, int>>(rawParam);
    minMilliSecond = fewestDays * millisecondsPerDay;
    maxMilliSecond = mostDays * millisecondsPerDay;
}

}  // namespace game
