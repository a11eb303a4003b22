#pragma once

#include "config/records/MetaBase.h"
#include "config/records/RecordMemory.h"
#include "config/records/TableBinding.h"
#include "config/records/loading/ColumnReader.h"

namespace game {

// All that the loader must know of a record class. It is kept this small, since there are hundreds of them.
struct RecordClass {
    template <class T>
    static RecordClass Of() {
        return {&typeid(T), ColumnsOf<T>(), &MetaBase<T>::_loads, &NewRecord<T>, &NewIndex<typename T::Index>};
    }

    const std::type_info* type;
    std::span<const ColumnField> columns;
    Staged<LoadedRecords>* loads;
    IMeta* (*newRecord)();
    void* (*newIndex)(const void* earlier);

private:
    template <class T>
    static IMeta* NewRecord() {
        static_assert(alignof(T) <= alignof(std::max_align_t) && sizeof(T) <= largestRecord);
        return new (AllocateRecord(sizeof(T))) T();
    }

    template <class Index>
    static void* NewIndex([[maybe_unused]] const void* earlier) {
        auto* index = new Index();
        if constexpr (requires { index->KeepFrom(*index); }) {
            if (earlier) index->KeepFrom(*static_cast<const Index*>(earlier));
        }
        return index;
    }
};

// Makes a record of each row of a table. A repeated id is reported, and its row skipped.
class RecordTable final : public TableBinding {
public:
    explicit RecordTable(const RecordClass& recordClass);

    void Init() override;
    void AddRow(const MetaRow& row) override;
    void Post() override;
    void PostWithRows(IMetaItemSet& rows) override;
    void Publish() noexcept override;

private:
    void Complete(IMeta& record) const;

    RecordClass _class;
    std::string _className;
    LoadedRecords* _draft = nullptr;
    std::optional<ColumnReader> _reader;  // from a load's first row on
};

}  // namespace game
