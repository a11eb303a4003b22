#pragma once

#include "config/files/MetaRow.h"

namespace game {

// A record: one row of a configuration table. It is made by a load, never changed after it, and never freed.
struct IMeta {
    IMeta() = default;
    IMeta(const IMeta&) = delete;
    IMeta& operator=(const IMeta&) = delete;
    virtual ~IMeta();

    // Runs when `id` and the described columns are filled. Other tables may not be there yet.
    virtual void UpdatePropertyFrom(const MetaRow& row);

    // Runs when all tables are built: table after table in the registry's order, row after row.
    virtual void UpdatePropertyFromPost();

    // A cell of keyValueCollection. Throws std::out_of_range when there is none.
    Value ReadByKey(std::string_view column) const;

    std::string id;

    // Null in the first generation, the record's own row in the second, its table's last row in the third.
    const MetaRow* keyValueCollection = nullptr;
};
BOOST_DESCRIBE_STRUCT(IMeta, (), (id, ReadByKey))

// For a step of a load that completes another record of the same load.
template <std::derived_from<IMeta> T>
T* Editable(const T* record) {
    return const_cast<T*>(record);
}

}  // namespace game

// States a record's members once, for the row reader, scripts and tests. `columns` are the fields that are filled
// from the column of their own name, as ReadCell does it; `sn` among them is the id as a number. `others` are the
// fields that the record fills itself, and the functions that scripts may call.
#define DESCRIBE_RECORD(Record, columns, others)                                                                     \
    BOOST_DESCRIBE_STRUCT(Record, (Record::RecordBase), (RECORD_PP_LEADING columns BOOST_DESCRIBE_PP_UNPACK others)) \
    [[maybe_unused]] constexpr size_t ColumnCountOf(const Record*) {                                                 \
        return 0 RECORD_PP_COUNT columns;                                                                            \
    }

#define RECORD_PP_LEADING(...) __VA_OPT__(__VA_ARGS__, )
#define RECORD_PP_COUNT(...) BOOST_DESCRIBE_PP_FOR_EACH(RECORD_PP_ONE_MORE, , __VA_ARGS__)
#define RECORD_PP_ONE_MORE(unused, column) +1
