#pragma once

// All that the header of a record class needs. How to write one is told in docs/tables.md.

#include "config/records/IMeta.h"
#include "config/records/Indexes.h"
#include "config/records/Lazy.h"
#include "config/records/Staged.h"

namespace game {

// What one load made of one table.
class LoadedRecords {
public:
    LoadedRecords();
    virtual ~LoadedRecords();

    // The number stands for its decimal text.
    IMeta* Find(int id) const;
    IMeta* Find(std::string_view id) const;

    // A new record, which belongs to this from now on, but is only found once it was added.
    IMeta& Make();
    void Add(IMeta& record, std::string_view id);

    const std::vector<IMeta*>& InOrder() const { return _inOrder; }

    void* index = nullptr;  // the class's Index: this load's, or an earlier one's while the table has no rows
    bool indexHasRows = false;

private:
    struct Ids;

    virtual IMeta* New() const = 0;
    virtual void Append(const IMeta& record) = 0;

    std::unique_ptr<Ids> _ids;
    std::vector<std::unique_ptr<IMeta>> _made;
    std::vector<IMeta*> _inOrder;
};

// Logs an empty id.
const IMeta* FindRecord(const LoadedRecords* records, std::string_view id, const std::type_info& recordClass);

// The base of the record class T: it finds T's records by id, and holds T's indexes.
//
// Any thread may read, also during a reload: it gets the records of the last load that was completed, and what it got
// stays good for ever. Before the first load there are none.
template <class T>
struct MetaBase : IMeta {
    using RecordBase = MetaBase;

    // A class with indexes declares its own. Each load begins with a new one; where that has
    // `void KeepFrom(const Index& earlier)`, it can copy what is to outlast loads.
    struct Index {};

    // Null for an unknown id.
    static const T* Get(int id) {
        const LoadedRecords* records = _loads.Current();
        return records ? static_cast<const T*>(records->Find(id)) : nullptr;
    }
    static const T* Get(std::string_view id) {
        return static_cast<const T*>(FindRecord(_loads.Current(), id, typeid(T)));
    }
    static const T* GetMeta(int id) { return Get(id); }
    static const T* GetMeta(std::string_view id) { return Get(id); }
    static bool HasMeta(std::string_view id) { return !id.empty() && Get(id); }

    // In the order of the rows.
    static std::span<const T* const> array() {
        const auto* records = static_cast<const Loaded*>(_loads.Current());
        return records ? records->array : std::span<const T* const>();
    }
    static std::span<const T* const> GetMetaEnumerator() { return array(); }
    static int GetMetaTotalCount() { return static_cast<int>(array().size()); }

protected:
    // The steps of a load fill them. What changes later, such as a cache of answers, belongs to the main thread.
    static auto& Indexes() {
        using Own = typename T::Index;
        if (const LoadedRecords* records = _loads.Current()) return *static_cast<Own*>(records->index);
        static Own beforeTheFirstLoad{};
        return beforeTheFirstLoad;
    }

private:
    friend struct RecordClass;

    struct Loaded : LoadedRecords {
        std::vector<const T*> array;
    };

    static inline constinit Staged<LoadedRecords> _loads;

    BOOST_DESCRIBE_CLASS(MetaBase, (IMeta),
                         ((const T*(int))Get, (const T*(std::string_view))Get, (const T*(int))GetMeta,
                          (const T*(std::string_view))GetMeta, HasMeta, array, GetMetaEnumerator, GetMetaTotalCount),
                         (), ())
};

}  // namespace game
