#include "engine/script/Domain.h"

#include "engine/core/Callee.h"
#include "support/LogCapture.h"
#include "support/Scripts.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <sys/resource.h>
#include <unistd.h>

namespace engine {
namespace {

using support::FailureOf;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

class DomainTest : public testing::Test {
protected:
    void Compile(std::string text) { support::CompileScript(domain, std::move(text)); }
    Value Call(std::string_view name, std::vector<Value> arguments = {}) {
        return support::CallScript(domain, name, std::move(arguments));
    }

    Domain domain;
};

TEST_F(DomainTest, RefusesDamagedPackagesAndTakesAGoodOneAfterwards) {
    const Bytes good = support::ScriptPackage({{"a/One.as", "int One() { return Two() - 1; }"},
                                               {"Two.as", "\xEF\xBB\xBFint Two() { return 2; }"},
                                               {"Empty.as", ""},
                                               {"notes.txt", "no script"}});
    Bytes flipped = good;
    flipped[AsText(good).find("a/One.as") + 12] ^= std::byte(0x55);
    const auto with = [](std::string text) { return support::ScriptPackage({{"Bad.as", text}}); };

    const std::pair<Bytes, const char*> cases[] = {
        {{}, "package"},
        {ToBytes("no zip at all"), "damaged"},
        {ToBytes(ByteSpan(good).first(good.size() - 9)), "damaged"},
        {flipped, "damaged"},
        {support::ScriptPackage({{"notes.txt", "x"}}), "no .as file"},
        {with("void F() {\n\n  Missing();\n}"), "Bad.as:3: No matching symbol 'Missing'"},
        {with(std::string("void F() {}\n\0\xFF", 14)), "Bad.as:2"},
        {with("int x = " + std::string(100'000, '(')), "Bad.as:1: brackets"},
        {with("class W : Base::Steps { bool Advance(int) override { return true; } }"),
         "'bool W::Advance(int)' marked as override but does not replace any base class or interface method; the base "
         "has 'bool Advance()'"},
        {with("class Named : Base::Component { string name; }"), "Bad.as:1: Named.name has the name of a field"},
        {with("void F() {\n  for (int i = 0; i < 3; {++i}) {}\n}"), "Bad.as:2: the step of a loop stands in braces"},
        {with("int F() { throw('no start'); return 0; }\nint x = F();"), "no start"},
    };
    for (const auto& [package, message] : cases) {
        EXPECT_THAT(FailureOf([&] { domain.Load(package), domain.Compile(); }), HasSubstr(message));
        EXPECT_FALSE(domain.Compiled());
    }

    domain.Load(good);
    domain.Compile();
    EXPECT_EQ(Call("One"), Value(1));
    EXPECT_THROW(domain.Load(good), std::logic_error);
}

TEST_F(DomainTest, FindsMembersByTheRulesOfEachLookUp) {
    Compile(R"(
        namespace Net { class Codec {
            int Both(int) { return 1; }
            int Both(const string&in) { return 2; }
            int Old() { return 3; }
            int Replaced() { return 4; }
        } }
        namespace Net { namespace Codec { int count = 5; const int limit = 9; int Make() { return 6; } } }
        class Zip : Net::Codec { Zip() {} Zip(int) {} int Replaced() override { return 7; } }
        namespace Zip {
            string _name;
            string get_name() property { return _name; }
            void set_name(const string&in name) property { _name = name + "!"; }
        })");
    const ScriptClass& zip = *domain.FindClass("Zip");
    const ScriptClass& codec = *domain.FindClass("Net.Codec");
    const Ref<Object> object = domain.Make("Zip", std::array{Value(1)});
    EXPECT_EQ(domain.FindClass("Net::Codec"), &codec);
    EXPECT_EQ(domain.FindClass("Codec"), nullptr);
    EXPECT_EQ(Domain::ClassOf(*object), &zip);

    EXPECT_EQ(zip.Find("Both", 1).Call(object.Get(), {0}), Value(1));
    EXPECT_EQ(zip.Find("Both", std::array<std::string_view, 1>{"string"}, "int").Call(object.Get(), {""}), Value(2));
    EXPECT_EQ(zip.Find("Old", 0).Call(object.Get()), Value(3));
    EXPECT_EQ(codec.Find("Replaced", 0).Call(object.Get()), Value(7));
    EXPECT_TRUE(zip.FindOwn("Replaced"));
    EXPECT_FALSE(zip.FindOwn("Old"));
    EXPECT_TRUE(zip.Find("Old", 1).Call(nullptr).IsNone());
    EXPECT_EQ(zip.FindStatic("Make", 0).Call(nullptr), Value(6));
    EXPECT_THROW(zip.FindOwn("Replaced").Call(domain.Make("Net.Codec").Get()), ValueError);
    EXPECT_THROW(domain.Make("Zip", std::array{Value("text")}), ScriptError);

    zip.FindField("count").Set(8);
    EXPECT_EQ(codec.FindField("count").Get(), Value(8));
    zip.FindField("name").Set("a");
    EXPECT_EQ(zip.FindField("name").Get(), Value("a!"));
    EXPECT_THROW(zip.FindField("count").Set(8.5f), ValueError);
    EXPECT_THROW(zip.FindField("limit").Set(1), ScriptError);
    EXPECT_THROW(zip.FindField("missing").Get(), ScriptError);
}

TEST_F(DomainTest, TheCodeOfAnEarlierRunSparesTheCompiler) {
    const std::string text = R"(
        class Reader { string Read(int) { return "base"; } }
        class Heir : Reader {
            string Read(const string&in) { return "text"; }
            string Read(int) override { return "number"; }
        }
        array<Heir@> heirs = {Heir()};
        funcdef string Telling();
        Telling@ telling = function() { return heirs[0].Read("a") + heirs.length(); };
        string Tell() { return telling(); }
        void Fail() { throw("on purpose"); })";
    domain.AddSource("Kept.as", text);
    EXPECT_FALSE(domain.Compile());
    const Bytes code = domain.Code();

    Domain later;
    later.AddSource("Kept.as", text);
    EXPECT_TRUE(later.Compile(code));
    for (Domain* each : {&domain, &later}) {
        EXPECT_EQ(support::CallScript(*each, "Tell"), Value("text1"));
        EXPECT_THAT(FailureOf([&] { support::CallScript(*each, "Fail"); }), HasSubstr("Kept.as:11"));
        // The first that the class declares, though the other stands in its base's place.
        const Ref<Object> heir = each->Make("Heir");
        EXPECT_EQ(each->FindClass("Heir")->FindOwn("Read").Call(heir.Get(), {"a"}), Value("text"));
    }

    const support::LogCapture log;
    Domain other;
    other.AddSource("Kept.as", text + " class Walk : Base::Steps {}");
    EXPECT_FALSE(other.Compile(code));
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("made for other native bases")));
    EXPECT_TRUE(other.FindClass("Walk"));
}

TEST_F(DomainTest, ValuesKeepTheirKindThroughEverySortOfParameter) {
    Compile(R"(
        enum Side { Left, Right }
        class Thing {}
        bool Bool(bool a) { return a; }
        uint8 Byte(uint8 a) { return a; }
        int64 Long(int, int64 a) { return a; }
        double Double(const double&in a) { return a; }
        Side Enum(Side a) { return a; }
        string Text(string a) { return a; }
        Bytes Raw(const Bytes&in a) { return a; }
        Vector3 Vector(Vector3 a) { return a; }
        Value Any(Value a) { return a; }
        List@ Shared(List@ a) { return a; }
        Thing@ Handle(Thing@ a) { return a; }
        array<string>@ Array(const array<string>&in a) { array<string> b = a; b.insertLast("c"); return b; }
        void Many(string, Thing@, const Value&in, int) {})");
    const Value thing = domain.Make("Thing");
    const std::pair<const char*, Value> same[] = {
        {"Bool", true},
        {"Byte", 255},
        {"Double", 0.1},
        {"Enum", 1},
        {"Any", 1.0f},
        {"Any", {}},
        {"Raw", ToBytes("bytes")},
        {"Vector", Vector3{1, 2, 3}},
        {"Any", thing},
        {"Handle", thing},
        {"Handle", {}},
        {"Shared", MakeRef<List>()},
        {"Text", "a text that is too long to lie inside the string"},
    };
    for (const auto& [name, value] : same) EXPECT_EQ(Call(name, {value}), value) << name;
    EXPECT_EQ(Call("Long", {0, INT64_MIN}), Value(INT64_MIN));
    EXPECT_THAT(Call("Array", {ToValue(std::vector<std::string>{"a", "b"})}).As<List*>()->items,
                ElementsAre("a", "b", "c"));

    const std::pair<const char*, Value> refused[] = {
        {"Bool", 1},
        {"Byte", 256},
        {"Byte", 0.1f},
        {"Text", {}},
        {"Handle", MakeRef<List>()},
        {"Array", {}},
        {"Shared", thing},
        {"Array", ToValue(std::vector{1})},
    };
    for (const auto& [name, value] : refused) EXPECT_THROW(Call(name, {value}), ValueError) << name;
    EXPECT_THAT(FailureOf([&] { Call("Many", {"a", thing, thing, 1.5f}); }), HasSubstr("argument 4 of void Many("));
}

TEST_F(DomainTest, AWarningNamesEachClassThatIsCopiedWithoutItsOwnMembers) {
    const support::LogCapture log;
    Compile(R"(
        class Thing { int size; Thing& opAssign(const Thing&in other) { size = other.size; return this; } }
        class Same : Thing {}
        class Chest : Thing { int gold; }
        class Safe : Chest { int code; Safe& opAssign(const Safe&in other) { code = other.code; return this; } })");
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("Test.as:4: Chest is copied by the opAssign of Thing")));
}

TEST_F(DomainTest, AWarningTellsOfALostSignButNotOfBits) {
    const support::LogCapture log;
    Compile(R"(
        uint all = ~0, rest = ~1 & ~2;
        bool HasAll(uint flags) { return flags == ~0; }
        uint none = -1;
        uint Pay(uint gold, uint cost) { gold -= cost; return gold < 0 ? 0 : gold; })");
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("Test.as:4: Implicit conversion changed sign"),
                                         HasSubstr("Test.as:5: An unsigned number is never below 0")));
}

