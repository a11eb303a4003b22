/*
 * Turns the text of table cells into bonuses, and bonuses into the text that players see. Reading
 * goes from cell to items to parts: an item yields an id, a number and perhaps a target, and the
 * id is looked up among the PropertyMeta rows, so those must be there first. An item that fails is
 * dropped without stopping the others. Showing starts from a bonus, whose row supplies sign and
 * form, and ends in one formatter that can also be called directly. Nothing here keeps state
 * between calls.
 */
#include "config/tables/property/PropertyUtils.h"

#include "config/tables/property/PropertyTables.h"
#include "config/time/TimeUtil.h"
#include "engine/core/Log.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/text/NumberText.h"

#include <cmath>

namespace game {
namespace {

std::string NameOf(PropertySource source) {
    const std::string_view name = engine::EnumName(source);
    return name.empty() ? fmt::to_string(static_cast<int>(source)) : std::string(name);
}

std::string Amount(float number) {
    return CommonUtil::GetResourceString(double{number});
}

std::string Duration(float seconds) {
    constexpr float longest = 1e18f;  // fits an int64; fmin also takes it for a NaN
    // No lower bound is needed, because the formatter passes an absolute value: 90 seconds become
    // 90000 milliseconds.
    return TimeUtil::ParseMillisecondToApproximateString(static_cast<int64_t>(std::fmin(seconds * 1000, longest)));
}

}  // namespace

FloatPropertyKey FloatPropertyKey::Allocate(PropertySource source, const PropertyMeta* row, std::string_view target) {
    // The row is held by pointer and must outlive the key, while the target is copied and its text
    // may go.
    return {row, std::string(target), source};
}

FloatPropertyKey FloatPropertyKey::Allocate(PropertySource source, std::string_view id, std::string_view target) {
    return Allocate(source, PropertyMeta::Get(id), target);
}

FloatPropertyKey FloatPropertyKey::Allocate(PropertySource source, int id, std::string_view target) {
    return Allocate(source, PropertyMeta::Get(id), target);
}

void FloatPropertyKey::Reset(PropertySource source, const PropertyMeta* row, std::string_view target) {
    *this = Allocate(source, row, target);
}

int FloatPropertyKey::propIdInt() const {
    return meta ? meta->intId : 0;
}

PropertyVO PropertyVO::Allocate(PropertySource source, const PropertyMeta* row, std::string_view target, float number) {
    return {FloatPropertyKey::Allocate(source, row, target), number};
}

PropertyVO PropertyVO::Allocate(PropertySource source, std::string_view id, std::string_view target, float number) {
    return {FloatPropertyKey::Allocate(source, id, target), number};
}

PropertyVO PropertyVO::Allocate(PropertySource source, int id, std::string_view target, float number) {
    return {FloatPropertyKey::Allocate(source, id, target), number};
}

std::string PropertyVO::valueString() const {
    using enum PropertyShowType;
    if (!meta()) return {};
    // A bonus knows fewer forms than FormatPropertyValue, and shows the others as plain numbers.
    const PropertyShowType wanted = meta()->showType;
    // Relies on the enum's order: Percent to Resource are the numbers 2 to 6, so Number, TimeSec,
    // ResourcePerHour and DesignatePercent fall back to None.
    const PropertyShowType form = wanted >= Percent && wanted <= Resource ? wanted : None;
    // With a signal of -1, a value of 0.05 in the form Percent becomes "-5%".
    return PropertyUtils::FormatPropertyValue(value * static_cast<float>(meta()->signal), form);
}

PropertyList PropertyUtils::ProcessCell(std::string_view cell, PropertySource source) {
    return ProcessProperties(Split(cell, ','), source);
}

PropertyList PropertyUtils::ProcessProperties(std::span<const std::string> items, PropertySource source) {
    if (items.empty()) return std::nullopt;
    std::vector<PropertyVO> list;
    for (const std::string& item : items) {
        if (auto bonus = ProcessProperty(item, source)) list.push_back(std::move(*bonus));
    }
    // With items but no good one among them this is an empty list, not a missing one.
    return list;
}

std::optional<PropertyVO> PropertyUtils::ProcessProperty(std::string_view item, PropertySource source) {
    // A '|' anywhere wins over ':', so the target in "1001|10|a:b" stays "a:b".
    const std::vector<std::string> parts = Split(item, item.find('|') != item.npos ? '|' : ':');
    if (parts.size() < 2) return std::nullopt;

    // Four or more parts, like a number that does not parse, end at the error below. An unknown id
    // returns before it, so no item is logged twice.
    if (parts.size() <= 3) {
        const PropertyMeta* row = PropertyMeta::Get(parts[0]);
        if (!row) {
            engine::Log::Error(fmt::format("propertyMeta id = {} null! propertyField:{} propertySource:{}", parts[0],
                                           item, NameOf(source)));
            return std::nullopt;
        }
        if (const auto number = TryParse<float>(parts[1])) {
            return PropertyVO::Allocate(source, row, parts.size() == 3 ? parts[2] : "", *number);
        }
    }
    OutputLogger::Error(fmt::format("Param Error!!! propertyField:{} propertySource:{}", item, NameOf(source)));
    return std::nullopt;
}

std::vector<PropertyVO> PropertyUtils::ProcessSingle(std::string_view item, PropertySource source) {
    // The array holds one item, so a list is sure to come back and can be dereferenced. Commas are
    // not split here.
    return *ProcessProperties(std::array{std::string(item)}, source);
}

std::optional<PropertyVO> PropertyUtils::Find(std::span<const PropertyVO> list, std::string_view propId,
                                              std::string_view targetId) {
    for (const PropertyVO& bonus : list) {
        // Both ids must match exactly, so an empty target finds only a bonus that names none.
        if (bonus.meta() && bonus.meta()->id == propId && bonus.targetId() == targetId) return bonus;
    }
    return std::nullopt;
}

std::string PropertyUtils::FormatPropertyValue(float value, PropertyShowType showType, bool ignorePlusSign,
                                               bool isShowMinusSign) {
    const float shown = isShowMinusSign ? -value : value;
    const float size = std::abs(shown);
    // Zero counts as positive and gets the plus, unless ignorePlusSign is set.
    const std::string sign = shown < 0 ? "-" : ignorePlusSign ? "" : "+";
    switch (showType) {
        using enum PropertyShowType;
        case Number: return Amount(shown);
        case Percent: return FormatNumber(shown, ignorePlusSign ? "0.##%;-0.##%;0%" : "+0.##%;-0.##%;+0%");
        case Time: return sign + Duration(size);
        case SpeedMinute: return sign + Amount(size) + "/min";
        // The value is per minute: 2.5 is shown as 150 an hour.
        case SpeedHour: return sign + Amount(size * 60) + "/h";
        case Resource: return sign + Amount(size);
        case TimeSec: return sign + Amount(size) + "s";
        case ResourcePerHour: return sign + Amount(size) + "/h";
        // The number is in percent already: 5 gives "5%", where Percent needs 0.05.
        case DesignatePercent: return FormatNumber(shown) + "%";
        default: return FormatNumber(shown, ignorePlusSign ? "0.##;-0.##;0" : "+0.##;-0.##;+0");
    }
}

}  // namespace game
