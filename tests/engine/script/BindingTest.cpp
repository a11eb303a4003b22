#include "engine/core/EngineObject.h"
#include "engine/core/math/Rect.h"
#include "engine/core/types/TypeArgument.h"
#include "engine/core/types/TypeOf.h"
#include "engine/script/Adaptor.h"
#include "engine/script/ListReader.h"
#include "support/Scripts.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <deque>
#include <numeric>
#include <set>

namespace engine {
namespace {

namespace Town {
enum class Size : uint8_t { Small, Large = 7, null };
BOOST_DESCRIBE_ENUM(Size, Small, Large, null)

struct Meta {
    int id = 0;
    std::string title;
    void Rename() { title = "renamed"; }
    BOOST_DESCRIBE_CLASS(Meta, (), (id, title, Rename), (), ())
};

struct WallMeta : Meta {
    int height = 0;
    BOOST_DESCRIBE_CLASS(WallMeta, (Meta), (height), (), ())
};

struct Secret : Object {};

template <class T>
struct Single {
    static T* Instance() {
        static T instance;
        return &instance;
    }
    BOOST_DESCRIBE_CLASS(Single, (), (Instance), (), ())
};

struct Building : EngineObject {
    struct Cost {
        int gold = 0;
        BOOST_DESCRIBE_CLASS(Cost, (), (gold), (), ())
    };

    virtual std::string Kind() const { return "building"; }

    Size size = Size::Small;
    Cost cost;
    Vector3 spot;
    Rect area;
    uint8_t in = 0;
    std::optional<int> level;
    std::vector<Cost> upgrades;
    std::map<std::string, int> stock;
    Weak<Building> neighbour;
    Building* parent = nullptr;
    Event<int, const std::string&> onHit;
    std::function<int(int)> tax;
    static inline int count = 0;

private:
    int _hidden = 0;
    BOOST_DESCRIBE_CLASS(Building, (EngineObject),
                         (Kind, size, cost, spot, area, in, level, upgrades, stock, neighbour, parent, onHit, tax,
                          count),
                         (), (_hidden))
};

struct Wall : Building {
    std::string Kind() const override { return "wall"; }
    BOOST_DESCRIBE_CLASS(Wall, (Building), (Kind), (), ())
};

struct Tower : Wall {
    static constexpr uint8_t mostFloors = 9;
    static std::string Kind(int floors) { return fmt::format("{} floors", floors); }
    BOOST_DESCRIBE_CLASS(Tower, (Wall), (mostFloors, Kind), (), ())
};

struct Mayor : Object, Single<Mayor> {
    std::string Take(uint8_t) { return "byte"; }
    std::string Take(int) { return "int"; }
    std::string Take(const std::vector<int>&) { return "numbers"; }
    int Take(const std::vector<std::string>& texts) { return static_cast<int>(texts.size()); }
    std::string Take(const Building& building) { return building.Kind(); }
    std::string Find(float) { return "rounded"; }
    std::string Find(int) { return "number"; }
    std::string Find(const std::string&) { return "text"; }
    const WallMeta* Row() const { return &row; }
    Ref<Secret> Hide() { return MakeRef<Secret>(); }
    bool Knows(Secret* secret) { return secret; }
    void Raze(Building& building) { building.MarkDestroyed(); }
    int Apply(const std::function<int(int, Building*)>& work) { return work(2, nullptr); }
    std::string Spell(bool a, int64_t b, uint8_t c, double d, const std::string& e, float f, Size g, const Building& h,
                      Vector3 i, int j, int k, int l, int m, int n, int o, int p, int q) {
        return fmt::format("{} {} {} {} {} {} {} {} {} {}", a, b, c, d, e, f, int(g), h.Kind(), i.y,
                           fmt::join(std::array{j, k, l, m, n, o, p, q}, ""));
    }
    static std::string Place(Vector3 first, int64_t second, Vector3 third, int fourth) {
        return fmt::format("{} {} {} {}", first.x, second, third.z, fourth);
    }