TEST_F(DomainTest, AWarningTellsWhereAHandleStaysAndItsObjectChanges) {
    const support::LogCapture log;
    Compile(R"(
        class Mail { int age; }
        class Row { Mail@ shown; Mail@ get_mail() property { return shown; } void set_mail(Mail@ to) property { @shown = to; } }
        Mail@ Oldest(array<Mail@>@ mails) {
            Mail@ oldest = mails[0];
            for (int i = 1; i < mails.length(); ++i) { if (mails[i].age > oldest.age) oldest = mails[i]; }
            return oldest;
        }
        void Show(Row@ row, Mail@ mail) { row.mail = mail; }
        Mail Copy(Mail@ mail) { Mail copy; copy = mail; return copy; }
        void Fill(List@ list) { list = {1, 2}; })");
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("Test.as:6: This copies"), HasSubstr("Test.as:9: This copies")));
}

TEST_F(DomainTest, ScriptsHaveTextsCollectionsVectorsAndTheLog) {
    const support::LogCapture log;
    Compile(R"(
        class Named { string ToString() { return "named"; } }
        class Plain {}
        void Main() {
            string text = "n=" + 1 + ", " + 1.5f + ", " + Named();
            text += true;
            Check(text == "n=1, 1.5, namedTrue" && 2 + text.substr(0, 1) == "2n" && "a" < "b");
            Check(join("a,b,,c".split(","), "-") == "a-b--c" && parseInt(" 12x") == 12 && parseInt("+5") == 5);
            Check(formatFloat(1e308, 2).length() == 312);

            List list = {1, "two", Vector2(3, 4), Plain()};
            list[0] = 5;
            int five = list[0];
            string two = list[1];
            Plain@ plain = list[3];
            Check(five == 5 && two == "two" && Vector2(list[2]).Length() == 5 && list.IndexOf(plain) == 3);
            Check(!list[0].TryGet(two) && list[1].TryGet(two));
            Map map = {{"b", 1}, {2, list}};
            map["a"] = 3;
            Check(map.Keys()[2] == "a" && map["missing"].IsNone() && cast<List>(map[2]) is list);
            List@ none;
            list.Add(none);
            Check(list[4].IsNone());
            for (int depth = 0; depth < 50000; ++depth) { List outer = {none}; @none = outer; }

            array<string> sorted = {"b", "c", "a"};
            sorted.sortAsc();
            Check(sorted[0] == "a" && sorted.find("c") == 2);

            Check(Vector2Int(2147483647, 1) + Vector2Int(1, 1) == -Vector2Int(-2147483647 - 1, -2));

            Vector3 spot = 2 * Vector3::Forward() + Vector3(0, 1, 0);
            spot.y += 1;
            Check(Quaternion::Euler(0, 90, 0) * spot == Vector3(2, 2, 0) && Math::Round(2.5) == 2 && sqrt(4) == 2);
            const float half = 0.5f; const int64 many = 5000000000; const array<int> three(3);
            Check(Math::Clamp(half, 0, 1) == half && Math::Max(1, half) == 1 && Math::Min(many, 1 + many) == many);
            const uint64 most = 18446744073709551615, more = Math::Max(1, most);
            const uint wide = 4000000000; const int64 wider = Math::Max(wide, 1);
            Check("" + most + more == "1844674407370955161518446744073709551615" && "" + wider == "4000000000");
            Check(Math::Min(three.length(), three.length()) - 4 < 0);
            Check(abs(-123456789) == 123456789 && "" + abs(-0.1f) == "0.1" && pow(2, 40) == 1099511627776.0);
            Check(Math::Clamp(many, 0, 9) == 9 && Math::Min(three.length(), 2) == 2 && Math::Min(2, 1.5) == 1.5);
            const int8 small = 7;
            Check(Math::Min(small, 200) == 7 && Math::Max(half, small) == 7 && Math::Clamp(small, 0, 5) == 5 && Math::Clamp(9, small, small) == 7);
            Value boxed = Rect(0, 0, 2, 2);
            Rect rect = boxed;
            Check(rect.Contains(Vector2(1, 1)));
            Log::Info(plain);
            Log::Warning(spot);
        })");
    EXPECT_EQ(FailureOf([&] { Call("Main"); }), "");
    EXPECT_THAT(log.Lines(), ElementsAre("Plain", "(0, 2, 2)"));
}

