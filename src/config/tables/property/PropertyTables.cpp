/*
 * Prepares property and buff rows: signs become factors of 1 or -1, and properties are also
 * indexed by their id as a number. A buff's bonus list is parsed only when properties() first asks
 * for it.
 */
#include "config/tables/property/PropertyTables.h"

#include "config/records/BindTables.h"
#include "foundation/log/OutputLogger.h"

namespace game {
namespace {

int SignOf(PropertySignType type) {
    // None counts as positive, like Add.
    return type == PropertySignType::Sub ? -1 : 1;
}

}  // namespace

void BindPropertyTables(TableRegistry& tables) {
    tables.Add<PropertyMeta, BuffMeta, BuffUp_QRVMeta, TimesBuff_QRVMeta, Element_QRVMeta>();
    tables.Add<PropertyAddType, PropertySignType, PropertySource, PropertyShowType, BuffMainType, BuffEffectType>();
    tables.Add<FloatPropertyKey, PropertyVO, PropertyUtils, PropertyData, IconPropertyData>();
}

const PropertyMeta* PropertyMeta::GetMeta(int id) {
    const PropertyMeta* row = Indexes().byIntId[id];
    if (!row) OutputLogger::Error(fmt::format("Meta [PropertyMeta] does not have an id: {}", id));
    return row;
}

void PropertyMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(desc, desc2);
    ReadCell(row, "signal", signType);
    signal = SignOf(signType);
    intId = Parse<int>(id);
    // Ids that differ as texts can be the same number, such as "7" and "07".
    if (Indexes().byIntId.ContainsKey(intId)) throw std::invalid_argument("another id is the same number");
    Indexes().byIntId.Add(intId, this);
}

const PropertyList& BuffMeta::properties() const {
    // Static, because the method returns a reference that must outlive the call.
    static const PropertyList none;
    if (mainType != BuffMainType::Property) return none;
    return _buffPropertyList.Get([this] { return PropertyUtils::ProcessCell(_rawParam1, PropertySource::Buff); });
}

std::optional<int> BuffMeta::TryGetIntParam1() const {
    return _buffPropertyList.IsMade() ? std::nullopt : TryParse<int>(_rawParam1);
}

void BuffMeta::UpdatePropertyFrom(const MetaRow& row) {
    _rawParam1 = row.ReadString("typePara1");
    // The column holds a PropertySignType until this line replaces it: 2 becomes -1. Running it
    // twice would turn that -1 into 1.
    signal = SignOf(static_cast<PropertySignType>(signal));
}

}  // namespace game
