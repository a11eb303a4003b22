#include "engine/script/machine/translation/ProcessCopy.h"
#include "support/Scripts.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace engine::script {
namespace {

// What goes wrong may crash, or never end.
bool Holds(const std::string& statements) {
    const auto run = [&] {
        Domain domain;
        support::CompileScript(domain, R"(
            class Mail {
                int age;
                Mail(int years = 5) { age = years; }
                bool opEquals(const Mail&in other) const { return age == other.age; }
            }
            int heroes;
            class Hero {
                int power = 3;
                Hero() { ++heroes; }
                ~Hero() { --heroes; }
                int get_strength() const property { return power; }
                void set_strength(int to) property { power = to; }
                int get_at(int place) const property { return place + 1; }
                Hero@ Self() { return this; }
                Value get_isReady() const property { return true; }
            }
            class Sum {
                int total;
                Sum() {}
                Sum(Value a, int b = 2) { total = int(a) + b; }
                Sum(const Sum&in other) { total = other.total; }
            }
            class Foot {
                funcdef int Step();
                funcdef int Walk(Step@);
                Foot() {}
                Foot(int) {}
                Sum@ opConv() const { return Sum(1, 1); }
                int opImplConv() const { return 5; }
                int Go() {
                    Walk@ walk = function(Step@ step) { return step(); };
                    return walk(function() { return 3; });
                }
            }
            class Town {
                funcdef int Step();
                int gold = 5, food = 5, size;
                string name;
                Hero@ mayor;
                Hero@ get_mayor() { return mayor; }
                array<int> years;
                array<int> get_years() { return years; }
                int get_gold() const { return gold * 2; }
                int get_depth() const { return 0; }
                void set_food(int to) { food = to * 2; }
                int tax;
                int get_tax() const property { return tax; }
                void set_tax(int to) property { this.tax = to * 2; }
                int walls() { return size; }
                void set_walls(int to) { size = to; }
                int Rank() { return 1; }
                int Rank() const { return 2; }
                int Whole() const { return gold + food + this.gold + Rank(); }
            }
            class City : Town {
                void Feed() { food = 3; this.food = food; }
                int Rich() { return gold; }
                bool IsRicherThan(Town@ other) { return gold > other.gold; }
                void Found() { @mayor = Hero(); years.insertLast(7); }
                bool IsLed() const { return mayor !is null; }
            }
            class Port : Town {
                void set_food(int to) override { Town::set_food(to + 1); }
                void Land() { food = 3; }
                void Raise() { tax += 2; }
                int depth = 3;
                int get_depth() const override { return this.depth * 2; }
                int Draught() const { return depth; }
            }
            enum Right { Read = 1, Write = 2, Both = Read | Write }
            int gems = 5;
            int get_gems() { return gems * 2; }
            namespace Wide { namespace Land { int Size() { return 3; } } }
            void Name(string&out name) { name = "Rome"; }
            void LeaveAlone(int&out number, double&out share, Hero@&out hero) {}
            Hero@ first = Hero();
            int AgeOf(const Mail&in mail) { return mail.age; }
            Mail@ oldest;
            int Note(Mail@&in mail) { @oldest = mail; return AgeOf(mail); }
            class King : Mail { King(int years) { super(years); @oldest = this; } }
            class Letter { string text = "long enough to lie on the heap"; Letter() {} Letter(Letter@ other) { text = other.text; } }
            Mail@ Oldest() { return oldest; }
            Mail@ get_eldest() property { return oldest; }
            Mail get_copyOfEldest() property { return oldest; }
            Mail Copied() { return Oldest(); }
            void Grow(Mail mail) { ++mail.age; }
            void GrowIt(Mail&in mail) { ++mail.age; }
            int LengthOf(Letter letter) { return letter.text.length(); }
            funcdef int Counting(List list);
            Counting@ countAll = function(list) { list.Add(0); return list.Count(); };
            void Keep(Mail&inout mail) { @oldest = mail; }
            int Drop(Mail&inout mail) { @oldest = null; return mail.age; }
            int CountOf(const List@&in list) { return list.Count(); }
            int Divide(int64, int64, int64, int64, int number, int by) { return number / by; }
            int Which(int64 id) {
                switch (id) {
                    case 7: return 1;
                    case 4294967303: return 2;
                }
                return 0;
            }
            int WhichNumber(int number) {
                switch (number) {
                    case 2147483645: return 1;
                    case 2147483646: return 2;
                    case 2147483647: return 3;
                }
                return 0;
            }
            funcdef void TakeWhole(int);
            funcdef void TakeAny(float);
            string KindOf(TakeWhole@, int) { return "whole"; }
            string KindOf(TakeAny@, float) { return "any"; }
            class Thrower { Thrower() { throw("no"); } }
            funcdef void Task();
            bool Fails(Task@ task) { try { task(); } catch { return true; } return false; }
            string NameOf(int place, array<string>@ names) { if (place < 0) return "nobody"; return names[place]; }
            int YearsOf(Mail@ mail, bool isNew) { if (isNew) { string title = "new"; } return mail.age; }
            string Echo(string text) { string echo = Echo(text); return echo; }
            void Nest() { Hero hero; List list = {2, 1}; list.Sort(function(a, b) { Nest(); return 0; }); }
            View@ current;
            class View { View(bool isOpen = false) { @current = this; if (isOpen) Open(); } void Open() {} }
            class Popup : View {
                string title = "made after the view";
                Popup(bool isOpen = false) { super(isOpen); }
                ~Popup() { if (current is this) @current = null; string name = title; throw("no"); }
                void Open() override { string all; all += title; }
            }
            void Try() {)" + statements + "}");
        support::CallScript(domain, "Try");
        ProcessCopy::Tell(AsBytes("holds"));
    };
    return AsText(ProcessCopy::Do(run).told) == "holds";
}

// What third_party/angelscript changes.
TEST(MendsTest, AllHold) {
    const char* const cases[] = {
        "Check(Note(Mail(7)) == 7 && oldest.age == 7);",
        "List list = {Mail(7)}; array<Mail@> mails; mails.insertLast(list[0]); Check(mails[0].age == 7);",
        "array<int> numbers = {1, 2}; Check(CountOf(numbers) == 2);",
        "bool isNew = true; Mail@ a = Mail(7), b = Mail(); Check(AgeOf(isNew ? a : b) == 7);",
        "List list = {Mail(7)}; Check(cast<Mail>(list[0]) == Mail(7));",
        "int64 lowest = -9223372036854775808; Check(lowest < 0);",
        "Check(Math::Ceiling(10 * 0.3) == 3 && 0.3 == parseFloat('0.3') && 1e-2f == 0.01f);",
        R"({ Mail@ first = Mail(); }
            try { Mail@ second = Mail(); Divide(0, 0, 0, 0, 1, 0); } catch {}
            Mail@ none;
            Check(none is null);)",
        R"(int caught = 0;
            for (int i = 0; i < 100000; ++i) { try { Divide(0, 0, 0, 0, i, 0); } catch { ++caught; } }
            Check(caught == 100000);)",
        R"(bool goesOn = false;
            try { Divide(0, 0, 0, 0, 1, 0); try {} catch {} goesOn = true; } catch {}
            Check(!goesOn);)",
        "int caught = 0; try { array<Thrower> all(2); } catch { ++caught; } Check(caught == 1);",
        "Check(Fails(function() { NameOf(3, array<string>()); }) && Fails(function() { YearsOf(null, true); }));",
        "Check(Fails(function() { Echo('long enough to lie on the heap'); }));",
        "Check(Fails(function() { Nest(); }) && heroes == 1);",
        "Check(!Fails(function() { Popup popup; }) && Fails(function() { Popup popup(true); }));",
        R"(Popup whole;
            int caught = 0;
            try { Popup half(true); } catch { ++caught; }
            try { whole = cast<Popup>(current); } catch { ++caught; }
            Check(caught == 2);)",
        "Mail@ mail = Mail(7); @mail = mail; Check(mail.age == 7);",
        "@oldest = Mail(7); Keep(oldest); Check(oldest.age == 7 && Drop(oldest) == 7);",
        R"(@oldest = Mail(7);
            Grow(Oldest()); GrowIt(Oldest()); Mail@ copy = Copied(); ++copy.age;
            array<Hero> team = {first.Self()}; ++team[0].power;
            Check(oldest.age == 7 && first.power == 3);)",
        "@oldest = Mail(7); Mail@ copy = @copyOfEldest; Check(copy.age == 7 && copy !is oldest);",
        R"(int number = heroes + 333; double share = (number + 0.5) * 2; Hero@ hero = first.Self();
            LeaveAlone(number, share, hero);
            Check(number == 0 && share == 0 && hero is null);)",
        "Letter letter; Check(LengthOf(letter) == 30 && LengthOf(letter) == 30);",
        "@oldest = Mail(7); Mail mail; mail = eldest; Check(mail.age == 7);",
        "List list = {7}; Check(countAll(list) == 2 && list.Count() == 1);",
        "King king = King(3); Check(oldest is king);",
        "Mail@ mail = King(3); mail = Mail(4); King king(5); king = King(6); Check(mail.age == 4 && king.age == 6);",
        R"(bool isNew = true; King king(3); Mail mail;
            Mail@ a = isNew ? king : Mail(), b = isNew ? King(4) : null, c = isNew ? cast<Mail>(king) : cast<Mail>(king);
            Mail@ d = !isNew ? king : isNew ? mail : b;
            Check(a is king && b is oldest && c is king && d is mail);)",
        "Check(Sum(3, b: 4).total == 7);",
        "List list = {7}; Hero hero; hero.strength += list[0]; Check(hero.power == 10);",
        "Hero hero; array<int> numbers = {1, 2}; numbers[1] += hero.strength; Check(numbers[1] == 5);",
        "first.strength += first.at[first.Self().power]; Check(first.power == 7);",
        "first.strength++; for (int i = 0; i < 2; ++i, ++first.Self().strength) {} --first.strength; Check(first.power "
        "== 5);",
        "Hero hero; Check('' + hero.at['abcd'.substr(1).length()] == '4');",
        "Hero().strength += Hero().Self().get_at(3); Check(heroes == 1);",
        "Hero().Self().get_at(Hero().power); Check(heroes == 1);",
        "Map data = {{'mail', Mail(7)}}; array<Mail@> slots(4); @slots['abcd'.substr(1).length()] = data['mail']; "
        "Check(slots[3].age == 7);",
        "array<int> ages = {1, 2}; Check((array<int> = {ages[0] * 5, ages[1] * 7}).find(ages[1] * 7) == 1);",
        "int newest, oldest; bool isNew = true; int rank = isNew ? (newest = 1) : (oldest = 2); Check(rank == 1);",
        "Value five = 5; Hero hero; Check(five.TryGet(hero.Self().strength) && hero.power == 5);",
        "Town a, b; Name((a.size > 0 ? a : b).name); Check(b.name == 'Rome');",
        "Town town; Check(town.Whole() == 17 && town.gold == 10 && gems == 5);",
        "Town town; town.food = 2; town.gold = 1; town.set_walls(3); Check(town.food == 4 && town.gold + town.walls() "
        "== 5);",
        "City city; city.Feed(); Check(city.food == 3 && city.Rich() == 5 && city.gold == 10);",
        "Town town; City city; Check(!city.IsRicherThan(town) && !city.IsRicherThan(city));",
        "City city; city.Found(); Check(city.IsLed() && city.years.length() == 1);",
        "Port port; port.Land(); Check(port.food == 3 && port.Draught() == 3 && port.depth == 6);",
        "Port port; port.tax = 3; Check(port.tax == 6); port.Raise(); Check(port.tax == 16);",
        "Check(int(Right::Both) == 3);",
        "Check(::Wide::Land::Size() == 3);",
        "int64 flags = 5000000005; flags &= ~4; Check(flags == 5000000001);",
        "double number = 3000000000; Check(uint(number) == 3000000000 && uint(3000000000.0) == 3000000000);",
        "double number = 9.3e18; Check(uint64(number) == 9300000000000000000 && uint64(9.3e18) == "
        "9300000000000000000);",
        "array<int64> ids = {4294967297, 1}; Check(ids.find(1) == 1); ids.sortAsc(); Check(ids[0] == 1);",
        "List list = {5000000000}; int64 id = list.Count() > 0 ? list[0] : 0; Check(id == 5000000000);",
        "List list = {7}; switch (list.Count() > 0 ? list[0] : 0) { case 7: return; } Check(false);",
        "List list = {7}; Check(Mail(list[0]).age == 7 && Sum(list[0]).total == 9 && Sum(Foot()).total == 2);",
        "Mail@ mail = Mail(7); Check((mail !is null ? mail.age : -1) == 7);",
        "int64 id = 5000000000; Check((id > 0 ? id : -1) == id && (id > 0 ? 1 : 0.5) == 1);",
        "array<int> none; Check((none.isEmpty() ? -1 : none.length()) < 0 && (none.isEmpty() ? 3000000000 : -1) > 0);",
        "Foot foot; bool isKnown = true; Check('' + (isKnown ? foot : 0) == '5');",
        "Check(Foot().Go() == 3);",
        "Check(KindOf(function(float to) {}, 1) == 'any' && KindOf(function(to) {}, 1) == 'whole');",
        "Check(KindOf(function(double to) {}, 1) == 'whole' && KindOf(function(double to) {}, 1.5f) == 'any');",
        "Hero hero; Value isNew = true; bool both = hero.isReady && isNew; if (hero.isReady) Check(both);",
        "array<string> texts = {'long enough to lie on the heap'}; Value a, b; a = b = texts[0]; Check(a == texts[0]);",
        "Check(-2147483647 < 5 && !(-9223372036854775807 > 5));",
        "Check(Which(7) == 1 && Which(4294967303) == 2 && Which(8589934599) == 0);",
        "Check(WhichNumber(2147483646) == 2 && WhichNumber(2147483647) == 3 && WhichNumber(5) == 0);",
        "for (int i = 0; i < 2; ++i) { int64 last; bool isOld; Check(last == 0 && !isOld); last = ~0; isOld = true; }",
        "const int64 month = 30 * 24 * 60 * 60 * 1000; Check(month == 2592000000);",
        "array<int> two(2); uint many = 4000000000; Check(two.length() - 5 == -3 && many - 1 == 3999999999);",
        "List list = {5, 6, 7}; uint drawn = 4000000000; Check(list[drawn % list.Count()] == 6);",
        "List list = {5, 6, 7}; uint64 drawn = 0xFFFFFFFFFFFFFFFD; Check(list[drawn % list.Count()] == 6);",
        "uint64 drawn = 7; int heroes = 0; Check((heroes > 0 ? drawn % heroes : -1) < 0);",
        "uint drawn = 4000000000; int most = 5, kept = drawn; Check(drawn > most && drawn > -1 && drawn == kept);",
        "uint nearest = 5; Check(nearest < ~0 && ~0 / nearest == 858993459);",
        "const uint width = 8; const int64 day = 86400000; uint days = 3; Check(width * -3 < 0 && days * -day < 0);",
        "uint16 cost = 40000; uint8 damage = 200; Check(-cost == -40000 && 5 + -damage == -195);",
        R"(List list = {0.5, 0.2, 0.4};
            list.Sort(function(double a, double b) { return a - b; });
            Check(list[0] == 0.2 && list[2] == 0.5);)",
        R"(List list = {Mail(7), Mail(3)};
            list.Sort(function(Mail@ a, Mail@ b) { return a.age - b.age; });
            Check(list.FindIndex(function(const Mail&in mail) {
                try { throw("no"); } catch {}
                return mail.age == 3;
            }) == 0);)",
    };
    for (const char* statements : cases) EXPECT_TRUE(Holds(statements)) << statements;
}

TEST(MendsTest, ScriptsMayBeLarge) {
    std::string globals, labels, conditions;
    for (int i = 0; i < 33000; ++i) globals += fmt::format("int g{};", i);
    for (int i = 0; i < 6000; ++i) labels += fmt::format("case {}: return {};", i / 3 * 100 + i % 3, i);
    for (int i = 0; i < 3000; ++i) conditions += "heroes > 3 && Which(7) > 0, ";
    globals += "array<bool> known = {" + conditions + "true};";
    const std::string rest = globals + "array<int> last = {7}; int Find(int number) { switch (number) {" + labels;
    EXPECT_TRUE(Holds("Check(last[0] == 7 && Find(199902) == 5999 && Find(3) == -1); }" + rest + "} return -1;"));
}

}  // namespace
}  // namespace engine::script
