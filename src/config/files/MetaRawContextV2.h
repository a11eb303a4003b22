#pragma once

#include "collections/ILDictionary.h"
#include "config/files/IMetaItemSet.h"

#include <functional>

namespace engine {
class ByteReader;
}

namespace game {

// The inflated payload of a table file of the second or third generation, which have the same layout. A context
// reads one payload and keeps no pointer into it. Damage throws. One thread at a time.
class MetaRawContextV2 : public engine::Object {
public:
    using RowHandler = std::function<void(const MetaRow&)>;
    using RowHandlers = ILDictionary<std::string, RowHandler>;

    // Keeps every row of every table. The second reads the tables side by side, and returns when all are there.
    void Deserialize(ByteSpan payload);
    void DeserializeThread(ByteSpan payload);

    // Hands each row to the handler of its table, and skips tables that have none. A table has one row object, which
    // lives as long as the context and in the end holds the last row. After each table `doneUpTo` is told how
    // much of the payload is never looked at again.
    void DeserializeV3(ByteSpan payload, const RowHandlers& metaHandlers,
                       const std::function<void(size_t position)>& doneUpTo = {});

    // There are none after DeserializeV3. A table may outlive its context.
    std::vector<std::string> GetAllMetaNames() const { return _tables.KeyList(); }
    Ref<IMetaItemSet> GetMetaItemSet(std::string_view name) const { return _tables[name]; }

    struct Pool;

private:
    void ReadPool(engine::ByteReader& reader);
    void Keep(const Ref<IMetaItemSet>& table);

    std::shared_ptr<const Pool> _pool;
    ILDictionary<std::string, Ref<IMetaItemSet>> _tables;
    std::vector<Ref<IMetaItemSet>> _streamed;  // for the sake of their row objects

    BOOST_DESCRIBE_CLASS(MetaRawContextV2, (), (GetAllMetaNames, GetMetaItemSet), (), ())
};

}  // namespace game
