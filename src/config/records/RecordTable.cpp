/*
 * Turns a table's rows into records and stages them until the load succeeds. Init opens a draft
 * that all later calls work on, so it must come first. AddRow builds and files one record per new
 * id. Post or PostWithRows then runs each record's second step, when the rows of the other tables
 * have been read too, and Publish replaces the earlier records by the draft.
 */
#include "config/records/RecordTable.h"

#include "config/ClientConfig.h"
#include "config/records/TableRegistry.h"
#include "engine/core/io/ByteReader.h"
#include "engine/core/types/TypeInfo.h"

namespace game {

namespace {

// A table's author knows the name of its file, not that of the class.
[[noreturn]] void ThrowForRow(std::string_view className, std::string_view id, const std::exception& failure) {
    const auto known = std::ranges::find(KnownTables(), className, &TableName::className);
    const std::string table = known == KnownTables().end() ? "" : fmt::format("table {}, ", known->table);
    throw engine::DataError(fmt::format("{}{} id {}: {}", table, className, id, failure.what()));
}

}  // namespace

RecordTable::RecordTable(const RecordClass& recordClass)
    : _class(recordClass), _className(engine::NameOf(*recordClass.type)) {}

void RecordTable::Init() {
    const LoadedRecords* earlier = _class.loads->Published();
    // The earlier index is handed over so that an index class with KeepFrom can take from it.
    void* index = _class.newIndex(earlier ? earlier->Index() : nullptr);
    _draft = &_class.loads->Begin(std::make_shared<LoadedRecords>(index));
    // The reader is tied to a layout of the previous load, and Publish takes a set reader as the
    // sign that rows came.
    _reader.reset();
}

void RecordTable::AddRow(const MetaRow& row) {
    const std::string id = row.ReadString("id");
    if (_draft->Find(id)) {
        return ClientConfig::addMetaError(_className + " meta id " + id + " duplicated!找策划,id重复了");
    }
    if (!_reader || !_reader->IsFor(row.layout)) _reader.emplace(_class.columns, row.layout);

    IMeta& record = *_class.newRecord();
    record.id = id;
    if (row.layout.generation != TableGeneration::First) record.keyValueCollection = &row;
    try {
        _reader->Fill(record, row);
        record.UpdatePropertyFrom(row);
    } catch (const std::exception& failure) {
        ThrowForRow(_className, id, failure);
    }
    // Filed only after filling, so the post steps never meet a half-filled record.
    _draft->Add(record, id);
}

void RecordTable::Post() {
    try {
        // The first failure is reported and ends the loop, so the records after it get no post
        // step.
        for (IMeta* record : _draft->InOrder()) Complete(*record);
    } catch (const std::exception& failure) {
        ClientConfig::addMetaError(_className + " GenerateMetaPostV3 exception:" + failure.what());
    }
}

void RecordTable::PostWithRows(IMetaItemSet& rows) {
    for (rows.Reset(); rows.MoveNext();) {
        const std::string id = rows.Current()->ReadString("id");
        IMeta* record = _draft->Find(id);
        if (!record) throw std::out_of_range(fmt::format("{} id {} was not built", _className, id));
        Complete(*record);
    }
}

void RecordTable::Complete(IMeta& record) const {
    try {
        record.UpdatePropertyFromPost();
    } catch (const std::exception& failure) {
        ThrowForRow(_className, record.id, failure);
    }
}

void RecordTable::Publish() noexcept {
    const LoadedRecords* earlier = _class.loads->Published();
    const bool hadRows = _reader.has_value();
    // A table without rows keeps the published index instead of the one that Init made.
    if (earlier && !hadRows) _draft->KeepIndexOf(*earlier);
    _class.loads->Publish();
}

}  // namespace game
