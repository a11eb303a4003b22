#include "engine/core/types/TypeOf.h"

#include "engine/core/EngineObject.h"

#include <gmock/gmock.h>

#include <map>
#include <set>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

enum class Side { Left = 1, Right = 4 };
BOOST_DESCRIBE_ENUM(Side, Left, Right)

struct Price {
    int gold = 0;
    std::vector<Price> parts;
};
BOOST_DESCRIBE_STRUCT(Price, (), (gold, parts))

struct Deal {
    Price price;
};
BOOST_DESCRIBE_STRUCT(Deal, (), (price))

struct Deck {
    std::vector<int> cards;
    bool operator==(const Deck& other) const { return cards.size() == other.cards.size(); }
};
BOOST_DESCRIBE_STRUCT(Deck, (), (cards))

struct Named : virtual Object {
    std::string title = "none";
    virtual std::string Greet() const { return "hello"; }
    BOOST_DESCRIBE_CLASS(Named, (), (title, Greet), (), ())
};

namespace Town {
class Shop : public EngineObject, public Named {
public:
    static inline int opened = 0;
    static constexpr std::string_view SIGN = "open";
    static constexpr char MOTTO[] = "cheap";
    uint8_t level = 1;
    Side side = Side::Left;
    Price price;
    Weak<Shop> rival;
    const Price* listPrice = nullptr;
    std::optional<std::string> owner;
    std::map<int, std::vector<float>> stock;
    std::set<int> days;
    std::array<int, 2> door{};
    std::atomic<bool> busy = false;
    std::function<int(std::string_view)> weigh;
    Event<int, const std::string&> sold;

    std::string Greet() const override { return "welcome"; }
    std::string Sell(int count) noexcept { return std::to_string(count) + " items"; }
    std::string Sell(std::string_view item) { return std::string(item); }
    static void Raise(Price& raised, std::span<const int> steps) {
        for (const int step : steps) raised.gold += step;
    }
    Shop& Visit(Named& visitor) {
        visitor.title = "guest";
        return *this;
    }

private:
    int _secret = 3;
    BOOST_DESCRIBE_CLASS(Shop, (EngineObject, Named),
                         (opened, SIGN, MOTTO, level, side, price, rival, listPrice, owner, stock, days, door, busy,
                          weigh, sold, (std::string(int))Sell, (std::string(std::string_view))Sell, Raise, Visit),
                         (), (_secret))
};
}  // namespace Town

class TypeInfoTest : public testing::Test {
protected:
    Value Call(std::string_view method, std::vector<Value> arguments) { return type.Call(&shop, method, arguments); }

    const TypeInfo& type = TypeOf<Town::Shop>();
    Town::Shop shop;
};

TEST_F(TypeInfoTest, ListedTypesAreFoundAndMadeByName) {
    struct Kiosk : Town::Shop {};
    EXPECT_EQ(Types::Find("Town.Shop"), nullptr);
    Types::Add<Town::Shop, Side>();

    EXPECT_EQ(Types::Find("Town.Shop"), &type);
    EXPECT_EQ(type.SimpleName(), "Shop");
    EXPECT_EQ(&TypeOf(*type.Make()), &type);
    EXPECT_EQ(&TypeOf(Kiosk()), &type);
    EXPECT_TRUE(type.Is(TypeOf<Named>()));
    EXPECT_FALSE(TypeOf<Named>().Is(type));
    EXPECT_EQ(EnumName(Side::Right), "Right");
    EXPECT_EQ(EnumValue<Side>("right"), std::nullopt);
    EXPECT_EQ(EnumValue<Side>("right", true), Side::Right);
}

TEST_F(TypeInfoTest, FieldsGoThroughValuesAndBack) {
    static const Price row{9};
    const std::pair<std::string_view, Value> cases[] = {
        {"title", "Inn"},    {"name", "inn"},  {"opened", 2}, {"level", 255}, {"side", Side::Right}, {"rival", &shop},
        {"listPrice", &row}, {"owner", "Ann"}, {"owner", {}}, {"busy", true}, {"_secret", 4}};
    for (const auto& [field, value] : cases) {
        type.Set(&shop, field, value);
        EXPECT_EQ(type.Get(&shop, field), value) << field;
    }
    EXPECT_EQ(shop.title, "Inn");
    EXPECT_EQ(type.Get(nullptr, "MOTTO"), Value("cheap"));

    Town::Shop other;
    other.price = {5, {{2}}};
    other.stock = {{1, {0.5f}}};
    other.days = {3, 1};
    other.door = {7, 8};
    other.weigh = [](std::string_view item) { return static_cast<int>(item.size()); };
    for (const char* field : {"price", "stock", "days", "door", "weigh"})
        type.Set(&shop, field, type.Get(&other, field));
    EXPECT_EQ(shop.price.parts.at(0).gold, 2);
    EXPECT_EQ(shop.stock, other.stock);
    EXPECT_EQ(shop.days, other.days);
    EXPECT_EQ(shop.door, other.door);
    EXPECT_EQ(shop.weigh("egg"), 3);
}

