#include "config/files/ConfigFormatter.h"
#include "config/records/TableRegistry.h"
#include "engine/core/TypeInfo.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using engine::TypeInfo;
using engine::ValueKind;
using namespace testing;

std::string Show(const Value& value);

// All fields, and the answers of all getters: lazy parts are reached only so.
std::string ShowMembers(const Value& record) {
    const TypeInfo& type = *engine::TypeOf(record);
    void* address = type.AddressOf(record);
    std::string text;
    for (const engine::FieldInfo& field : type.Fields()) {
        if (!field.isStatic) text += fmt::format("{}={}\n", field.name, Show(type.Get(address, field)));
    }
    for (const engine::MethodInfo& method : type.Methods()) {
        const bool isGetter = method.isConst && method.parameters.empty() && std::islower(method.name[0]);
        if (isGetter) text += fmt::format("{}={}\n", method.name, Show(type.Call(address, method, {})));
    }
    return text;
}

std::string Show(const Value& value) {
    std::string text;
    if (const auto* list = value.If<engine::List>()) {
        for (const Value& item : list->items) text += Show(item) + ",";
    } else if (const auto* map = value.If<engine::Map>()) {
        for (const auto& [key, item] : map->Entries()) text += Show(key) + ":" + Show(item) + ",";
    } else if (value.Kind() == ValueKind::Row) {
        const TypeInfo* type = engine::TypeOf(value);
        if (type && type->FindField("id")) text = type->Get(type->AddressOf(value), "id").ToText();
    } else if (value.Kind() == ValueKind::Object) {
        text = ShowMembers(value);
    } else {
        return value.ToText();
    }
    return "[" + text + "]";
}

// By table and place, as a script would see them.
std::map<std::string, std::string> AllRecords() {
    std::map<std::string, std::string> shown;
    for (const TableRegistry::Entry& entry : TableRegistry::Game().Tables()) {
        const TypeInfo* type = engine::Types::Find(entry.className);
        if (!type || !type->HasMethod("GetMetaEnumerator", 0)) continue;
        const Value records = type->Call(nullptr, "GetMetaEnumerator", {});
        for (int place = 0; const Value& record : records.As<engine::List*>()->items) {
            shown[fmt::format("{} row {}", entry.table, ++place)] = ShowMembers(record);
        }
    }
    return shown;
}

TEST(DefaultTables, EveryBoundTableHasRowsAndEveryFileAKnownName) {
    MetaRawContext file(support::PackedFile("Meta1.bytes"));
    for (const TableRegistry::Entry& entry : TableRegistry::Game().Tables()) {
        const auto rows = file.GetMetaItemSet(entry.table);
        EXPECT_TRUE(rows && rows->totalCount() > 0) << entry.table;
    }
    for (const std::string& name : file.GetAllMetaNames()) {
        EXPECT_EQ(std::ranges::count(KnownTables(), name, &TableName::table), 1) << name;
    }
}

TEST(DefaultTables, EachGenerationGivesTheSameRecords) {
    ASSERT_THAT(support::LoadDefaultTables(TableGeneration::Third), IsEmpty());
    const auto expected = AllRecords();
    ASSERT_THAT(expected.at("NationSelect row 1"), HasSubstr("nationName=Northern League\n"));

    for (const TableGeneration generation : {TableGeneration::First, TableGeneration::Second}) {
        ASSERT_THAT(support::LoadDefaultTables(generation), IsEmpty());
        auto records = AllRecords();
        EXPECT_EQ(records.size(), expected.size());
        for (const auto& [name, members] : expected) {
            EXPECT_EQ(records[name], members) << name << " in generation " << static_cast<int>(generation);
        }
    }
}

}  // namespace
}  // namespace game