TEST_F(DomainTest, AnArraySurvivesScriptCodeThatItsOwnOperationsRun) {
    Compile(R"(
        array<Meddler@> all;
        bool meddles;
        int refused;
        void Meddle() {
            if (!meddles) return;
            try { all.resize(0); } catch { ++refused; }
        }
        class Meddler {
            int rank, order;
            ~Meddler() { Meddle(); }
            int opCmp(const Meddler@ other) const { Meddle(); return rank - other.rank; }
        }
        bool Lower(const Meddler@&in a, const Meddler@&in b) { return a.opCmp(b) < 0; }
        array<Guest@> guests = {Guest()};
        class Guest { int seat; bool opEquals(const Guest&in other) const { @guests[0] = null; return seat == other.seat; } }
        void Fill() {
            all.resize(40);
            for (int i = 0; i < 40; ++i) { @all[i] = Meddler(); all[i].rank = i * 7 % 5; all[i].order = i; }
            meddles = true;
        }
        void Sort() {
            all.sort(Lower);
            for (int i = 1; i < 40; ++i) Check(all[i - 1].rank * 40 + all[i - 1].order < all[i].rank * 40 + all[i].order);
        }
        void SortDown() { all.sortDesc(); Check(all[0].rank == 4); }
        void Find() { Check(all.find(all[39]) == 32 && (array<Guest@> = {Guest()}) == guests); }
        void Contradict() { all.sort(function(a, b) { Meddle(); return true; }); }
        void Remove() { all.removeRange(0, 10); meddles = false; Check(all.length() == 30); }
        void SortPart() {
            array<int8> small = {9, 3, 2, 1, 0};
            small.sort(function(a, b) { return a < b; }, 1, 3);
            Check(small == array<int8> = {9, 1, 2, 3, 0});
        })");
    Call("Fill");
    const StaticField refused = domain.FindClass("")->FindField("refused");
    for (const char* operation : {"Sort", "SortDown", "Find", "Contradict", "Remove"}) {
        refused.Set(0);
        EXPECT_EQ(FailureOf([&] { Call(operation); }), "") << operation;
        EXPECT_GT(refused.Get().As<int>(), 0) << operation;
    }
    EXPECT_EQ(FailureOf([&] { Call("SortPart"); }), "");
}

