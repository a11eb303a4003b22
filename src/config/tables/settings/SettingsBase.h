#pragma once

#include "collections/ILDictionary.h"
#include "config/records/loading/Staged.h"
#include "engine/core/types/TypeInfo.h"
#include "foundation/Engine.h"

// A struct whose fields all have one type, named once for the compiler, the reader and scripts.
#define SETTING_GROUP(Name, Type, ...) \
    struct Name {                      \
        using Field = Type;            \
        Field __VA_ARGS__;             \
    };                                 \
    BOOST_DESCRIBE_STRUCT(Name, (), (__VA_ARGS__))

namespace game {

// A list that is none when its key is missing.
template <class Item>
using SettingList = std::optional<std::vector<Item>>;

// What each load of a table of settings begins empty.
struct RawSettings {
    ILDictionary<std::string, Value> keyValueCollection;  // left to scripts
    ILDictionary<std::string, std::string> properties;    // the rows: name to value
};
BOOST_DESCRIBE_STRUCT(RawSettings, (), (keyValueCollection, properties))

// Gives a class the fields of `values` as static ones, each reached in the instance that `current` gives at that time.
void AddAsStaticFields(engine::TypeInfo::Facts& facts, const engine::TypeInfo& values, void* (*current)());

// The base of a table with one setting per row, whose typed fields are those of Values. Scripts read and write them
// as static fields of the table's class.
template <class Values>
class SettingsBase {
public:
    // Those of the last load that was completed; all zero before the first. Any thread may read, also during a reload.
    // What the main thread writes lasts until the next load.
    static Values& Current() {
        if (Values* values = _loads.Current()) return *values;
        static Values* const beforeTheFirstLoad = new Values();
        return *beforeTheFirstLoad;
    }

    // From keyValueCollection. Throws std::out_of_range when the key isn't there.
    Value ReadByKey(std::string_view key) const {
        if (const Value* value = Current().keyValueCollection.Find(key)) return *value;
        throw std::out_of_range(fmt::format("nothing is stored under '{}'", key));
    }

    // For engine::TypeOf.
    static void CompleteFacts(engine::TypeInfo::Facts& facts) {
        AddAsStaticFields(facts, engine::TypeOf<Values>(), []() -> void* { return &Current(); });
    }

private:
    template <class>
    friend class SettingsBinding;

    static inline constinit Staged<Values> _loads;
};

}  // namespace game
