/*
 * Loads the game's default tables and goes through their records by reflection, as scripts would.
 * AllAnswers() collects the members of all records and the results of the static look-ups into
 * texts and row addresses, and the tests compare these between the three file generations. Other
 * tests check the packed file against the registry, watch the log while lazy parts are made, and
 * compile a script that names the members of the record types.
 */
#include "config/ConfigTypes.h"
#include "config/files/ConfigFormatter.h"
#include "config/records/IMeta.h"
#include "config/records/TableRegistry.h"
#include "engine/core/Random.h"
#include "engine/core/types/TypeInfo.h"
#include "foundation/text/Split.h"
#include "support/LogCapture.h"
#include "support/Scripts.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

#include <set>

namespace game {
namespace {

using engine::TypeInfo;
using engine::ValueKind;
using namespace testing;

// All fields, and the answers of all getters: lazy parts are reached only so.
void ForEachMember(const Value& record, const std::function<void(std::string_view, const Value&)>& visit) {
    const TypeInfo& type = *engine::TypeOf(record);
    void* address = type.AddressOf(record);
    for (const engine::FieldInfo& field : type.Fields()) {
        if (!field.isStatic) visit(field.name, type.Get(address, field));
    }
    for (const engine::MethodInfo& method : type.Methods()) {
        // A getter is told by its shape and its spelling: const, without parameters, and with a
        // small first letter. discountMeta is called, a GetMeta would not be.
        const bool isGetter = method.isConst && method.parameters.empty() && std::islower(method.name[0]);
        if (isGetter) visit(method.name, type.Call(address, method, {}));
    }
}

// What a field holds or a function answers: as a text, and the rows in it.
struct Answer {
    std::string text;
    std::set<const void*> rows;

    // Writes a value with brackets around each level, so that a list of "a" and "b" becomes
    // [[a][b]] and can't be taken for a list of "ab", which is [[ab]]. Lists, maps and plain
    // objects are entered; a row isn't.
    void Add(const Value& value) {
        text += '[';
        if (const auto* list = value.If<engine::List>()) {
            for (const Value& item : list->items) Add(item);
        } else if (const auto* map = value.If<engine::Map>()) {
            for (const auto& [key, item] : map->Entries()) {
                Add(key);
                Add(item);
            }
        } else if (value.Kind() == ValueKind::Row) {
            // Only the id goes into the text. Entering rows would follow references from record to
            // record, perhaps in circles.
            AddRow(value);
        } else if (value.Kind() == ValueKind::Object) {
            ForEachMember(value, [&](std::string_view, const Value& member) { Add(member); });
        } else {
            text += value.ToText();
        }
        text += ']';
    }

