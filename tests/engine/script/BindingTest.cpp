#include "engine/core/EngineObject.h"
#include "engine/core/TypeOf.h"
#include "engine/core/math/Rect.h"
#include "support/Scripts.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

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

struct Mayor : Object, Single<Mayor> {
    std::string Take(uint8_t) { return "byte"; }
    std::string Take(int) { return "int"; }
    std::string Take(const std::vector<int>&) { return "numbers"; }
    int Take(const std::vector<std::string>& texts) { return static_cast<int>(texts.size()); }
    std::string Take(const Building& building) { return building.Kind(); }
    const WallMeta* Row() const { return &row; }
    Ref<Secret> Hide() { return MakeRef<Secret>(); }
    bool Knows(Secret* secret) { return secret; }
    void Raze(Building& building) { building.MarkDestroyed(); }
    int Apply(const std::function<int(int, Building*)>& work) { return work(2, nullptr); }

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
                          (std::string(const Building&))Take, Row, Hide, Knows, Raze, Apply, age, set_age, term,
                          set_term),
                         (), ())
};
}  // namespace Town

using support::FailureOf;
using testing::HasSubstr;

// Each call has a domain of its own, so only what its few words name is registered.
std::string Try(const std::string& statements) {
    return FailureOf([&] {
        Types::Add<Town::Wall, Town::Mayor, Town::WallMeta, Town::Size>();
        Domain domain;
        domain.AddListedTypes();
        support::CompileScript(domain, fmt::format("namespace Town {{ void Main() {{ {} }} }}", statements));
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
        "Wall w; List l = {Town::Building::Cost()}; @w.upgrades = l; "
        "Check(cast<Town::Building::Cost>(w.upgrades[0]).gold == 0);",
        "Wall w; Map m = {{'wood', 3}}; @w.stock = m; Check(w.stock['wood'] == 3);",
        "Wall w; Map m = {{'b', 1}, {'a', 2}}; @w.stock = m; Check(m.Key(1) == 'a' && m.At(1) == 2 && w.stock.Key(0) "
        "== 'a');",
        "Mayor m; m.set_age(3); Mayor::set_term(4); Check(m.age() == 3 && Mayor::term() == 4);",
        "Wall w; Value v = Vector3(1, 2, 3); w.spot = v; w.spot = w.spot.x > 0 ? -w.spot : Vector3(); Check(w.spot.y "
        "== -2);",
        "Building::count = 2; Check(Wall::count == 2);",
        "Building@ b = Wall(); EngineObject@ e = b; Check(b.Kind() == 'wall' && cast<Wall>(e) is b);",
        "Building b; Check(cast<Wall>(b) is null && cast<Mayor>(b) is null);",
        "Wall@ none; Building@ b = none; Value v = b; v = none; Check(b is null && v.IsNone());",
        "Mayor@ m = Mayor::Instance(); Check(m.Take(255) == 'byte' && m.Take(256) == 'int' && m.Take(Wall()) == "
        "'wall');",
        "Mayor m; List a = {1}, b = {'x', 'y'}; Check(m.Take(a) == 'numbers' && m.Take(b) == 2 && m.Take({1}) == "
        "'numbers');",
        "Mayor m; const Meta@ r = m.Row(); Check(r.title == 'wall' && r is m.Row() && cast<WallMeta>(r).height == 12);",
        "Mayor m; auto secret = m.Hide(); Value v = secret; Check(m.Knows(secret) && m.Knows(v) && !m.Knows(null));",
        "Wall a, b; @a.neighbour = b; Check(a.neighbour is b); Mayor().Raze(b); Check(a.neighbour is null && "
        "b.Destroyed());",
        "Check(Mayor().Apply(function(n, building) { return building is null ? n * 2 : 0; }) == 4);",
        "Wall w; Check(w.tax is null); @w.tax = function(n) { return n + 1; }; auto tax = w.tax; Check(tax(1) == 2);",
    };
    for (const char* statements : cases) EXPECT_EQ(Try(statements), "") << statements;
}

TEST(BindingTest, WhatWouldHarmNativeCodeIsRefused) {
    const std::pair<const char*, const char*> cases[] = {
        {"Wall w; w._hidden = 1;", "not a member"},
        {"Wall w; @w.parent = Wall();", "no set accessor"},
        {"Wall w; w.cost.gold = 1;", "Test.as:1: "},
        {"Wall w; w.spot.x = 1;", "Test.as:1: "},
        {"Wall w; w.upgrades.Clear();", "No matching signatures"},
        {"Wall w; w.in_ = 256;", "out of range"},
        {"Wall w; w.level = 'high';", "text, not int32"},
        {"Wall w; Mayor().Raze(w); w.Kind();", "was destroyed"},
        {"Wall@ w; Mayor().Raze(w);", "none, not Town.Building"},
        {"Mayor m; Value v = m.Row(); Meta@ row = v; row.Rename();", "only be read"},
        {"Mayor m; Value v = m.Row(); Meta@ row = v; row.id = 1;", "only be read"},
        {"Value v = Mayor(); Wall@ w = v;", "Town.Mayor, not Town.Wall"},
        {"Map m; m.At(0);", "out of range"},
        {"Wall@ w; w.spot = Vector3(1, 2, 3);", "Null pointer"},  // and the vector isn't leaked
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

}  // namespace
}  // namespace engine
