/*
 * Stores records that other records generate, keyed by id, and decides who can see them. Add fills
 * a record and files it as a draft on the loading thread, or directly among the shared records on
 * any other. Drafts need no lock, as only the loading thread touches them; PublishDrafts copies
 * them over under each class's lock, and DropDrafts forgets what is left.
 */
#include "config/records/PayMetaBase.h"

#include "config/records/loading/Staged.h"
#include "engine/core/types/TypeInfo.h"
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

    // Reached only when filling didn't throw, so a failed record stays in memory but its id stays
    // free.
    if (TableLoadScope::IsOnThisThread()) {
        // No drafts yet means this class isn't listed yet, so it is listed once however many
        // records follow.
        if (_drafts.Count() == 0) _withDrafts.push_back(this);
        _drafts.Set(std::string(id), &kept);
    } else {
        const std::lock_guard lock(_mutex);
        _records.Set(std::string(id), &kept);
    }
}

void PayRecords::DropDrafts() {
    for (PayRecords* records : std::exchange(_withDrafts, {})) records->_drafts.Clear();
}

void PayRecords::PublishDrafts() {
    for (PayRecords* records : _withDrafts) {
        const std::lock_guard lock(records->_mutex);
        for (const auto& [id, record] : records->_drafts) records->_records.Set(id, record);
    }
    DropDrafts();
}

const IMeta* PayRecords::Find(std::string_view id) const {
    if (const IMeta* draft = TableLoadScope::IsOnThisThread() ? _drafts[id] : nullptr) return draft;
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
    std::vector<const IMeta*> all = _records.ToList();
    if (TableLoadScope::IsOnThisThread()) std::ranges::copy(_drafts.ToList(), std::back_inserter(all));
    return all;
}

}  // namespace game
