#include "config/tables/settings/Unlocking.h"

#include "foundation/text/Split.h"

namespace game {
namespace {

Ref<IVisibleCondition> ParseCondition(std::string_view item) {
    const std::vector<std::string> pieces = Split(item, '|');
    const auto piece = [&](size_t place) {
        if (place >= pieces.size()) throw FormatError("the condition '" + std::string(item) + "' lacks a piece");
        return pieces[place];
    };
    const auto number = [&](size_t place) { return Parse<int>(piece(place)); };

    switch (const auto type = static_cast<VisibleConditionType>(number(0))) {
        using enum VisibleConditionType;
        case FirstGetItem:
        case FirstJoinAlliance:
        case WatchAdNum: return MakeRef<SimpleVisibleCondition>(type);
        case LandNum:
        case VipLevel:
        case FightCapacity:
        case Chapter:
        case Chapter2:
        case ArmySetoutHeroNum:
        case ArmySetoutSoldierNum: return MakeRef<SinlgeIntParamVisibleCondition>(type, number(1));
        case NeedItem:
        case ArmySetoutTargetLevelSoldierNum:
            return MakeRef<DoubleIntParamVisibleCondition>(type, number(1), number(2));
        case BuildingLevel: return MakeRef<StringIntParamVisibleCondition>(type, piece(1), number(2));
        default: return nullptr;
    }
}

}  // namespace

VisibleConditions ParseVisibleConditions(std::string_view text) {
    if (text.empty()) return std::nullopt;
    std::vector<Ref<IVisibleCondition>> conditions;
    for (const std::string_view item : Parts(text, ',')) conditions.push_back(ParseCondition(item));
    return conditions;
}

std::optional<int> UnlockFunctionStruct::TryGetNeedCityLevel(int landLevel) const {
    if (landLevel < 1 || landLevel > std::ssize(cityLevels)) return std::nullopt;
    return cityLevels[landLevel - 1];
}

}  // namespace game