    int age() const { return _age; }
    void set_age(int age) { _age = age; }
    static int term() { return _term; }
    static void set_term(int term) { _term = term; }

    int _age = 0;
    static inline int _term = 0;
    WallMeta row{{3, "wall"}, 12};

    BOOST_DESCRIBE_CLASS(Mayor, (Single<Mayor>),
                         ((std::string(uint8_t))Take, (std::string(int))Take,
                          (std::string(const std::vector<int>&))Take, (int(const std::vector<std::string>&))Take,
                          (std::string(const Building&))Take, (std::string(float))Find, (std::string(int))Find,
                          (std::string(const std::string&))Find, Row, Hide, Knows, Raze, Apply, Spell, Place, age,
                          set_age, term, set_term),
                         (), ())
};

struct Store : Object {
    struct Ledger {
        std::vector<int> sums{1};
        BOOST_DESCRIBE_CLASS(Ledger, (), (sums), (), ())
    };

    explicit Store(int size = 0) : size(size) {}
    static Ref<Store> Make(int size, int more = 0) { return MakeRef<Store>(size + more); }

    virtual std::string Greet(std::string who = "you", int times = 1) { return who + std::to_string(times); }
    virtual void Price(Building::Cost&, std::vector<int>&) {}
    int Bill() {
        Building::Cost cost{1};
        std::vector<int> extras{2};
        Price(cost, extras);
        onSale.Raise(cost);
        return cost.gold + 100 * extras.back();
    }

    static bool Keep(uint8_t value, uint8_t& field) { return std::exchange(field, value) != value; }
    static void Mark(std::string& text, Rect& area, Building::Cost& cost) { text += '!', ++area.x, ++cost.gold; }
    static void Fill(std::set<int>& numbers) { numbers.insert({5, 1}); }
    static void FillHalf(std::vector<int>& numbers) { numbers.push_back(1), throw std::runtime_error("half"); }
    static Value Last(const ListReader& list) { return list.At(list.Count() - 1); }
    static int64_t Sum(const std::vector<int64_t>& numbers) {
        return std::accumulate(numbers.begin(), numbers.end(), 0L);
    }
    static Value Produce(const TypeArgument& type, int = 0) { return type.Make(); }
    static bool Is(const TypeArgument& type, const Object& object) { return type.IsInstance(object); }

    std::deque<int>& Queue() { return queue; }
    std::span<const float> Weights() const { return weights; }
    const std::vector<int>& Shelf(int number) const { return shelves.at(number); }
    std::vector<int> Counted() const { return {size}; }

    int size;
    std::deque<int> queue;
    std::vector<float> weights;
    std::unordered_map<int64_t, std::vector<int>> shelves{{1, {7}}};
    std::set<std::string> tags;
    std::vector<std::pair<int, int>> pairs{{1, 2}};
    std::optional<std::vector<int>> typename_;
    Ledger ledger;
    Ref<List> shared;
    Event<Building::Cost&> onSale;

protected:
    int Secret(int number = 42) { return number; }
    void AddSize(int& sum, int times = 1) const { sum += size * times; }

