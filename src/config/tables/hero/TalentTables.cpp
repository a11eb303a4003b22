/*
 * Loads the talent records, files talents by group and grid cells in one list, and builds property
 * lists and button places only on request.
 */
#include "config/tables/hero/TalentTables.h"

#include "config/records/BindTables.h"
#include "config/tables/property/PropertyTables.h"

namespace game {

void BindTalentTables(TableRegistry& tables) {
    tables.Add<HeroTalentGroupMeta, HeroTalentMeta, Talent_QRVMeta, TalentClassRelation_QRVMeta, TalentGrid_QRVMeta>();
}

void HeroTalentMeta::UpdatePropertyFrom(const MetaRow&) {
    Translate(name, desc);
    Indexes().byGroup.Add(talentgroupid, this);
}

const PropertyList& HeroTalentMeta::rawProperties() const {
    // The property cell is parsed here, not during the load.
    return _rawProperties.Get([&] { return PropertyUtils::ProcessCell(property, PropertySource::Hero_Talent); });
}

const std::string& HeroTalentMeta::postion() const {
    return _postion.Get([&] { return talentgroupid + '|' + button; });
}

void TalentGrid_QRVMeta::UpdatePropertyFrom(const MetaRow&) {
    // The list grows across loads, since Index::KeepFrom copies the earlier cells.
    Indexes().cells.push_back(this);
}

}  // namespace game
