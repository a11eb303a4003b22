/*
 * Checks how bonuses are read from cells, shown as text and attached to buffs. ProcessCell splits
 * a cell into entries, looks up the property row of each and logs the ones it can't use, so bad
 * entries cost only themselves. The property row supplies the sign and the way a value is shown. A
 * buff keeps its parameter as a plain number until its bonuses are read, which changes the buff's
 * state.
 */
#include "config/tables/property/PropertyTables.h"

#include "config/time/TimeUtil.h"
#include "foundation/log/OutputLogger.h"
#include "support/LogCapture.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

// A new fixture is built for each test, so it starts with these three properties and an empty log.
class PropertyTables : public Test {
protected:
    // Members are initialised before this body runs, so the subscription already listens during
    // the load. A message logged here would upset the tests that compare the whole log.
    PropertyTables() { LoadTables("[Property_QRV]\n id=1001 showType=2  id=1002 showType=7 signal=2  id=03"); }

    std::vector<std::string> logged;
    // Members are destroyed in reverse order, so the subscription ends before the list it writes
    // to.
    Subscription listening = OutputLogger::NewEntry.Add([this](const auto& entry) { logged.push_back(entry.Message); });
};

TEST_F(PropertyTables, ReadsBonusesAndSkipsBadOnes) {
    // It has to exist before the cell is read, since the message about the unknown id 9 goes to
    // this log and not to the other one.
    const LogCapture engineLog;
    // Of the seven entries two survive, 1001:0.05 and 1002|3|7. The empty one and the bare 1001
    // are dropped without a Param Error, those with mixed separators or four parts cause one, and
    // 9 has no row.
    const auto list =
        *PropertyUtils::ProcessCell("1001:0.05,,1001,1002|3|7,1001|5:3,1001:1:2:3,9:1", PropertySource::VIP);

    ASSERT_EQ(list.size(), 2u);
    EXPECT_EQ(list[0].valueString(), "+5%");
    EXPECT_EQ(list[1].valueString(), "-3");  // signed by its row, and without the unit that FormatPropertyValue gives
    // The third part of an entry, 7, is part of the key. An empty one doesn't match it.
    EXPECT_EQ(PropertyUtils::Find(list, "1002", "7")->propIdInt(), 1002);
    EXPECT_FALSE(PropertyUtils::Find(list, "1002", ""));
    EXPECT_THAT(logged, ElementsAre("Param Error!!! propertyField:1001|5:3 propertySource:VIP",
                                    "Param Error!!! propertyField:1001:1:2:3 propertySource:VIP"));
    EXPECT_THAT(engineLog.Lines(), Contains("propertyMeta id = 9 null! propertyField:9:1 propertySource:VIP"));
    EXPECT_EQ(PropertyVO::Allocate(PropertySource::VIP, 9, "", 1).valueString(), "");
}

TEST(PropertyUtils, ShowsValuesByType) {
    using enum PropertyShowType;
    // A case holds value, type, text with a plus and text without. Percent multiplies by 100,
    // DesignatePercent does not. SpeedHour turns 2 a minute into 120 an hour. Zero gets a plus,
    // negative values keep their minus in both forms, and 1.256 is rounded to two places.
    const std::tuple<float, PropertyShowType, const char*, const char*> cases[] = {
        {0.05f, Percent, "+5%", "5%"},
        {0, Percent, "+0%", "0%"},
        {-0.125f, Percent, "-12.5%", "-12.5%"},
        {1500, Number, "1.5K", "1.5K"},
        {2, SpeedMinute, "+2/min", "2/min"},
        {2, SpeedHour, "+120/h", "120/h"},
        {-3, Resource, "-3", "-3"},
        {4, TimeSec, "+4s", "4s"},
        {4, ResourcePerHour, "+4/h", "4/h"},
        {-2.5f, DesignatePercent, "-2.5%", "-2.5%"},
        {1.256f, None, "+1.26", "1.26"},
    };
    for (const auto& [value, type, withPlus, without] : cases) {
        EXPECT_EQ(PropertyUtils::FormatPropertyValue(value, type), withPlus);
        EXPECT_EQ(PropertyUtils::FormatPropertyValue(value, type, true), without);
    }
    // The last argument turns the sign round, so 5 is shown as -5.
    EXPECT_EQ(PropertyUtils::FormatPropertyValue(5, Resource, false, true), "-5");
    // The value is in seconds and the helper takes milliseconds, so 7200 becomes 7,200,000. The
    // minus is put in front of the text for the positive time.
    EXPECT_EQ(PropertyUtils::FormatPropertyValue(-7200, Time),
              "-" + TimeUtil::ParseMillisecondToApproximateString(7'200'000));
}

TEST_F(PropertyTables, IdsCountAsNumbers) {
    // The row is written as 03 and found by the number 3. For the same reason 7 and 07 below are
    // one id, and the load throws.
    EXPECT_EQ(PropertyMeta::GetMeta(3)->id, "03");
    EXPECT_EQ(PropertyMeta::GetMeta("4"), nullptr);
    EXPECT_EQ(PropertyMeta::GetMeta(4), nullptr);
    // Two look-ups failed, but only one message was logged.
    EXPECT_THAT(logged, ElementsAre("Meta [PropertyMeta] does not have an id: 4"));
    EXPECT_ANY_THROW(LoadTables("[Property_QRV]\n id=7  id=07"));
}

TEST_F(PropertyTables, ABuffsParameterIsANumberUntilReadAsBonuses) {
    LoadTables(R"([Buff_QRV]
        id=1 mainType=1 typePara1=8 effect=2 effectPara1=60
        id=2 mainType=2 typePara1=1001:0.05,1002:10 effect=1 effectPara1=60 signal=2
        id=3 mainType=2 typePara1=8
        id=4 mainType=2)");
    const auto buffs = BuffMeta::array();

    EXPECT_FALSE(buffs[0]->properties());
    EXPECT_EQ(buffs[0]->TryGetIntParam1(), 8);
    // The first buff also has 60 in effectPara1, but its effect is 2 and not 1, so that is no
    // time.
    EXPECT_EQ(buffs[0]->GetEffectTimeSecond(), 0);
    EXPECT_THAT(buffs[1]->properties(), Optional(SizeIs(2)));
    EXPECT_EQ(buffs[1]->GetEffectTimeSecond(), 60);
    EXPECT_EQ(buffs[1]->signal, -1);
    // The order of these three checks matters: the number 8 can be read until properties is
    // called. That call finds no bonus in it and leaves an empty list, and from then on there is
    // no number.
    EXPECT_EQ(buffs[2]->TryGetIntParam1(), 8);
    EXPECT_THAT(buffs[2]->properties(), Optional(IsEmpty()));
    EXPECT_FALSE(buffs[2]->TryGetIntParam1());
    // Without a parameter there is no list, unlike the empty one above.
    EXPECT_FALSE(buffs[3]->properties());
}

}  // namespace
}  // namespace game