TEST_F(DomainTest, AnArrayIsSortedWhateverItsOpCmpSays) {
    Compile(R"(
        class Mail {
            int age;
            Mail(int years) { age = years; }
            int opCmp(const Mail&in other) const { if (age < 0 || other.age < 0) throw("no age"); return age > other.age ? 1 : -1; }
        }
        array<Mail@> mails(60);
        void Sort() {
            for (int i = 0; i < 40; ++i) @mails[i] = Mail(i % 3);
            mails.sortDesc();
            Check(mails[0].age == 2 && mails[39].age == 0 && mails[40] is null);
            mails.sortAsc();
            Check(mails[19] is null && mails[20].age == 0 && mails[59].age == 2);
        }
        void Fail() { mails[59].age = -1; mails.sortDesc(); Check(mails[59].age == -1); }
        void Overreach() { mails.sortAsc(uint(-1), 3); })");
    EXPECT_EQ(FailureOf([&] { Call("Sort"); }), "");
    const support::LogCapture log;
    EXPECT_EQ(FailureOf([&] { Call("Fail"); }), "");
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("no age")));
    EXPECT_THAT(FailureOf([&] { Call("Overreach"); }), HasSubstr("out of bounds"));
}

TEST_F(DomainTest, AValueCountsForWhatItHoldsWhateverItsKind) {
    const std::string cases[] = {
        "int n = m['wide']; uint8 b = m['wide']; float f = m['half']; Check(n == 5 && b == 5 && f == 0.5f);",
        "array<int>@ a = Value(List = {int64(1), 2.0}); array<float> b = {m['half'], m['n']}; Check(a[1] == 2 && b[1] "
        "== 5);",
        "int n; uint8 b; Check(m['wide'].TryGet(n) && n == 5 && !m['half'].TryGet(n) && !Value(300).TryGet(b));",
        "int64 id = 5; uint u = 5; Check(m['n'] == id && m['wide'] == u && 5.0 == m['n'] && m['n'] != m['on']);",
        "float f = 0.1f; m['f'] = f; Check(m['f'] == 0.1 && m['f'] <= 0.1 && 'x' != m['n'] && 'x' == m['text']);",
        "Check(m['half'] > 0 && 4 < m['n'] && m['half'] < m['n'] && 'w' < m['text'] && !(m['n'] > 5.5));",
        "List l = {5, 7.0, int64(8)}; Check(l.IndexOf(7) == 1 && l.FindIndex(IsWide) == 2 && l.Remove(8) && "
        "!l.Contains(true));",
        R"(Map keys = {{5, 'a'}, {int64(6), 'b'}, {7.0, 'c'}}; uint u = 5; keys[5.0] = 'd';
           Check(keys[u] == 'd' && keys[6] == 'b' && keys[7] == 'c' && keys.Count() == 3);)",
        "Check(m['n'] + 1 == 6 && m['half'] + 1 == 1.5 && m['half'] + m['n'] == 5.5 && -m['half'] * 2 == -1);",
        "double moment = 1700000000.5; float second = 1; Check(Value(moment) - second == moment - 1);",
        "Check((m['on']) ? not (m['off']) : false);",
        "Check(7 / m['n'] == 1 && m['n'] / 2.0 == 2.5 && m['n'] % 3 == 2 && m['text'] + m['text'] + 'y' == 'xxy');",
        "int n = 2; n |= m['n']; uint u = 4; Check(n == 7 && (u & m['n']) == 4 && (1 << m['wide']) == 32 && ~m['n'] == "
        "-6);",
        "int n = -8; Value v = n; Check((v >> 1) == (n >> 1) && (v >>> 1) == -4 && (v ^ 1) == -7); v <<= 40; Check(v "
        "== -8 * int64(1) << 40);",
        "Value v = 20000001; float f = v; Check(f == 20000000 && v.TryGet(f));",
        "int n = Math::Max(0, m['n']); uint u = 9; Check(n == 5 && Math::Max(u, m['n']) == 9 && Math::Min(m['n'], "
        "m['half']) == 0.5);",
        "double d = Math::Clamp(m['half'], 0, 1); float width = Math::Clamp(m['half'], 0, 1) * 200; Check(d == 0.5 && "
        "width == 100);",
        R"(int n = 0; if (m['on']) ++n; if (!m['on'] || (m['off'])) n = 9; for (; !(m['off']) && n < 2;) ++n;
           while (m['on']) m['on'] = false; do ++n; while (m['on']); n += m['off'] ? 9 : 1; Check(n == 4);)",
        "Check('' + Vector2Int(1, 5) == '(1, 5)' && '' + Bounds() == '((0, 0, 0), (0, 0, 0))');",
    };
    std::string text = "bool IsWide(int64 n) { return n == 8; }";
    for (size_t i = 0; i < std::size(cases); ++i) {
        text += fmt::format(R"(void Case{}() {{
            Map m = {{{{'n', 5}}, {{'wide', int64(5)}}, {{'half', 0.5}}, {{'text', 'x'}}, {{'on', true}}, {{'off', false}}}}; {} }})",
                            i, cases[i]);
    }
    Compile(text);
    for (size_t i = 0; i < std::size(cases); ++i)
        EXPECT_EQ(FailureOf([&] { Call(fmt::format("Case{}", i)); }), "") << cases[i];
}

