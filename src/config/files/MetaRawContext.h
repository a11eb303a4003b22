#pragma once

#include "collections/ILDictionary.h"
#include "config/files/IMetaItemSet.h"

#include <atomic>

namespace game {

// A table file of the first generation. Its pools are decoded at once, a table when it is first asked for. Damage
// throws, at the latest when the row is reached. One thread at a time.
class MetaRawContext {
public:
    explicit MetaRawContext(Bytes file);

    std::vector<std::string> GetAllMetaNames() const { return _tables.KeyList(); }

    // Null when the file has no such table. Only the first call for a name decides on the delay mode, in which rows
    // can be asked for by id. A table may outlive its context.
    Ref<IMetaItemSet> GetMetaItemSet(std::string_view name, bool delayMode = false);

    struct File;

private:
    struct Table {
        ByteSpan data;
        std::optional<int32_t> plainLength;  // when the data is an LZ4 block
        Ref<IMetaItemSet> decoded;
    };

    std::shared_ptr<File> _file;
    ILDictionary<std::string, Table> _tables;
};

// A table of the first generation. It has one row object, which is refilled for each row.
class MetaItemSet final : public IMetaItemSet {
public:
    // Tables that are decoded while this is set remember which columns are read by name.
    static inline std::atomic<bool> RECORD_KEYS = false;

    MetaItemSet(std::string_view name, std::shared_ptr<const MetaRawContext::File> file, ByteSpan data,
                std::optional<int32_t> plainLength, bool delayMode);

    int totalCount() const override { return static_cast<int>(_rows.size()); }
    const MetaRow* GetMetaPropsById(std::string_view id) override;
    bool HasMetaProps(std::string_view id) const override;
    NamedTypes GetAllPropertyNameAndType() const override;

private:
    const MetaRow& RowAt(int position) override;
    void Fill(MetaRow& row, ByteSpan references) const;
    void ListIds();

    std::shared_ptr<const MetaRawContext::File> _file;
    Bytes _unpacked;
    std::vector<ByteSpan> _rows;                         // the cell references of each
    std::optional<ILDictionary<std::string, int>> _ids;  // in delay mode: the position of each id's row
    MetaRow _row{_layout};
};

}  // namespace game