TEST_F(TypeInfoTest, RecordsInValuesAreEqualByWhatTheyHold) {
    const auto box = []<class T>(T record) { return ToValue(record); };
    const Value values[] = {box(Price{1, {{2}, {3}}}), box(Price{1, {{2}, {4}}}), box(Price{2, {}}), box(Deck{{1}}),
                            box(Deck{{1, 2}}),         MakeRef<Object>()};
    const Value twins[] = {box(Price{1, {{2}, {3}}}), box(Price{1, {{2}, {4}}}),
                           box(Price{2, {}}),         box(Deck{{3}}),
                           box(Deck{{3, 4}}),         values[5]};
    for (size_t i = 0; i < std::size(values); ++i) {
        for (size_t j = 0; j < std::size(twins); ++j) EXPECT_EQ(values[i] == twins[j], i == j) << i << " " << j;
        EXPECT_EQ(values[i].Hash(), twins[i].Hash()) << i;
    }
    EXPECT_NE(values[0].Hash(), values[2].Hash());
    EXPECT_NE(box(Deal{{1}}).Hash(), box(Deal{{2}}).Hash());
}

TEST_F(TypeInfoTest, WhatDoesNotFitIsRefusedByName) {
    const std::tuple<std::string_view, Value, std::string> cases[] = {
        {"level", 256, "Town.Shop.level: 256 is out of range"},
        {"level", 1.5f, "the value is 1.5, which int32 can't hold"},
        {"rival", MakeRef<Named>(), "the value is Named, not Town.Shop"},
        {"door", MakeRef<List>(), "there are 0 values, not 2"},
        {"SIGN", "closed", "can't be written"},
        {"roof", 1, "Town.Shop has no field roof"}};
    for (const auto& entry : cases) {
        EXPECT_THAT([&] { type.Set(&shop, get<0>(entry), get<1>(entry)); },
                    ThrowsMessage<ValueError>(HasSubstr(get<2>(entry))));
    }
    EXPECT_THAT([&] { Call("Sell", {1.5}); }, ThrowsMessage<ValueError>(HasSubstr("no method Sell(double)")));
    EXPECT_THROW(Call("Visit", {Value()}), ValueError);
    EXPECT_THROW(type.Get(nullptr, "level"), ValueError);
}

TEST_F(TypeInfoTest, MethodsAreChosenByTheirArguments) {
    EXPECT_EQ(Call("Sell", {2}), Value("2 items"));
    EXPECT_EQ(Call("Sell", {int64_t{2}}), Value("2 items"));
    EXPECT_EQ(Call("Sell", {"egg"}), Value("egg"));
    EXPECT_EQ(Call("Greet", {}), Value("welcome"));
    EXPECT_EQ(Call("Visit", {&shop}), Value(&shop));
    EXPECT_EQ(shop.title, "guest");

    const Value price = ToValue(Price{1});
    Call("Raise", {price, ToValue(std::vector{2, 3})});
    EXPECT_EQ(FromValue<Price>(price).gold, 6);

    static const Price row{1};
    EXPECT_THROW(Call("Raise", {&row, {}}), ValueError);
}

TEST_F(TypeInfoTest, EventsAreSubscribedToByName) {
    std::vector<Value> heard;
    const FieldInfo& sold = *type.FindField("sold");
    const Subscription subscription = sold.shape->subscribe(type.Address(&shop, sold), [&](auto arguments) {
        heard.assign(arguments.begin(), arguments.end());
        return Value();
    });
    shop.sold.Raise(2, "egg");
    EXPECT_THAT(heard, ElementsAre(Value(2), Value("egg")));
}

}  // namespace
}  // namespace engine