TEST_F(DomainTest, MistakesOfScriptsAreExceptions) {
    const std::pair<std::string, const char*> cases[] = {
        {"array<int> a = {2, 1}; a.sort(function(x, y) { Check(false); return true; });", "a check failed"},
        {"RectInt(2147483647, 0, 5, 5).Contains(Vector2Int(0, 0));", "too far out"},
        {"Value v = 2.5; v &= 1;", "2.5, which int64 can't hold"},
        {"Value v = Thing(); List@ l = v;", "Thing, not List"},
        {"Map m; if (m['misspelt'] < 3) return;", "none and int32 have no order"},
        {"int n = 5 % Value(0);", "Divide by zero"},
        {"Value v = Value('5') + 1;", "text, not a number"},
        {"Value v = 1; string s = v;", "int32, not text"},
        {"List l; l[0];", "out of range"},
        {"List l; l.Insert(-1, 1);", "out of range"},
        {"List@ l; l.Add(1);", "Null pointer"},
        {"string s = 'abc'.substr(4);", "out of range"},
        {"Matrix4 m; m[4] = Vector4();", "out of range"},
        {"Endless();", "Stack overflow"},
        {"Echo().ToString();", "nested calls"},
        {"Base_1(null); Base_1(Walk());", "native code before"},
    };
    std::string text = R"(
        class Thing {}
        class Walk : Base::Steps {}
        class Echo { string ToString() { return "" + Echo(); } }
        void Endless() { Endless(); })";
    for (size_t i = 0; i < std::size(cases); ++i) text += fmt::format("void Case{}() {{ {} }}", i, cases[i].first);
    Compile(text);
    for (size_t i = 0; i < std::size(cases); ++i) {
        EXPECT_THAT(FailureOf([&] { Call(fmt::format("Case{}", i)); }), HasSubstr(cases[i].second)) << cases[i].first;
    }
}

