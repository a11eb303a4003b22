#include "engine/core/json/Json.h"

#include <gmock/gmock.h>

#include <map>

namespace engine {
namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

enum class Mood { Calm, Angry };
BOOST_DESCRIBE_ENUM(Mood, Calm, Angry)

struct Weapon {
    std::string name = "fist";
    int16_t damage = 1;
};
BOOST_DESCRIBE_STRUCT(Weapon, (), (name, damage))

struct Pet : Object {
    int legs = 4;
    BOOST_DESCRIBE_CLASS(Pet, (), (legs), (), ())
};
struct Bird : Pet {
    float span = 0;
    BOOST_DESCRIBE_CLASS(Bird, (Pet), (span), (), ())
};

struct Hero {
    int level = 1;
    Mood mood = Mood::Calm;
    Weapon weapon{"sword", 5};
    std::vector<Weapon> spares;
    std::array<int, 2> home{};
    std::map<int, float> odds;
    Vector2 place;
    Ref<Pet> pet;
};
BOOST_DESCRIBE_STRUCT(Hero, (), (level, mood, weapon, spares, home, odds, place, pet))

TEST(Json, FillsWhatIsGivenAndWritesInOrder) {
    Types::Add<Pet, Bird>();
    Hero hero;
    FromJson(ParseJson(R"({"pet": {"type": "Bird", "span": 2}, "mood": "Angry", "mood": 0, "level": null, "age": 3,
                           "weapon": {"name": null, "damage": 7}, "spares": [{"name": "a\"xe"}, ["bow", 2]],
                           "odds": {"3": 0.1}, "place": [1, 2.5]})"),
             hero);
    const std::string written = ToJson(hero);
    EXPECT_EQ(written, R"({"level":1,"mood":1,"weapon":{"name":"","damage":7},)"
                       R"("spares":[{"name":"a\"xe","damage":1},{"name":"bow","damage":2}],"home":[0,0],)"
                       R"("odds":{"3":0.1},"place":{"x":1.0,"y":2.5},"pet":{"legs":4,"span":2.0}})");
    EXPECT_EQ(ParseJson(ToJson(hero, true)), ParseJson(written));

    const std::string cut = "Gr\xC3";  // within a letter
    EXPECT_EQ(ToJson(Value(cut)), "\"Gr\uFFFD\"");
}

TEST(Json, AnErrorNamesThePlaceAndChangesNothing) {
    Types::Add<Pet, Bird>();
    const std::pair<std::string, std::string> cases[] = {
        {R"("mood": "Sad")", R"(mood: Mood has no "Sad")"},
        {R"("weapon": {"damage": 2.0})", "weapon.damage: integer expected, number found"},
        {R"("weapon": {"damage": 40000})", "weapon.damage: 40000 is out of range"},
        {R"("odds": {"x": 1})", R"(odds["x"]: integer expected, string found)"},
        {R"("place": [1e60, 0])", "place.x: 1e+60 is out of range"},
        {R"("home": [1])", "home: there are 1 values, not 2"},
        {R"("pet": {"type": "Weapon"})", R"(pet: "Weapon" is no kind of Pet)"},
        {R"("age": 3)", R"(Hero has no member "age")"},
        {"\n\n,", "line 3"},
        {R"("home": )" + std::string(100000, '['), "line 1"}};
    for (const auto& [member, error] : cases) {
        Hero hero;
        const std::string text = R"({"level": 9, "spares": [{}], )" + member + "}";
        EXPECT_THAT([&] { FromJson(ParseJson(text), hero, {.strict = true}); },
                    ThrowsMessage<JsonError>(HasSubstr(error)));
        EXPECT_EQ(ToJson(hero), ToJson(Hero())) << error;
    }
}

TEST(Json, UntypedValuesKeepTheirKinds) {
    const std::string text = R"({"b":[1,5000000000,1.0,0.30000000000000004,true,null],"a":"é"})";
    const Value value = ValueFromJson(ParseJson("\xEF\xBB\xBF" + text));
    EXPECT_EQ(ToJson(value), text);

    List& list = *value.As<Map*>()->Find("b")->As<List*>();
    EXPECT_THAT(list.items, testing::ElementsAre(1, int64_t{5000000000}, 1.0, 0.1 + 0.2, true, nullptr));

    list.items.push_back(value);
    EXPECT_THROW(ToJson(value), JsonError);
    list.items.clear();
}

}  // namespace
}  // namespace engine
