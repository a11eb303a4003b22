#pragma once

#include "config/records/MetaBase.h"
#include "config/tables/property/PropertyUtils.h"

namespace game {

enum class PropertyAddType : int32_t { Invalid = -1, None, Floor, Ceil, Round };
BOOST_DESCRIBE_ENUM(PropertyAddType, Invalid, None, Floor, Ceil, Round)

enum class PropertySignType : int32_t { None, Add, Sub };
BOOST_DESCRIBE_ENUM(PropertySignType, None, Add, Sub)

// Something that bonuses change: how its value is shown, signed and brought to a whole number.
struct PropertyMeta : MetaBase<PropertyMeta> {
    std::string desc, icon, desc2;
    bool isAll;
    PropertyAddType addType;
    PropertyShowType showType;

    int intId;
    PropertySignType signType;
    int signal;  // 1 or -1

    // By intId; a miss is logged.
    static const PropertyMeta* GetMeta(int id);
    static const PropertyMeta* GetMeta(std::string_view id) { return Get(id); }

    struct Index {
        ILDictionary<int, const PropertyMeta*> byIntId;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(PropertyMeta, (desc, icon, desc2, isAll, addType, showType),
                (intId, signType, signal, (const PropertyMeta*(int))GetMeta,
                 (const PropertyMeta*(std::string_view))GetMeta))

enum class BuffMainType : int32_t { CityProtect = 1, Property, SuperBuild };
BOOST_DESCRIBE_ENUM(BuffMainType, CityProtect, Property, SuperBuild)

enum class BuffEffectType : int32_t { Time = 1, Count = 2, Permanent = 9 };
BOOST_DESCRIBE_ENUM(BuffEffectType, Time, Count, Permanent)

// A timed or permanent effect on a city or player.
struct BuffMeta : MetaBase<BuffMeta> {
    static constexpr std::string_view WAR_PROTECTED_ID = "999999";

    std::string name, desc, buffIcon, icon;
    int effectPara1, group, signal, showType, sort, allowOverlayTime, cityManagementType, cityManagementSubType,
        buffType;
    BuffMainType mainType;
    BuffEffectType effect;

    // The parameter is a list of bonuses for the main type Property, and a number for the others. Once it was read as
    // bonuses, it is no number any more.
    const PropertyList& properties() const;
    std::optional<int> TryGetIntParam1() const;

    int GetEffectTimeSecond() const { return effect == BuffEffectType::Time ? effectPara1 : 0; }

    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    std::string _rawParam1;
    Lazy<PropertyList> _buffPropertyList;
};
DESCRIBE_RECORD(BuffMeta,
                (name, desc, buffIcon, icon, effectPara1, group, signal, showType, sort, allowOverlayTime,
                 cityManagementType, cityManagementSubType, buffType, mainType, effect),
                (WAR_PROTECTED_ID, properties, TryGetIntParam1, GetEffectTimeSecond))

// The buffs that a line of the hero-match battle grants at one level.
struct BuffUp_QRVMeta : MetaBase<BuffUp_QRVMeta> {
    int buffUpID, level, buff1, buff2, buff3, buff4, buff5, buff6, buff7, sn;
};
DESCRIBE_RECORD(BuffUp_QRVMeta, (buffUpID, level, buff1, buff2, buff3, buff4, buff5, buff6, buff7, sn), ())

// The bonus for a number of attacks in a row.
struct TimesBuff_QRVMeta : MetaBase<TimesBuff_QRVMeta> {
    int attackTimes, attackBonus, manaBonus, sn;
};
DESCRIBE_RECORD(TimesBuff_QRVMeta, (attackTimes, attackBonus, manaBonus, sn), ())

// A row of the matrix of elements.
struct Element_QRVMeta : MetaBase<Element_QRVMeta> {
    int line1, line2, line3, line4, line5, line6, line7, line8, line9, line10, line11, line12, line13, line14, line15,
        line16, line17, line18, line19, line20, line21, line22, line23, line24, line25, line26, line27, line28, line29,
        line30, sn;
};
DESCRIBE_RECORD(Element_QRVMeta,
                (line1, line2, line3, line4, line5, line6, line7, line8, line9, line10, line11, line12, line13, line14,
                 line15, line16, line17, line18, line19, line20, line21, line22, line23, line24, line25, line26, line27,
                 line28, line29, line30, sn),
                ())

}  // namespace game