TEST_F(DomainTest, WhatTheCompilerFailsAtOrLetsPassIsAnErrorWithItsPlace) {
    const std::pair<const char*, const char*> cases[] = {
        {"any = function() {};", "Can't implicitly convert"},
        {"any = true ? mail.size : null;", "both expressions"},
        {"Sealed[] all;", "what can't be made without arguments"},
        {"list.Add(sealed);", "No default constructor"},
        {"switch (1) { case mail.size: break; }", "Case expressions must be constants"},
        {"switch (1) { case Missing: case 0: break; }", "No matching symbol"},
        {"} class Post { Sealed[] all; } void Try(Value any) {", "invalid template type 'array<Sealed>'"},
        {"mails.insertLast(sealed);", "No default constructor"},
        {"Open(5);", "No matching signatures"},
        {"any = Value(Task(Open));", "No matching signatures"},
        {"door.next = door;", "no get accessor"},
        {"door.onOpen();", "no get accessor"},
        {"door.width++;", "Property accessors"},
        {"--door.width;", "Property accessors"},
        {"Steps@ steps = cast<Steps>(mail);", "only as a Value"},
        {"Steps@ steps = cast<Steps>(named);", "only as a Value"},
    };
    for (const auto& [statement, message] : cases) {
        const std::string text = fmt::format(
            R"(interface Named {{}} Value any; List list;
            class Sealed {{ Sealed(int) {{}} }} Sealed sealed(1); void Open(Sealed& sealed) {{}}
            class Mail : Named {{ int size; Mail() {{}} Mail(Sealed@) {{}} }} funcdef void Task();
            class Door {{ int width; void set_width(int) {{}} void set_next(Door@) {{}} void set_onOpen(Task@) {{}} }}
            void Try(Door@ door, Mail@ mail, Named@ named, array<Mail@>@ mails) {{
                {}
                any = 1;
            }})",
            statement);
        domain.Load(support::ScriptPackage({{"Empty.as", ""}, {"Mail.as", text}}));
        EXPECT_THAT(FailureOf([&] { domain.Compile(); }),
                    AllOf(StartsWith("Mail.as:6: "), HasSubstr(message), Not(HasSubstr("Duplicate"))))
            << statement;
    }
}

