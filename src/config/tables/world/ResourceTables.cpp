#include "config/tables/world/ResourceTables.h"

#include "config/records/BindTables.h"

namespace game {

void BindResourceTables(TableRegistry& tables) {
    tables.Add<NewResRefreshMeta, ResourceMeta, ParcellevelMeta, ResInfo_QRVMeta, ResInfoMeta>();
}

void NewResRefreshMeta::UpdatePropertyFrom(const MetaRow& row) {
    RefuseHugeSize();
    Translate(name);
    ReadCell(row, "type", outputType);
}

void ResourceMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(name);
    ReadCell(row, "type", outputType);
}

template <class T>
void ResInfoBase<T>::ReadProducers(const MetaRow& row) {
    ReadCell(row, "building", produceBuilding);
    ReadCell(row, "techLimit", techLimits);

    const int currency = Parse<int>(this->id);
    Index& index = MetaBase<T>::Indexes();
    index.groupsByCurrency.Add(currency, produceBuilding);
    if (!produceBuilding) return;
    for (const std::string& group : *produceBuilding) index.currencyByGroup.Add(group, currency);
}

void ResInfo_QRVMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadProducers(row);
}

void ResInfoMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadProducers(row);
}

}  // namespace game
