#pragma once

// All that the header of a record class needs. How to write one is told in docs/tables.md.

#include "config/records/Indexes.h"
#include "config/records/Lazy.h"
#include "config/records/loading/LoadedRecords.h"
#include "config/records/loading/Staged.h"
#include "engine/core/types/TypeInfo.h"

namespace game {

// Logs an empty id.
const IMeta* FindRecord(const LoadedRecords* records, std::string_view id, const std::type_info& recordClass);

// Gives scripts the look-ups of MetaBase. Describing them would compile them anew for each class.
void AddRecordLookups(engine::TypeInfo::Facts& facts, const Staged<LoadedRecords>& loads,
                      bool (*isInstance)(const Value&));

struct NoIndex {};

// The base of the record class T: it finds T's records by id, and holds T's indexes.
//
// Any thread may read, also during a reload: it gets the records of the last load that was completed, and what it got
// stays good for ever. Before the first load there are none.
template <class T>
struct MetaBase : IMeta {
    using RecordBase = IMeta;

    // A class with indexes declares its own. Each load begins with a new one; where that has
    // `void KeepFrom(const Index& earlier)`, it can copy what is to outlast loads.
    using Index = NoIndex;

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
        const LoadedRecords* records = _loads.Current();
        if (!records) return {};
        return {static_cast<const T* const*>(records->Array()), records->InOrder().size()};
    }
    static std::span<const T* const> GetMetaEnumerator() { return array(); }
    static int GetMetaTotalCount() { return static_cast<int>(array().size()); }

    // These walk all rows, for look-ups that are too rare to earn an index.
    static std::vector<const T*> Where(const auto& isWanted) {
        std::vector<const T*> records;
        std::ranges::copy_if(array(), std::back_inserter(records), isWanted);
        return records;
    }
    static const T* FirstWhere(const auto& isWanted) {
        const auto records = array();
        const auto found = std::ranges::find_if(records, isWanted);
        return found == records.end() ? nullptr : *found;
    }

    // For engine::TypeOf.
    static void CompleteFacts(engine::TypeInfo::Facts& facts) {
        AddRecordLookups(facts, _loads, [](const Value& value) { return value.If<T>() != nullptr; });
    }

protected:
    // The steps of a load fill them. What changes later, such as a cache of answers, belongs to the main thread.
    static auto& Indexes() {
        using Own = typename T::Index;
        if (const LoadedRecords* records = _loads.Current()) return *static_cast<Own*>(records->Index());
        static Own beforeTheFirstLoad{};
        return beforeTheFirstLoad;
    }

private:
    friend struct RecordClass;

    static inline constinit Staged<LoadedRecords> _loads;
};

}  // namespace game