TEST_F(DomainTest, FirstValuesFindWhatTheyUseWhereverItIsDeclared) {
    const char* const values[] = {
        "Later()",
        "Ask(Heir())",
        "AskKnown(Heir())",
        "Do(Later)",
        "Do(function() { return later[0]; })",
        "Heir().Telling()()",
        "Heir().age",
        "Heir().years",
        "Heir() + 0",
        "LengthOfAll(array<Heir>(3))",
        "End()",
        "Sort()",
    };
    std::string text = R"(
        funcdef int Getter();
        interface Known { int Tell(); }
        class Base { int Ask() { return 0; } int years = Later(); }
        class Heir : Base, Known {
            int age;
            Heir() { age = later[0]; }
            int Ask() override { return later[0]; }
            int Tell() { return later[0]; }
            int opAdd(int more) { return later[0] + more; }
            int opCmp(const Heir&in other) const { return compared = later[0]; }
            Getter@ Telling() { return Getter(this.Tell); }
        }
        class Ending { ~Ending() { ended = later[0]; } }
        int ended;
        int End() { { Ending ending; } return ended; }
        int compared;
        int Sort() { array<Heir> heirs(2); heirs.sortAsc(); return compared; }
        int Later() { return later[0]; }
        int Ask(Base@ base) { return base.Ask(); }
        int AskKnown(Known@ known) { return known.Tell(); }
        int Do(Getter@ getter) { return getter(); }
        int LengthOfAll(const array<Heir>&in heirs) { return heirs[2].age; }

        class Friend {
            Friend@ other;
            Friend(bool isFirst) { @other = isFirst ? second : first; }
        }
        Friend@ first = Friend(true), second = Friend(false);
        bool HaveMet() { return first.other is null && second.other is first; }

        class Panel {
            int height = buttons.length();
            int Close() { return 0; }
        }
        Panel panel;
        array<Getter@> buttons = {function() { return panel.Close(); }};

        class Row { string label = menu.name; }
        class Menu {
            string name = "main";
            Menu() { if (name.isEmpty()) name = rows[0].label; }
        }
        Menu menu;
        array<Row> rows(3);
        bool IsFilled() { return panel.height == 1 && rows[2].label == "main"; }

        class Page {
            string name;
            Getter@ next;
            Page(const string&in given, Getter@ to) {
                name = given;
                @next = to;
                known.insertLast(given);
            }
            int Open() { return 0; }
        }
        string start = Start();
        string Start() { return home.name; }
        Page news("news", function() { return home.Open(); });
        Page home("home", function() { return news.Open(); });
        array<string> known;
        bool IsInOrder() { return start == "home" && known[0] == "news" && known[1] == "home"; })";
    for (size_t i = 0; i < std::size(values); ++i) text += fmt::format("\nconst int value{} = {};", i, values[i]);
    const std::map<std::string, std::string> files = {{"A.as", text}, {"B.as", "array<int> later = {7};"}};
    domain.Load(support::ScriptPackage(files));
    domain.Compile();
    Domain again;
    again.Load(support::ScriptPackage(files));
    again.Compile(domain.Code());
    for (const Domain* each : {&domain, &again}) {
        for (size_t i = 0; i < std::size(values); ++i) {
            EXPECT_EQ(each->FindClass("")->FindField(fmt::format("value{}", i)).Get(), Value(7)) << values[i];
        }
        EXPECT_EQ(support::CallScript(*each, "HaveMet"), Value(true));
        EXPECT_EQ(support::CallScript(*each, "IsFilled"), Value(true));
        EXPECT_EQ(support::CallScript(*each, "IsInOrder"), Value(true));
    }
}

TEST_F(DomainTest, ANameMeansOneThing) {
    const char* const doubles[] = {
        "void A() {} int A;",
        "class A {} void A() {}",
        "int A; class A {}",
        "enum A { B } mixin class A {}",
        "interface A {} funcdef void A();",
        "class A {} int A { get { return 1; } }",
        "int get_A() property { return 1; } string A() { return ''; }",
        "class C { int A { get { return 1; } set {} } void set_A(string) property {} }",
    };
    std::string text = "void A() {} void A(int) {} int B; int B { get { return 1; } }";
    for (size_t i = 0; i < std::size(doubles); ++i) text += fmt::format("\nnamespace N{} {{ {} }}", i, doubles[i]);
    domain.Load(support::ScriptPackage({{"Names.as", text}}));
    const std::string failure = FailureOf([&] { domain.Compile(); });
    EXPECT_THAT(failure, Not(HasSubstr("Names.as:1:")));
    for (size_t i = 0; i < std::size(doubles); ++i) {
        EXPECT_THAT(failure, HasSubstr(fmt::format("Names.as:{}: ", i + 2))) << doubles[i];
    }
}

