/*
 * Reads what a drop group may give from two table layouts. Dropgroup_QRVMeta splits one packed
 * cell into items and references to other groups. DropGroupMeta collects ids and count texts as
 * two lists matched by position, from list cells or numbered columns, and Counts turns the texts
 * into ranges on request.
 */
#include "config/tables/item/DropTables.h"

#include "config/records/BindTables.h"
#include "engine/core/Log.h"

namespace game {

void BindDropTables(TableRegistry& tables) {
    tables.Add<DropItemInfo, Dropgroup_QRVMeta, DropGroupMeta>();
}

void Dropgroup_QRVMeta::UpdatePropertyFrom(const MetaRow& row) {
    // Must be a named local, because the parts are views into it.
    const std::string entries = row.ReadString("dropConfig");
    for (const std::string_view entry : Parts(entries, '|')) AddEntry(entry);
    isDropGroup = !listGroupSNs.empty();
}

// "type:id:least:greatest:weight"
void Dropgroup_QRVMeta::AddEntry(std::string_view text) {
    constexpr int otherGroup = 99;
    const auto fields = Split(text, ':');
    if (fields.size() < 5) return;
    const int type = Parse<int>(fields[0]);
    // "99:1203:1:1:50" adds only "1203" to the groups; its other fields are ignored.
    if (type == otherGroup) return listGroupSNs.push_back(fields[1]);

    const int least = Parse<int>(fields[2]);
    const int greatest = Parse<int>(fields[3]);
    // "1:205:2:5:30" shows "2-5", and with equal limits of 2 just "2".
    const std::string shown = least == greatest ? fields[2] : fields[2] + '-' + fields[3];
    listDropItemInfos.push_back({type, fields[1], least, greatest, Parse<int>(fields[4]), shown});
}

// The cells are taken now, since the third generation keeps no row for later.
void DropGroupMeta::UpdatePropertyFrom(const MetaRow& row) {
    if (row.layout.generation == TableGeneration::First) {
        ReadNumberedColumns(row, 0);
        return InitItem();
    }
    const std::string ids = row.ReadString("idStrs");
    const std::string counts = row.ReadString("countStrs");
    // Without both lists the numbered columns are tried, with gaps allowed up to 250.
    if (ids.empty() || counts.empty()) return ReadNumberedColumns(row, 250);
    _itemIds = Split(ids, ',');
    _countTexts = Split(counts, ',');
}

// id1 and count1, id2 and count2, … Numbers up to lastGap may be missing.
void DropGroupMeta::ReadNumberedColumns(const MetaRow& row, int lastGap) {
    for (int number = 1; number <= 10000; ++number) {
        const std::string idColumn = fmt::format("id{}", number);
        if (!row.ContainsKey(idColumn)) {
            // With lastGap 250 a missing id3 is passed over and a missing id251 ends the search.
            // With 0 the first missing column ends it.
            if (number > lastGap) return;
            continue;
        }
        std::string count = row.ReadString(fmt::format("count{}", number));
        // Skips the id as well, so both lists stay the same length.
        if (count.empty()) continue;
        _countTexts.push_back(std::move(count));
        _itemIds.push_back(row.ReadString(idColumn));
    }
    engine::Log::Error("loop more than 10000");
}

const DropGroupMeta::CountRanges& DropGroupMeta::Counts() const {
    return _counts.Get([&] {
        CountRanges ranges;
        for (const std::string& text : _countTexts) {
            Parts limits(text, '|');
            ranges.least.push_back(Parse<int>(*limits));
            // "3|7" gives 3 and 7. A lone "3" is not advanced and serves as both limits.
            if (limits.Count() > 1) ++limits;
            ranges.greatest.push_back(Parse<int>(*limits));
        }
        return ranges;
    });
}

}  // namespace game
