#pragma once

// The bonuses that buildings, heroes, technologies, cards and buffs grant. A cell lists them as "1001:0.05,1002|10|7":
// the id of a PropertyMeta, a number, and perhaps the id of what the bonus applies to. Any thread.

#include "engine/core/Describe.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace game {

struct PropertyMeta;

enum class PropertySource : int32_t {
    Invalid = -1,
    Building = 1,
    Hero_Skill_Effect = 5,
    MonthCard = 6,
    VIP = 7,
    Buff = 9,
    Tech = 10,
    Hero_Talent = 11,
    Alliance_Tech = 12,
};
BOOST_DESCRIBE_ENUM(PropertySource, Invalid, Building, Hero_Skill_Effect, MonthCard, VIP, Buff, Tech, Hero_Talent,
                    Alliance_Tech)

enum class PropertyShowType : int32_t {
    None,
    Number,
    Percent,
    Time,
    SpeedMinute,
    SpeedHour,
    Resource,
    TimeSec,
    ResourcePerHour,
    DesignatePercent
};
BOOST_DESCRIBE_ENUM(PropertyShowType, None, Number, Percent, Time, SpeedMinute, SpeedHour, Resource, TimeSec,
                    ResourcePerHour, DesignatePercent)

// Which property a bonus changes, for what, and where it comes from.
struct FloatPropertyKey {
    // An id that names no row leaves `meta` null.
    static FloatPropertyKey Allocate(PropertySource source, const PropertyMeta* row, std::string_view target);
    static FloatPropertyKey Allocate(PropertySource source, std::string_view id, std::string_view target);
    static FloatPropertyKey Allocate(PropertySource source, int id, std::string_view target);
    void Reset(PropertySource source, const PropertyMeta* row, std::string_view target);

    int propIdInt() const;  // 0 without a row

    const PropertyMeta* meta = nullptr;
    std::string targetId;
    PropertySource sourceType{};

private:
    template <class Property>
    using From = FloatPropertyKey(PropertySource, Property, std::string_view);
    BOOST_DESCRIBE_CLASS(FloatPropertyKey, (),
                         ((From<const PropertyMeta*>)Allocate, (From<std::string_view>)Allocate, (From<int>)Allocate,
                          Reset, propIdInt, meta, targetId, sourceType),
                         (), ())
};

// One bonus.
struct PropertyVO {
    static PropertyVO Allocate(PropertySource source, const PropertyMeta* row, std::string_view target, float number);
    static PropertyVO Allocate(PropertySource source, std::string_view id, std::string_view target, float number);
    static PropertyVO Allocate(PropertySource source, int id, std::string_view target, float number);

    int propIdInt() const { return propertyKey.propIdInt(); }
    const PropertyMeta* meta() const { return propertyKey.meta; }
    const std::string& targetId() const { return propertyKey.targetId; }
    PropertySource sourceType() const { return propertyKey.sourceType; }

    // The value with the row's sign, as players see it: "+5%". Empty without a row.
    std::string valueString() const;

    FloatPropertyKey propertyKey;
    float value = 0;

private:
    template <class Property>
    using From = PropertyVO(PropertySource, Property, std::string_view, float);
    BOOST_DESCRIBE_CLASS(PropertyVO, (),
                         ((From<const PropertyMeta*>)Allocate, (From<std::string_view>)Allocate, (From<int>)Allocate,
                          propIdInt, meta, targetId, sourceType, valueString, propertyKey, value),
                         (), ())
};

// Scripts tell no list from an empty one.
using PropertyList = std::optional<std::vector<PropertyVO>>;

// Reads and shows bonuses. The property table must be loaded: a record asks in its post step, or on first use.
struct PropertyUtils {
    // No list for an empty cell, and for no items. Bad items are left out.
    static PropertyList ProcessCell(std::string_view cell, PropertySource source);
    static PropertyList ProcessProperties(std::span<const std::string> items, PropertySource source);

    // A bad item is logged, unless it has no separator at all.
    static std::optional<PropertyVO> ProcessProperty(std::string_view item, PropertySource source);

    // For a cell that is one item, whatever it holds: a list of at most one.
    static std::vector<PropertyVO> ProcessSingle(std::string_view item, PropertySource source);

    // The first bonus with that property and target.
    static std::optional<PropertyVO> Find(std::span<const PropertyVO> list, std::string_view propId,
                                          std::string_view targetId);

    static std::string FormatPropertyValue(float value, PropertyShowType showType, bool ignorePlusSign = false,
                                           bool isShowMinusSign = false);
};
BOOST_DESCRIBE_STRUCT(PropertyUtils, (), (ProcessProperties, ProcessProperty, FormatPropertyValue))

// The texts with which screens show a property.
struct PropertyData {
    static PropertyData Make(std::string name, std::string value) { return {std::move(name), std::move(value)}; }

    std::string name, value;
};
BOOST_DESCRIBE_STRUCT(PropertyData, (), (Make, name, value))

struct IconPropertyData {
    static IconPropertyData Make(std::string icon, std::string name, std::string value, int level) {
        return {std::move(icon), std::move(name), std::move(value), level};
    }

    std::string icon, name, value;
    int level = 0;
};
BOOST_DESCRIBE_STRUCT(IconPropertyData, (), (Make, icon, name, value, level))

}  // namespace game