TEST_F(DomainTest, CompilesWhereTheSystemAllowsNoFurtherProcess) {
    rlimit processes;
    getrlimit(RLIMIT_NPROC, &processes);
    const rlimit none{0, processes.rlim_max};
    setrlimit(RLIMIT_NPROC, &none);
    const bool isRoot = getuid() == 0;  // whom the limit doesn't hold
    if (isRoot) ASSERT_EQ(setresuid(1, 1, 0), 0);

    domain.Load(support::ScriptPackage({{"Mail.as", "void F() {\n  Missing(); }"}}));
    EXPECT_THAT(FailureOf([&] { domain.Compile(); }), StartsWith("Mail.as:2: No matching symbol 'Missing'"));
    domain.Load(support::ScriptPackage({{"Mail.as", "class Mail { int size = 2; } int F() { return Mail().size; }"}}));
    domain.Compile();
    EXPECT_EQ(Call("F"), Value(2));

    if (isRoot) ASSERT_EQ(setresuid(0, 0, 0), 0);
    setrlimit(RLIMIT_NPROC, &processes);
}

TEST_F(DomainTest, ExceptionsPassThroughScriptsAndNativeCodeBothWays) {
    Compile(R"(funcdef void Work();
        void Fail() { throw("from the script"); }
        void Run(Work@ work) { work();
            Fail(); }
        string Catch(Work@ work) { try { work(); } catch { return getExceptionInfo(); } return ""; }
        bool Less(const int&in, const int&in) { throw("no order"); return false; }
        void Sort() { array<int> all = {2, 1}; all.sort(Less); })");
    std::string trace;
    const Callback native = [&](auto) -> Value {
        trace = Domain::StackTrace();
        throw std::runtime_error("from native code");
    };
    const Callback backIn = [&](auto) { return Call("Fail"); };

    EXPECT_THAT(FailureOf([&] { Call("Run", {native}); }),
                AllOf(HasSubstr("from native code"), HasSubstr("Test.as:3")));
    EXPECT_EQ(trace, "at void Run(Work@) (Test.as:3)\n");
    EXPECT_EQ(FailureOf([&] { Call("Run", {backIn}); }),
              "from the script\nat void Fail() (Test.as:2)\nat void Run(Work@) (Test.as:3)\n");
    EXPECT_EQ(FailureOf([&] { Call("Sort"); }),
              "no order\nat bool Less(const int&in, const int&in) (Test.as:6)\nat void Sort() (Test.as:7)\n");
    EXPECT_EQ(Call("Catch", {native}), Value("from native code"));
    EXPECT_EQ(Call("Catch", {backIn}), Value("from the script"));
    EXPECT_EQ(Domain::StackTrace(), "");
}

TEST_F(DomainTest, ACallbackThatReturnsNothingNeverCutsOffItsCaller) {
    const support::LogCapture log;
    Compile(R"(
        funcdef void Work();
        funcdef int Count();
        void Fail() { throw("a mistake"); }
        int FailToCount() { throw("no number"); return 0; }
        Value Worker() { return Value(Work(Fail)); }
        Value Counter() { return Value(Count(FailToCount)); }
        void CallByValue() { Worker().Call(); })");
    EXPECT_EQ(FailureOf([&] { Call("Worker").As<Callback>()({}); }), "");
    EXPECT_THAT(log.Lines(), ElementsAre("a mistake"));
    EXPECT_THAT(FailureOf([&] { Throwing(Call("Worker").As<Callback>())({}); }), HasSubstr("a mistake"));
    EXPECT_THAT(FailureOf([&] { Call("Counter").As<Callback>()({}); }), HasSubstr("no number"));
    EXPECT_THAT(FailureOf([&] { Call("CallByValue"); }), HasSubstr("a mistake"));
}

TEST_F(DomainTest, EndlessRecursionEndsAsAWholeThoughEachLevelGoesOn) {
    Compile(R"(
        funcdef void Work();
        int calls;
        Value twice;
        Value Begin(const Value&in native) { twice = native; return Value(Work(Again)); }
        void Again() { ++calls; twice.Call(); }
        int Calls() { return calls; })");
    Callback again;
    const Callback twice = [&](auto) { return again({}), again({}); };
    again = Call("Begin", {twice}).As<Callback>();
    again({});
    const int calls = Call("Calls").As<int>();
    EXPECT_LT(calls, 1000);
    again({});
    EXPECT_EQ(Call("Calls").As<int>(), 2 * calls);  // the next one begins afresh
}

}  // namespace
}  // namespace engine
