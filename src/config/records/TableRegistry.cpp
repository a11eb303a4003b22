/*
 * Collects the bindings of table classes, sorted so that a load can walk them in the order of
 * KnownTables. Game builds the shared registry on first use and never frees it; one Add wraps a
 * record class in a RecordTable, and passes it to the other, which files it.
 */
#include "config/records/TableRegistry.h"

#include "config/records/RecordTable.h"
#include "engine/core/types/TypeInfo.h"

namespace game {

// Written by the build, from the names of the files.
void BindAllTables(TableRegistry& tables);

namespace {

// An unknown class gets KnownTables().size(), one past the last valid place.
size_t PlaceOf(std::string_view className) {
    return std::ranges::find(KnownTables(), className, &TableName::className) - KnownTables().begin();
}

}  // namespace

const TableRegistry& TableRegistry::Game() {
    static const TableRegistry* const registry = [] {
        auto* made = new TableRegistry;
        BindAllTables(*made);
        return made;
    }();
    return *registry;
}

void TableRegistry::Add(const RecordClass& recordClass) {
    Add(engine::NameOf(*recordClass.type), std::make_shared<RecordTable>(recordClass));
}

void TableRegistry::Add(std::string_view className, std::shared_ptr<TableBinding> binding, PostOrder postOrder) {
    const size_t place = PlaceOf(className);
    const bool hasTable = place < KnownTables().size();
    std::vector<Entry>& entries = hasTable ? _tables : _withoutTable;
    if (std::ranges::count(entries, className, &Entry::className)) {
        throw std::logic_error(fmt::format("{} is bound twice", className));
    }

    // With places 2 and 7 present, 5 goes between them. Classes without a table share one place,
    // so they keep the order of their adding.
    const auto next = std::ranges::upper_bound(entries, place, {}, [](const Entry& e) { return PlaceOf(e.className); });
    const std::string_view table = hasTable ? KnownTables()[place].table : className;
    entries.insert(next, {std::string(table), std::string(className), std::move(binding), postOrder});
}

}  // namespace game
