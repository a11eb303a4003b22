#pragma once

#include "config/records/MetaBase.h"
#include "config/tables/property/PropertyUtils.h"

namespace game {

// A group of talents of the city heroes.
struct HeroTalentGroupMeta : MetaBase<HeroTalentGroupMeta> {
    std::string name, labelDesc, icon;
    int talentgrouptype, map;
    bool isopen;
};
DESCRIBE_RECORD(HeroTalentGroupMeta, (name, labelDesc, icon, talentgrouptype, map, isopen), ())

// A talent of the city heroes at one level.
struct HeroTalentMeta : MetaBase<HeroTalentMeta> {
    std::string talentgroupid, name, desc, button, property, icon, talentcondition;
    int level, levellimit;

    const PropertyList& rawProperties() const;

    // The place of its button: "group|button".
    const std::string& postion() const;

    static const Grouped<std::string, const HeroTalentMeta*>& talentGroupList() { return Indexes().byGroup; }

    struct Index {
        Grouped<std::string, const HeroTalentMeta*> byGroup;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    Lazy<PropertyList> _rawProperties;
    Lazy<std::string> _postion;
};
DESCRIBE_RECORD(HeroTalentMeta, (talentgroupid, name, desc, button, property, icon, talentcondition, level, levellimit),
                (rawProperties, postion, talentGroupList))

// A talent of the heroes of the hero-match battle: a stat and a passive skill.
struct Talent_QRVMeta : MetaBase<Talent_QRVMeta> {
    std::string name, description, description2, icon;
    int passiveSkillId, passiveSkillLevel, statType, statValue, power, sn;
};
DESCRIBE_RECORD(Talent_QRVMeta,
                (name, description, description2, icon, passiveSkillId, passiveSkillLevel, statType, statValue, power,
                 sn),
                ())

// The talent grid of a hero class at one star.
struct TalentClassRelation_QRVMeta : MetaBase<TalentClassRelation_QRVMeta> {
    int heroClass, star, talentGridId, maxPassiveSkillLevel, sn;
    float powerRate;
};
DESCRIBE_RECORD(TalentClassRelation_QRVMeta, (heroClass, star, talentGridId, maxPassiveSkillLevel, sn, powerRate), ())

// A cell of a talent grid. No table feeds it so far.
struct TalentGrid_QRVMeta : MetaBase<TalentGrid_QRVMeta> {
    int id, talentGridId, row, column, requirePosId1, requirePosId2, oppositeId, relatedTalentId, reqAscention,
        reqLevel, reqSpeicalSkillLevel, reqItemId, reqItemCount, reqResId1, reqResCount1, reqResId2, reqResCount2, sn;

    // The cells of all loads so far.
    static std::span<const TalentGrid_QRVMeta* const> array() { return Indexes().cells; }

    struct Index {
        std::vector<const TalentGrid_QRVMeta*> cells;
        void KeepFrom(const Index& earlier) { cells = earlier.cells; }
    };
    void UpdatePropertyFrom(const MetaRow&) override;
};
DESCRIBE_RECORD(TalentGrid_QRVMeta,
                (id, talentGridId, row, column, requirePosId1, requirePosId2, oppositeId, relatedTalentId, reqAscention,
                 reqLevel, reqSpeicalSkillLevel, reqItemId, reqItemCount, reqResId1, reqResCount1, reqResId2,
                 reqResCount2, sn),
                (array))

}  // namespace game
