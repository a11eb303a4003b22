#pragma once

#include "config/records/Indexes.h"
#include "config/records/Lazy.h"
#include "config/records/loading/ColumnReader.h"

#include <mutex>

namespace game {

// The records of one payment class, by id. Any thread. Those that a load adds are drafts, which only its own thread
// sees until it has succeeded.
class PayRecords {
public:
    // Fills the record from the row and keeps it, unless that throws.
    void Add(std::string_view id, std::unique_ptr<IMeta> record, std::span<const ColumnField> columns,
             const MetaRow& row);

    const IMeta* Find(std::string_view id) const;
    const IMeta* FindOrLog(std::string_view id, const std::type_info& recordClass) const;
    std::vector<const IMeta*> All() const;

    // Of all classes; for the loading thread, at the begin and at the end of a load.
    static void DropDrafts();
    static void PublishDrafts();

private:
    static inline std::vector<PayRecords*> _withDrafts;  // the loading thread's
    ILDictionary<std::string, const IMeta*> _drafts;     // likewise

    mutable std::mutex _mutex;  // guards _records
    ILDictionary<std::string, const IMeta*> _records;
};

// The base of a record class T that has no table of its own: another record hands it rows. Its records outlast loads.
template <class T>
struct PayMetaBase : IMeta {
    using RecordBase = PayMetaBase;

    // Returns the new record. An id that is there keeps its record, and gives null.
    static T* GenerateMeta(std::string_view id, const MetaRow& row) {
        if (HasMeta(id)) return nullptr;
        T* record = new T();
        Records().Add(id, std::unique_ptr<IMeta>(record), ColumnsOf<T>(), row);
        return record;
    }

    static bool HasMeta(std::string_view id) { return Records().Find(id); }

    // An unknown id is logged, and gives null.
    static const T* GetMeta(std::string_view id) { return static_cast<const T*>(Records().FindOrLog(id, typeid(T))); }

    static int GetMetaTotalCount() { return static_cast<int>(Records().All().size()); }

    static std::vector<const T*> GetMetaList() {
        std::vector<const T*> list;
        for (const IMeta* record : Records().All()) list.push_back(static_cast<const T*>(record));
        return list;
    }

private:
    static PayRecords& Records() {
        static auto* const records = new PayRecords;
        return *records;
    }

    BOOST_DESCRIBE_CLASS(PayMetaBase, (IMeta), (HasMeta, GetMeta, GetMetaTotalCount, GetMetaList), (), ())
};

}  // namespace game
