#include "collections/ILDictionary.h"

#include "engine/core/types/Shape.h"
#include "foundation/log/OutputLogger.h"

#include <gmock/gmock.h>

#include <map>
#include <random>

namespace game {
namespace {

using testing::ElementsAre;
using testing::Pair;
using Letters = ILDictionary<std::string, int>;

std::string ByPosition(const Letters& letters) {
    std::string keys;
    for (int i = 0; i < letters.Count(); ++i) {
        keys += letters.Key(i);
        EXPECT_EQ(letters.At(i), letters[letters.Key(i)]);
    }
    return keys;
}

Letters Abcd() {
    return {{"a", 1}, {"b", 2}, {"c", 3}, {"d", 4}};
}

TEST(ILDictionary, NewKeysTakeThePlacesFreedLongestAgo) {
    Letters letters = Abcd();
    letters.Remove("b");
    letters.Remove("a");
    letters.Remove("absent");
    EXPECT_EQ(ByPosition(letters), "cd");
    letters.Add("e", 5);
    EXPECT_EQ(ByPosition(letters), "ecd");
    letters.Set("f", 6);
    letters.Set("c", 30);
    letters.Add("g", 7);
    EXPECT_EQ(ByPosition(letters), "fecdg");
    EXPECT_THAT(letters.ToList(), ElementsAre(6, 5, 30, 4, 7));
}

TEST(ILDictionary, AReadInTheMiddleSeesTheLatestRemoval) {
    Letters letters = Abcd();
    letters.Remove("a");
    EXPECT_EQ(letters.Key(0), "b");
    letters.Remove(letters.Key(1));
    EXPECT_EQ(letters.Key(1), "d");
    EXPECT_THROW(letters.At(2), std::out_of_range);
    EXPECT_THROW(letters.Key(-1), std::out_of_range);
}

TEST(ILDictionary, CopiesAndClearedOnesForgetFreedPlaces) {
    Letters letters = Abcd();
    letters.Remove("a");
    Letters copy = letters;
    copy.Add("e", 5);
    EXPECT_EQ(ByPosition(copy), "bcde");

    letters.Remove("c");
    letters.Clear();
    letters.Add("x", 1);
    letters.Add("y", 2);
    EXPECT_EQ(ByPosition(letters), "xy");
}

TEST(ILDictionary, KeysMayBeRemovedDuringARangeFor) {
    Letters letters = Abcd();
    std::string seen;
    for (const auto& [key, value] : letters) {
        seen += key;
        letters.Remove("b");
        letters.Remove("d");
    }
    EXPECT_EQ(seen, "ac");
    EXPECT_THAT(letters.KeyList(), ElementsAre("a", "c"));
}

TEST(ILDictionary, AddingAKeyAgainIsLoggedAndChangesNothing) {
    std::vector<std::string> lines;
    const auto listening = OutputLogger::NewEntry.Add([&](const auto& entry) { lines.push_back(entry.Message); });
    Letters letters = Abcd();
    letters.Add("b", 20);
    EXPECT_EQ(letters, Abcd());
    EXPECT_THAT(lines, ElementsAre("ILDictionary has same key:b==value==20"));
}

TEST(ILDictionary, TravelsThroughAValueInItsOrder) {
    const Letters letters = {{"z", 1}, {"a", 2}};
    EXPECT_EQ(engine::FromValue<Letters>(engine::ToValue(letters)), letters);
}

TEST(ILDictionary, ReadingAnAbsentKeyAddsNothing) {
    ILDictionary<int, bool> flags(std::map<int, bool>{{2, true}});
    EXPECT_FALSE(flags[1]);
    EXPECT_EQ(flags.TryGetValue(1), std::nullopt);
    EXPECT_EQ(flags.TryGetValue(2), true);
    EXPECT_THAT(flags, ElementsAre(Pair(2, true)));

    ILDictionary<const int*, int> byAddress;
    EXPECT_THROW(byAddress.Add(nullptr, 1), std::invalid_argument);
}

TEST(ILDictionary, AgreesWithAMapThroughRandomChanges) {
    std::mt19937 random(1);
    std::vector<int> keys(120);
    for (int& key : keys) key = static_cast<int>(random());
    ILDictionary<int, int> dictionary;
    std::map<int, int> model;
    for (int step = 1; step < 5000; ++step) {
        const int key = keys[random() % keys.size()];
        if (random() % 2) {
            dictionary.Set(key, model[key] = step);
        } else {
            dictionary.Remove(key);
            model.erase(key);
        }
        ASSERT_EQ(dictionary.size(), model.size());
        for (const auto& [kept, value] : model) ASSERT_EQ(dictionary[kept], value);
    }
    EXPECT_THAT(dictionary,
                testing::UnorderedElementsAreArray(std::vector<std::pair<int, int>>(model.begin(), model.end())));
}

TEST(ILDictionary, NestedOnesAreFilledInPlace) {
    ILDictionary<int, Letters> nested;
    for (int i = 0; i < 40; ++i) nested.GetOrAdd(i % 20).Add(i < 20 ? "a" : "b", i);
    EXPECT_EQ(nested[3], (Letters{{"a", 3}, {"b", 23}}));
    EXPECT_EQ(nested[99]["a"], 0);
}

}  // namespace
}  // namespace game