    BOOST_DESCRIBE_CLASS(Store, (),
                         (Make, Greet, Price, Bill, Keep, Mark, Fill, FillHalf, Last, Sum, Produce, Is, Queue, Weights,
                          Shelf, Counted, size, queue, weights, shelves, tags, pairs, typename_, ledger, shared,
                          onSale),
                         (Secret, AddSize), ())
};

class StoreAdaptor : public Adaptor<Store> {
public:
    using Adaptor::Adaptor;

private:
    std::string Greet(std::string who, int times) override {
        return Override(
            "Greet", [&] { return Store::Greet(who, times); }, who, times);
    }
    void Price(Building::Cost& cost, std::vector<int>& extras) override { Implement("Price", cost, extras); }
};
}  // namespace Town

using support::FailureOf;
using testing::HasSubstr;

// Each call has a domain of its own, so only what its few words name is registered.
std::string Try(const std::string& statements, const std::string& declarations = {}) {
    return FailureOf([&] {
        Types::Add<Town::Wall, Town::Tower, Town::Mayor, Town::WallMeta, Town::Size, Town::Store>();
        Domain domain;
        domain.AddListedTypes();
        domain.AddBase<Town::Store, Town::StoreAdaptor, void(), void(int)>();
        support::CompileScript(domain,
                               fmt::format("namespace Town {{ {} void Main() {{ {} }} }}", declarations, statements));
        support::CallScript(domain, "Town.Main");
    });
}

TEST(BindingTest, ScriptsUseDescribedMembers) {
    const char* cases[] = {
        "Wall w; w.name = 'north'; w.name += '!'; w.in_ = 200; w.in_ += 1; Check(w.name == 'north!' && w.in_ == 201);",
        "Wall w; w.size = Size::Large; Check(int(w.size) == 7 && w.size != Size::null_);",
        "Wall w; w.spot = w.spot + Vector3(1, 2, 3); w.area = Rect(1, 2, 3, 4); Check(w.spot.z == w.area.width);",
        "Wall w; Town::Building::Cost c; c.gold = 5; @w.cost = c; c.gold = 6; Check(w.cost.gold == 5);",
        "Wall w; auto copy = Town::Building::Cost(w.cost); copy.gold = 1; Check(w.cost.gold == 0);",
        "Wall w; Check(w.level.IsNone()); w.level = 4; int level = w.level; Check(level == 4); w.level = Value();",
        ("Wall w; List l = {Town::Building::Cost()}; w.upgrades = l; "
         "Check(cast<Town::Building::Cost>(w.upgrades[0]).gold == 0);"),
        "Wall w; Map m = {{'wood', 3}}; w.stock = m; Check(w.stock['wood'] == 3);",
        ("Wall w; Map m = {{'b', 1}, {'a', 2}}; w.stock = m; Check(m.Key(1) == 'a' && m.At(1) == 2 && w.stock.Key(0) "
         "== 'a');"),
        "Mayor m; m.set_age(3); Mayor::set_term(4); Check(m.age() == 3 && Mayor::term() == 4);",
        ("Wall w; Value v = Vector3(1, 2, 3); w.spot = v; w.spot = w.spot.x > 0 ? -w.spot : Vector3(); Check(w.spot.y "
         "== -2);"),
        "Building::count = 2; Check(Wall::count == 2);",
        "switch (9) { case Tower::mostFloors: return; } Check(false);",
        "Check(Tower().Kind() == 'wall' && Tower::Kind(2) + Town::Tower::Kind(3) == '2 floors3 floors');",
        "Building@ b = Wall(); EngineObject@ e = b; Check(b.Kind() == 'wall' && cast<Wall>(e) is b);",
        "Building b; Check(cast<Wall>(b) is null && cast<Mayor>(b) is null);",
        "Wall@ none; Building@ b = none; Value v = b; v = none; Check(b is null && v.IsNone());",
        ("Mayor@ m = Mayor::Instance(); Check(m.Take(255) == 'byte' && m.Take(256) == 'int' && m.Take(Wall()) == "
         "'wall');"),
        ("Mayor m; List a = {1}, b = {'x', 'y'}; Check(m.Take(a) == 'numbers' && m.Take(b) == 2 && m.Take({1}) == "
         "'numbers');"),
        R"(Mayor m; List l = {255, 256, Wall(), List = {'x', 'y'}, int64(7)};
           Check(m.Take(l[0]) == 'byte' && m.Take(l[1]) == 'int' && m.Take(l[2]) == 'wall' && m.Take(l[3]) == 2 &&
                 m.Take(l[4]) == 'byte' && m.Find(l[0]) == 'number' && m.Find(Value('a')) == 'text' &&
                 m.Find(Value(int64(16777217))) == 'number');)",
        "Mayor m; Check('' + Wall().cost == '(0)' && '' + m.Row() == '(3, wall, 12)');",
        "Mayor m; const Meta@ r = m.Row(); Check(r.title == 'wall' && r is m.Row() && cast<WallMeta>(r).height == 12);",
        "Mayor m; auto secret = m.Hide(); Value v = secret; Check(m.Knows(secret) && m.Knows(v) && !m.Knows(null));",
        ("Wall a, b; @a.neighbour = b; Check(a.neighbour is b); Mayor().Raze(b); Check(a.neighbour is null && "
         "b.Destroyed());"),
        "Check(Mayor().Apply(function(n, building) { return building is null ? n * 2 : 0; }) == 4);",
        ("Check(Mayor().Spell(true, 5000000000, 3, 0.5, 'x', 1.5f, Size::Large, Wall(), Vector3(1, 2, 3), 1, 2, 3, 4, "
         "5, "
         "6, 7, 8) == 'true 5000000000 3 0.5 x 1.5 7 wall 2 12345678');"),
        "Check(Mayor::Place(Vector3(1, 2, 3), 5000000000, Vector3(4, 5, 6), 7) == '1 5000000000 6 7');",
        "Wall w; Check(w.tax is null); @w.tax = function(n) { return n + 1; }; auto tax = w.tax; Check(tax(1) == 2);",
    };
    for (const char* statements : cases) EXPECT_EQ(Try(statements), "") << statements;
    EXPECT_EQ(Try("Check(::Kind(2) == 3 && Tower().Kind() + Tower::Kind(1) == 'wall1 floors');",
                  "} int Kind(int n) { return n + 1; } namespace Town {"),
              "");
    EXPECT_EQ(Try("switch (8) { case Tower::mostFloors: Check(next == 9); return; } Check(false);",
                  "int next = Tower::mostFloors + 1; namespace Tower { const int mostFloors = 8; }"),
              "");
}

TEST(BindingTest, ContainersAreUsedWhereTheyLie) {
    const char* cases[] = {
        ("s.queue.Add(1); s.Queue().Add(3); s.queue.Insert(1, 2); s.queue.RemoveAt(0); Check(join(s.queue, '') == "
         "'23');"),
        "const List@ seen = s.Weights(); for (int i = 0; i < 40; i++) s.weights.Add(i); Check(seen[39] == 39.0f);",
        "List@ shelf = s.shelves[1]; shelf.Add(8); shelf[0] = 9; shelf.Sort(); Check(join(s.Shelf(1), '') == '89');",
        R"(for (int i = 2; i < 9; i++) s.shelves[i] = List(); s.shelves.Remove(4); int64 sum = 0;
           for (int i = 0; i < s.shelves.Count(); i++) sum += int64(s.shelves.Key(i)); Check(sum == 32);)",
        R"(s.tags.Add('b'); s.tags.Add('a'); s.tags.Add('b'); Check(s.tags.Contains('a') && join(s.tags, '') == 'ab');
           Check(s.tags.Remove('a') && !s.tags.Remove('a')); s.tags.Clear(); Check(s.tags.Count() == 0);)",
        "Check(s.typename is null); @s.typename = List(); s.typename.Add(2); Check(s.typename.Count() == 1);",
        "s.ledger.sums.Add(2); Check(s.ledger.sums.Count() == 2);",
        "List own = s.queue; own.Add(1); List counted = s.Counted(); counted.Add(1); Check(s.queue.Count() == 0);",
        "List holder = {s.queue}; s.queue.Add(1); List@ kept = holder[0]; Check(kept.Count() == 0);",
        "List l; @s.shared = l; l.Add(1); Check(s.shared.Count() == 1 && s.shared is l);",
        "array<int> a = {1, 2}; s.queue = a; Check(Store::Sum(a) == 3 && Store::Sum(s.queue) == 3);",
        "s.queue.Add(4); Value v = s.queue; array<int64> a = v; Check(a[0] == 4);",
        "List@ queue = s.queue; @s = null; queue.Add(1);",
        "try { Store::FillHalf(s.queue); } catch {} Check(s.queue.Count() == 1);",
        "array<string> a = {'x'}; const List@ seen = a; a.insertLast('y'); Check(seen[1] == 'y');",
        // A copy for each call would outlast the test.
        R"(array<int> a; List l; for (int i = 0; i < 30000; i++) {
               a.insertLast(i); l.Add(i); s.queue.Add(i);
               Check(Store::Last(a) == i && Store::Last(l) == i && Store::Last(s.queue) == i); })",
    };
    for (const std::string statements : cases) EXPECT_EQ(Try("Store@ s = Store(); " + statements), "") << statements;

    const std::pair<const char*, const char*> refused[] = {
        {"s.Counted().Add(1);", "No matching signatures"},
        {"s.Shelf(1).Add(1);", "No matching signatures"},
        {"const Store@ c = s; c.queue.Clear();", "No matching signatures"},
        {"array<int> a; @s.shared = a;", "Test.as:1: "},
        {"array<int> a; Store::Fill(a);", "No matching signatures"},
        {"@s.shared = s.queue;", "hand it a copy"},
        {"Value v = s.Shelf(1); List@ l = v; l.Clear();", "only be read"},
        {"List@ pair = s.pairs[0]; pair[0] = 3;", "only be read"},
        {"Wall w; w.upgrades.Add(Town::Building::Cost()); cast<Town::Building::Cost>(w.upgrades[0]).gold = 1;",
         "only be read"},
        {"List@ shelf = s.shelves[1]; s.shelves.Clear(); shelf.Count();", "is gone"},
        {"Wall w; Map@ stock = w.stock; Mayor().Raze(w); stock.Count();", "was destroyed"},
        {"Store::Last(null);", "out of range"},
        {"array<int> a; const List@ c = a; Value v = c; List@ l = v; l.Add(1);", "only be read"},
        {"s.queue.Add('one');", "text, not a number"},
        {"s.queue.Insert(1, 1);", "out of range"},
    };
    for (const auto& [statements, message] : refused) {
        EXPECT_THAT(Try(std::string("Store s; ") + statements), HasSubstr(message)) << statements;
    }
}