    void AddRow(const Value& row) {
        const TypeInfo* type = engine::TypeOf(row);
        // On failure ASSERT_TRUE returns from this function, so the null type is not used below.
        ASSERT_TRUE(type) << "scripts don't know the class of a row";
        // The address tells a record of one load from its equal in the next. That works only while
        // the memory of earlier rows isn't handed out again.
        rows.insert(type->AddressOf(row));
        if (type->FindField("id")) text += type->Get(type->AddressOf(row), "id").ToText();
    }
};

// By "Class.member".
using Answers = std::map<std::string, Answer>;

// None for a class that has no table.
std::vector<Value> RecordsOf(const TypeInfo& type) {
    if (!type.HasMethod("GetMetaEnumerator", 0)) return {};
    // Copies the items while the returned Value still holds the list.
    return type.Call(nullptr, "GetMetaEnumerator", {}).As<engine::List*>()->items;
}

// Arguments with which a look-up may find something: the records of its table, and the pieces of their cells.
std::vector<Value> KeysOf(const std::vector<Value>& records) {
    // A set drops repeats and sorts, so equal tables give equal keys in an equal order. The
    // answers are joined in that order and would differ without it.
    std::set<std::string> pieces;
    for (const Value& record : records) {
        ForEachMember(record, [&](std::string_view, const Value& member) {
            // Other kinds give no keys: a row, list or object member is passed over.
            if (member.Kind() != ValueKind::Int32 && member.Kind() != ValueKind::Text) return;
            // A cell "3|17" gives the pieces 3 and 17; a cell without a bar gives itself.
            for (const std::string& piece : Split(member.ToText(), '|')) pieces.insert(piece);
        });
    }
    // None and false can't come out of the cells, so they are put in by hand.
    std::vector<Value> keys = {Value(), false};
    keys.insert(keys.end(), records.begin(), records.end());
    for (const std::string& piece : pieces) {
        keys.emplace_back(piece);
        // A piece like 12 goes in twice, as a text and as a number, since look-ups may take
        // either.
        if (const auto number = TryParse<int>(piece)) keys.emplace_back(*number);
    }
    return keys;
}

// With each combination of keys for the parameters that `arguments` doesn't cover yet.
void Ask(const TypeInfo& type, const engine::MethodInfo& lookUp, const std::vector<Value>& keys,
         std::vector<Value> arguments, Answer& answer) {
    // All parameters are covered, so the call is made. A failure is an answer too: its message
    // joins the text, and must then be the same in each generation. With k fitting keys and n
    // parameters this is reached k to the n times, so 50 keys and two parameters make 2500 calls.
    if (arguments.size() == lookUp.parameters.size()) {
        answer.text += support::FailureOf([&] { answer.Add(type.Call(nullptr, lookUp, arguments)); });
        return;
    }
    const engine::Shape& parameter = *lookUp.parameters[arguments.size()];
    // One slot is added here and overwritten for each key; the deeper calls get copies.
    arguments.emplace_back();
    for (const Value& key : keys) {
        arguments.back() = key;
        // None is held back from a plain parameter even where Accepts would let it through.
        const bool isNoText = key.IsNone() && parameter.kind == engine::ShapeKind::Plain;
        if (parameter.Accepts(key) && !isNoText) Ask(type, lookUp, keys, arguments, answer);
    }
}

// Of the members of all records and the look-ups of all tables, as a script would get them.
Answers AllAnswers() {
    Answers answers;
    for (const TableRegistry::Entry& entry : TableRegistry::Game().Tables()) {
        const TypeInfo* type = engine::Types::Find(entry.className);
        if (!type || !type->HasMethod("GetMetaEnumerator", 0)) continue;
        // The entry is made on first use, so a look-up for which no key fits still has one, with
        // an empty text. Members of all records of a class gather in the same entry.
        const auto answerOf = [&](std::string_view member) -> Answer& {
            return answers[fmt::format("{}.{}", entry.className, member)];
        };

        const std::vector<Value> records = RecordsOf(*type);
        for (const Value& record : records) {
            ForEachMember(record, [&](std::string_view name, const Value& member) { answerOf(name).Add(member); });
        }
        const std::vector<Value> keys = KeysOf(records);
        for (const engine::MethodInfo& method : type->Methods()) {
            const bool isLookUp = method.isStatic && method.result->kind != engine::ShapeKind::Void;
            if (!isLookUp || method.name == "Make" || method.name == "GenStarMission") continue;  // these make records
            // Seeded anew before each look-up, so that one which draws random numbers answers
            // alike in each generation, whatever ran before it.
            engine::Random::Seed(1);
            Ask(*type, method, keys, {}, answerOf(method.name));
        }
    }
    return answers;
}

TEST(DefaultTables, EveryBoundTableHasRowsAndEveryFileAKnownName) {
    // Reads the packed file directly, without loading its records.
    MetaRawContext file(support::PackedFile("Meta1.bytes"));
    for (const TableRegistry::Entry& entry : TableRegistry::Game().Tables()) {
        const auto rows = file.GetMetaItemSet(entry.table);
        EXPECT_TRUE(rows && rows->totalCount() > 0) << entry.table;
    }
    for (const std::string& name : file.GetAllMetaNames()) {
        // Exactly one: an unknown name counts 0, and a table listed twice counts 2.
        EXPECT_EQ(std::ranges::count(KnownTables(), name, &TableName::table), 1) << name;
    }
}

TEST(DefaultTables, NeitherTheLoadNorALazyPartLogsAnything) {
    // Has to stand before the load, or its messages would not be captured.
    const support::LogCapture log;
    EXPECT_THAT(support::LoadDefaultTables(), IsEmpty());
    for (const TypeInfo* type : engine::Types::All()) {
        // The visitor ignores what it gets. Calling the getters is the point, since that makes the
        // lazy parts.
        for (const Value& record : RecordsOf(*type)) ForEachMember(record, [](std::string_view, const Value&) {});
    }
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST(DefaultTables, EachGenerationGivesTheSameAnswersWithRowsOfItsOwn) {
    ASSERT_THAT(support::LoadDefaultTables(TableGeneration::Third), IsEmpty());
    const Answers first = AllAnswers();
    // These two make sure that texts and rows were collected at all; comparing empty answers would
    // succeed for nothing.
    ASSERT_THAT(first.at("NationSelectMeta.nationName").text, HasSubstr("[Northern League]"));
    ASSERT_THAT(first.at("ScienceMeta.GetMetaByGroupAndLevel").rows, SizeIs(Ge(3)));

    // Third comes again at the end, so a reload in the generation of the first answers is compared
    // as well.
    for (const TableGeneration generation : {TableGeneration::First, TableGeneration::Second, TableGeneration::Third}) {
        SCOPED_TRACE(static_cast<int>(generation));
        ASSERT_THAT(support::LoadDefaultTables(generation), IsEmpty());
        std::vector<std::string> withOldRows;
        for (const auto& [member, answer] : AllAnswers()) {
            // at() throws for a member that had no answer in the first load, which fails the test.
            const Answer& earlier = first.at(member);
            EXPECT_EQ(answer.text, earlier.text) << member;
            const auto isOld = [&](const void* row) { return earlier.rows.contains(row); };
            if (std::ranges::any_of(answer.rows, isOld)) withOldRows.push_back(member);
        }
        // These are meant to keep their first answer.
        EXPECT_THAT(
            withOldRows,
            ElementsAre("BundleSort_QRVMeta.GetByBundleName", "BundleSort_QRVMeta.GetHavePreBundleSort",
                        "HellActivityMissionMeta.GetMetaByType", "HellActivityMissionMeta.GetMetaListByTypeUnsafe",
                        "LanguageAllianceMeta.allLanguageFakeMeta"));
    }
}

// Reads each field and calls each function that takes nothing. The others are only named.
std::string FunctionThatUses(const TypeInfo& type) {
    // Gives the expression by which a script reaches a member: Type::name for a static one,
    // row.name for the rest. ends_with counts as 0 or 1, so at most one underscore is cut off.
    const auto reach = [&](const auto& member) {
        const std::string_view name =
            member.name.substr(0, member.name.size() - member.name.ends_with('_'));  // typename_
        return member.isStatic ? fmt::format("{}::{}", type.Name(), name) : fmt::format("row.{}", name);
    };
    std::string body;
    // The braces give each copy a scope of its own, so the same variable name can be used again.
    for (const engine::FieldInfo& field : type.Fields()) body += "{ auto copy = " + reach(field) + "; }\n";
    for (const engine::MethodInfo& method : type.Methods()) {
        // A function with parameters lends its name to a local variable, which shows that a script
        // can spell it without arguments having to be made up.
        body += method.parameters.empty() ? reach(method) + "();\n" : fmt::format("{{ int {}; }}\n", method.name);
    }
    // All functions are called Use; they differ by the type of their parameter, so one script can
    // hold them all.
    return fmt::format("void Use(const {}@ row) {{\n{}}}\n", type.Name(), body);
}

// A member is only bound once a script names it, so one that can't be declared would go unseen until then.
TEST(DefaultTables, AScriptCanNameEveryMemberOfEveryRecord) {
    // Must come before the walk over all types, which sees only those that are known by then.
    AddConfigTypes();
    const TypeInfo& record = *engine::Types::Find(typeid(IMeta));
    std::string script;
    for (const TypeInfo* type : engine::Types::All()) {
        if (type->Is(record)) script += FunctionThatUses(*type);
    }
    // Shows that getters of records did get into the script; an empty script would compile as
    // well.
    ASSERT_THAT(script, HasSubstr("row.discountMeta"));

    engine::Domain domain;
    domain.AddListedTypes();
    // The script is only compiled, never run, so no row has to exist.
    EXPECT_EQ(support::FailureOf([&] { support::CompileScript(domain, script); }), "");
}

}  // namespace
}  // namespace game
