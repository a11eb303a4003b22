#pragma once

#include "config/records/MetaBase.h"

namespace game {

// A policy that a city can follow.
struct PolicyMeta : MetaBase<PolicyMeta> {
    std::string name, policyPic, policyIcon;
};
DESCRIBE_RECORD(PolicyMeta, (name, policyPic, policyIcon), ())

// One of the effects of a policy.
struct PolicyEffectMeta : MetaBase<PolicyEffectMeta> {
    std::string name, description, policyIcon, effect, policyId;
    int type, order;

    static std::vector<const PolicyEffectMeta*> getMetasByPolicyId(std::string_view policy) {
        return Indexes().byPolicy[policy];
    }

    struct Index {
        Grouped<std::string, const PolicyEffectMeta*> byPolicy;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(PolicyEffectMeta, (name, description, policyIcon, effect, policyId, type, order), (getMetasByPolicyId))

// What a policy gives at one level of its building.
struct PolicyBuildingMeta : MetaBase<PolicyBuildingMeta> {
    std::string policyId, buildingId, property;

    std::string propertyShow;  // always empty: its column goes into propertyShowMap
    FirstWins<std::string, std::string> propertyShowMap;

    // A row that repeats a policy's level is in neither.
    static const PolicyBuildingMeta* GetPolicyBuildingMeta(std::string_view policy, int level) {
        return Indexes().byPolicyAndLevel[policy][level];
    }
    static OptionalList<const PolicyBuildingMeta*> GetPolicyBuildingsByPolicyID(std::string_view policy) {
        return Indexes().byPolicy.Group(policy);
    }

    struct Index {
        ILDictionary<std::string, ILDictionary<int, const PolicyBuildingMeta*>> byPolicyAndLevel;
        Grouped<std::string, const PolicyBuildingMeta*> byPolicy;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(PolicyBuildingMeta, (policyId, buildingId, property),
                (propertyShow, propertyShowMap, GetPolicyBuildingMeta, GetPolicyBuildingsByPolicyID))

// An entry of the screen on which a city's buffs are bought.
struct CityManagementMeta : MetaBase<CityManagementMeta> {
    enum class Type : int32_t { Invalid = -1, CityDefence = 1, BattleBuff, MilitaryStrategy, ResourcesEconomy };
    BOOST_DESCRIBE_NESTED_ENUM(Type, Invalid, CityDefence, BattleBuff, MilitaryStrategy, ResourcesEconomy)

    std::string typeKey, icon, subTypeKey, desc;
    int subType, itemID;
    Type type;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(CityManagementMeta, (typeKey, icon, subTypeKey, desc, subType, itemID, type), ())

}  // namespace game