TEST(BindingTest, DefaultsReferencesAndTypeArguments) {
    const std::string kiosk = R"(
        Town::Building::Cost@ kept;
        class Kiosk : Base::Town::Store {
            int own = 1;
            Kiosk() { super(5); size++; size += Secret(); }
            void Grow() { AddSize(own); this.AddSize(own, 2); }
            string Greet(const string&in who, int times) override { return "<" + Base::Town::Store::Greet(who, times); }
            void Price(Town::Building::Cost@ cost, List@ extras) override { cost.gold++; extras.Add(3); @kept = cost; }
        }
        Kiosk@ first = Store::Produce<Town::Kiosk>();)";
    const char* cases[] = {
        "Store s(1, 2), t(4); Check(s.size == 3 && t.size == 4 && s.Greet() == 'you1' && s.Greet('me') == 'me1');",
        "Kiosk k; Store@ s = k; Check(k.size == 48 && k.Greet() == '<you1' && s.Greet('me') == '<me1');",
        "Kiosk k; k.Grow(); Check(k.own == 1 + 3 * 48);",
        "Kiosk k; k.onSale.Add(function(cost) { cost.gold *= 10; }); Check(k.Bill() == 320 && kept.gold == 2);",
        ("Kiosk k; int n = 3; Check(!Store::Keep(3, n) && Store::Keep(4, n) && Store::Keep(2, k.own) && n + k.own == "
         "6);"),
        ("string t = 'a'; Rect r; Town::Building::Cost c; Store::Mark(t, r, c); Check(t == 'a!' && r.x == 1 && c.gold "
         "== 1);"),
        ("List l = {3}; Store::Fill(l); Store s; Store::Fill(s.queue); Check(join(l, '') + join(s.queue, '') == "
         "'13515');"),
        "Check(first.own == 1 && Store::Produce<Town::Kiosk>() !is first && Store::Produce<Town::Wall>(1).Kind() == "
        "'wall');",
        ("Check(Store::Is<Town::Kiosk>(Kiosk()) && Store::Is<Town::Store>(Kiosk()) && "
         "!Store::Is<Town::Kiosk>(Store()));"),
        ("Store s; for (s.size = 0; s.size < 3; s.size++) if (s.size > 0) ++Building::count; else Building::count = 7; "
         "Check(Building::count == 9);"),
        "Store s; array<Store@> all = {s}; all[0].size--; Check(s.size == -1);",
        "int size = 0, n = 0; n = n > 0 ? 5 : size++; Check(n == 0 && size == 1 && Store().size == 0);",
        "Wall w; w.spot += Vector3(1, 2, 3); w.spot *= 2; Check(w.spot.z == 6);",
    };
    for (const char* statements : cases) EXPECT_EQ(Try(statements, kiosk), "") << statements;
    EXPECT_THAT(Try("", "class Stall : Base::Town::Store { string Greet() { return ''; } }"), HasSubstr("final"));
}

