#include "config/tables/world/NationTables.h"

#include "config/records/BindTables.h"

namespace game {

void BindNationTables(TableRegistry& tables) {
    tables.Add<NationSelectMeta, CampMeta, CountryQualityMeta, CourierStationMeta>();
}

void NationSelectMeta::UpdatePropertyFrom(const MetaRow&) {
    Translate(nationName, heroGetDesc, buffName, buffDesc, commanderDesc, troopsGetTitle);
    heroPreview = "Materials/Camp/" + heroPreview;
    mainBack = "UITexture/Camp/" + mainBack;
    troopsGetNum = "x" + troopsGetNum;
    Indexes().byCamp.Add(campID, this);
}

void CampMeta::UpdatePropertyFrom(const MetaRow&) {
    Translate(camp);
}

void CountryQualityMeta::UpdatePropertyFrom(const MetaRow&) {
    Indexes().byCode.Add(countryCode, this);
}

}  // namespace game
