#pragma once

#include "config/records/ColumnReader.h"
#include "config/records/MetaBase.h"
#include "config/records/TableBinding.h"

namespace game {

// All that the loader must know of a record class. It is kept this small, since there are hundreds of them.
struct RecordClass {
    template <class T>
    static RecordClass Of() {
        return {&typeid(T), ColumnsOf<T>(), &MetaBase<T>::_loads, &Begin<T>};
    }

    const std::type_info* type;
    std::span<const ColumnField> columns;
    Staged<LoadedRecords>* loads;
    LoadedRecords* (*begin)(const LoadedRecords* earlier);

private:
    template <class T>
    struct Loaded final : MetaBase<T>::Loaded {
        IMeta* New() const override { return new T(); }
        void Append(const IMeta& record) override { this->array.push_back(static_cast<const T*>(&record)); }

        typename T::Index own{};
    };

    template <class T>
    static LoadedRecords* Begin([[maybe_unused]] const LoadedRecords* earlier) {
        auto* loaded = new Loaded<T>;
        loaded->index = &loaded->own;
        if constexpr (requires { loaded->own.KeepFrom(loaded->own); }) {
            if (earlier) loaded->own.KeepFrom(*static_cast<const typename T::Index*>(earlier->index));
        }
        return loaded;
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
    RecordClass _class;
    std::string _className;
    LoadedRecords* _draft = nullptr;
    std::optional<ColumnReader> _reader;
};

}  // namespace game