TEST(BindingTest, TheReferenceTellsWhatIsBound) {
    Types::Add<Town::Wall, Town::Mayor, Town::Size>();
    Domain domain;
    domain.AddListedTypes();
    domain.AddBase<Town::Store, Town::StoreAdaptor, void(int)>();
    const std::string all = domain.Reference({}, R"(
        template <class T, class Other> struct [[nodiscard]] Store : Greeter {
            explicit Store(int size = 0) : size(size) {}  // don't
            struct Ledger { void Greet(int wrong, int too); };
        };
        struct Greeter {
            std::string Greet(std::string who = "you, too", int /*times*/ = Some(1, 2)) { return Greet(a, b); }
        };
        class Mayor { std::string Take(const Building&); int Take(int in); void Take(std::map<int, int> pairs); };)");
    for (const char* line : {
             "class Town::Wall : Town::Building {\n    Wall();\n    string Kind() const;\n}",
             "class Town::Store {  // derive from Base::Town::Store\n    Store();\n    Store(int, int = …);",
             "    super(int size);\n",
             "    virtual string Greet(const string&in who = \"you, too\", int times = …);\n",
             " Take(int in_);\n",
             " Take(Town::Building@);\n",
             "    protected int Secret(int = …);\n",
             "    static T@ Produce<T>(int = …);\n",
             "    static Town::Mayor@ Instance();\n",
             "    Map@ shelves;  // Map from int64 to List of int\n",
             "    Town::Building@ parent;  // read only\n",
             "    Event<void(int, const string&in)> onHit;\n",
             "    int Apply(int(int, Town::Building@)@);\n",
             "enum Town::Size {\n    Small = 0,\n",
             "    static Vector3 Up();\n",
             "    virtual void OnFrame();",
         }) {
        EXPECT_TRUE(all.find(line) != all.npos) << line;
    }
    EXPECT_NE(domain.Reference("town::wall").find("string Kind() const;"), std::string::npos);
    EXPECT_EQ(domain.Reference("raze"), "class Town::Mayor {\n    void Raze(Town::Building@);\n}\n\n");
}

