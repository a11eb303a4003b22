#include "config/records/PayMetaBase.h"

#include "config/records/Staged.h"
#include "engine/core/TypeInfo.h"
#include "foundation/log/OutputLogger.h"

namespace game {

void PayRecords::Add(std::string_view id, std::unique_ptr<IMeta> record, std::span<const ColumnField> columns,
                     const MetaRow& row) {
    // Also when it fails, it may have put itself into an index by then.
    IMeta& kept = *record;
    KeepForever(std::move(record));

    kept.id = id;
    ColumnReader(columns, row.layout).Fill(kept, row);
    kept.UpdatePropertyFrom(row);

    const std::lock_guard lock(_mutex);
    _records.Set(std::string(id), &kept);
}

const IMeta* PayRecords::Find(std::string_view id) const {
    const std::lock_guard lock(_mutex);
    return _records[id];
}

const IMeta* PayRecords::FindOrLog(std::string_view id, const std::type_info& recordClass) const {
    const IMeta* record = Find(id);
    if (!record) OutputLogger::Error(fmt::format("Meta [{}] does not have an id: {}", engine::NameOf(recordClass), id));
    return record;
}

std::vector<const IMeta*> PayRecords::All() const {
    const std::lock_guard lock(_mutex);
    return _records.ToList();
}

}  // namespace game
