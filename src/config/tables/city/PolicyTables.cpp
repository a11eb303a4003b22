/*
 * Loads policies, their effects and their levels, and indexes effects and levels by policy for the
 * static look-ups.
 */
#include "config/tables/city/PolicyTables.h"

#include "config/records/BindTables.h"

namespace game {

void BindPolicyTables(TableRegistry& tables) {
    tables.Add<PolicyMeta, PolicyEffectMeta, PolicyBuildingMeta, CityManagementMeta::Type, CityManagementMeta>();
}

void PolicyEffectMeta::UpdatePropertyFrom(const MetaRow&) {
    Indexes().byPolicy.Add(policyId, this);
}

void PolicyBuildingMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "propertyShow", propertyShowMap, ",|");

    constexpr size_t digitsOfGroup = 5;
    // The level is what follows the first five characters: "1000212" is level 12. An id of five
    // characters or fewer has none and throws.
    if (buildingId.size() <= digitsOfGroup) throw std::invalid_argument("buildingId has no level: " + buildingId);
    const int level = Parse<int>(buildingId.substr(digitsOfGroup));
    if (GetPolicyBuildingMeta(policyId, level)) return;
    Indexes().byPolicyAndLevel.GetOrAdd(policyId).Add(level, this);
    Indexes().byPolicy.Add(policyId, this);
}

void CityManagementMeta::UpdatePropertyFrom(const MetaRow&) {
    Translate(typeKey, subTypeKey, desc);
}

}  // namespace game