TEST(BindingTest, AnObjectMayHaveAMillionHolders) {
    EXPECT_EQ(Try("Coin coin; array<Coin@> purse(1100000, @coin); Check(purse[1099999] is coin);", "class Coin {}"),
              "");
}

TEST(BindingTest, WhatWouldHarmNativeCodeIsRefused) {
    const std::pair<const char*, const char*> cases[] = {
        {"Wall w; w._hidden = 1;", "not a member"},
        {"Wall w; @w.parent = Wall();", "no set accessor"},
        {"Wall w; w.cost.gold = 1;", "Test.as:1: "},
        {"Wall w; w.spot.x = 1;", "Test.as:1: "},
        {"Wall w; w.onHit.Add(1);", "Event<void(int, const string&in)>::Add"},
        {"Mayor().Apply(1);", "Apply(int(int, Town::Building@)@)"},
        {"Mayor().Find(Wall());", "No matching signatures"},
        {"Wall w; Rect r; string t; Store::Mark(t, r, w.cost);", "No matching signatures"},
        {"Wall w; w.in_ = 256;", "out of range"},
        {"Wall w; w.level = 'high';", "text, not a number"},
        {"Wall w; Mayor().Raze(w); w.Kind();", "was destroyed"},
        {"Wall@ w; Mayor().Raze(w);", "none, not Town.Building"},
        {"Mayor m; Value v = m.Row(); Meta@ row = v; row.Rename();", "only be read"},
        {"Mayor m; Value v = m.Row(); Meta@ row = v; row.id = 1;", "only be read"},
        {"Value v = Mayor(); Wall@ w = v;", "Town.Mayor, not Town.Wall"},
        {"Map m; m.At(0);", "out of range"},
        {"Wall@ w; w.spot = Vector3(1, 2, 3);", "Null pointer"},  // and the vector isn't leaked
        {"Mayor@ m; m.Raze(Wall());", "Null pointer"},            // nor the wall
        {"Mayor().Apply(null);", "bad_function_call"},
    };
    for (const auto& [statements, message] : cases) EXPECT_THAT(Try(statements), HasSubstr(message)) << statements;
}

