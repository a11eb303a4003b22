#pragma once

#include "collections/ILDictionary.h"
#include "engine/core/types/TypeOf.h"
#include "foundation/Engine.h"

namespace game {

class ZTableException : public std::runtime_error {
public:
    using runtime_error::runtime_error;

    // "{0}" in the format is the first value.
    static ZTableException ErrorReader(std::string_view format, std::span<const Value> values);
};

// The base of a row. Its described fields are the columns: `CanSwap` is read from "can_swap", a pair `Gem` from "gem_1"
// and "gem_2". A row lists its other keys as `oddKeys`, and as `unreadKeys` those of columns that only scripts know. A
// row that somebody holds outlasts a reload.
struct ZTableRow : Object {
    struct ColumnKey {
        std::string_view field;
        std::string_view key;
        std::string_view constant = {};  // to scripts, where it isn't KEY_ and the key in capitals
    };

    // Empty unless the cell is a JSON string.
    const std::string& GetValue(std::string_view column) const { return strDic[column]; }

    ILDictionary<std::string, std::string> strDic;
};
BOOST_DESCRIBE_STRUCT(ZTableRow, (), (GetValue, strDic))

class ZTableInterface : public Object {
public:
    // Replaces the rows by those of a JSON array of objects; a cell of another type than its column's is 0 or empty,
    // and a column without a field is logged. Text that is no JSON is logged, other JSON is a ZTableException; both
    // leave the table empty.
    virtual void LoadTable(std::string_view content) = 0;

    BOOST_DESCRIBE_CLASS(ZTableInterface, (), (LoadTable), (), ())
};

// One of the puzzle's own tables. ZTable.cpp lists the rows that there are.
template <class Row>
class ZTable : public ZTableInterface {
public:
    using Entry = Row;
    using Index = ILDictionary<decltype(Row::Id), Ref<Row>>;
    static constexpr std::string_view TAB_FILE_DATA = Row::key;

    std::string_view GetInstanceFile() const { return TAB_FILE_DATA; }

    void LoadTable(std::string_view content) override;

    // The JSON of a text as lists and maps; none when it is damaged.
    static Value LoadFromStr(std::string_view content);

    // Of several rows with the id, the last. Null without one.
    Row* GetEntryByID(typename Index::KeyView id) const { return _entryByID[id].Get(); }

    const std::vector<Ref<Row>>& entries() const { return _entries; }  // in the file's order
    const Index& entryByID() const { return _entryByID; }

    // For engine::TypeOf: scripts get the columns' keys, such as ZTableAudio::KEY_MAX_COUNT.
    static void CompleteFacts(engine::TypeInfo::Facts& facts);

private:
    std::vector<Ref<Row>> _entries;
    Index _entryByID;

    BOOST_DESCRIBE_CLASS(ZTable, (ZTableInterface),
                         (TAB_FILE_DATA, GetInstanceFile, LoadFromStr, GetEntryByID, entries, entryByID), (), ())
};

}  // namespace game