TEST(BindingTest, CallbacksKeepTheirObjectAndOutliveTheDomain) {
    const auto wall = MakeRef<Town::Wall>();
    std::optional<Domain> domain(std::in_place);
    domain->AddType<Town::Wall>();
    domain->AddCallback<void(int, const std::string&)>("Town.HitHandler");
    support::CompileScript(*domain, R"(
        funcdef int Tax(int);
        string heard;
        class Guard {
            int rate = 10;
            void OnHit(int force, const string&in by) { heard += by + force; }
            int Levy(int sum) { return sum / rate; }
        }
        Guard@ Post(Town::Wall@ wall) {
            Guard guard;
            wall.onHit.Add(Town::HitHandler(guard.OnHit));
            wall.onHit.Add(function(force, by) { heard += "!"; });
            @wall.tax = Tax(Guard().Levy);
            return guard;
        }
        void Dismiss(Town::Wall@ wall, Guard@ guard) { wall.onHit.Remove(Town::HitHandler(guard.OnHit)); })");
    const Weak<Object> guard = support::CallScript(*domain, "Post", {wall}).As<Ref<Object>>();
    Domain::CollectCyclesSoon();
    Domain::CollectGarbage();

    EXPECT_EQ(wall->tax(50), 5);
    wall->onHit.Raise(1, "ram");
    support::CallScript(*domain, "Dismiss", {wall, guard});
    wall->onHit.Raise(2, "ram");
    EXPECT_EQ(domain->FindClass("")->FindField("heard").Get(), Value("ram1!!"));
    Domain::CollectGarbage();
    EXPECT_FALSE(guard);

    domain.reset();
    EXPECT_TRUE(wall->onHit.Empty());
    EXPECT_THROW(wall->tax(50), ValueError);  // it gives none
}

TEST(BindingTest, MethodsServeAsCallbacksWhateverTheyGive) {
    const auto wall = MakeRef<Town::Wall>();
    Domain domain;
    domain.AddType<Town::Wall>();
    support::CompileScript(domain, R"(
        funcdef string Teller();
        funcdef Vector3 Finder(float);
        class Guard {
            string name = "a name that is too long to lie within the text";
            string Name() { return name; }
            Vector3 Post(float x) { return Vector3(x, 2, 3); }
        }
        List@ Ask(Town::Wall@ wall) {
            Guard guard;
            return List = {Value(Teller(guard.Name)), Value(Finder(guard.Post)), Value(Teller(wall.Kind))};
        })");
    const auto callbacks = support::CallScript(domain, "Ask", {wall}).As<List*>()->items;
    const auto answer = [&](int index, std::vector<Value> arguments = {}) {
        return callbacks[index].As<Callback>()(arguments);
    };
    EXPECT_EQ(answer(0), Value("a name that is too long to lie within the text"));
    EXPECT_EQ(answer(1, {1.0f}), Value(Vector3(1, 2, 3)));
    EXPECT_EQ(answer(2), Value("wall"));
}

}  // namespace
}  // namespace engine
