// The helpers as scripts call them: a description that is missing, or overloads that a call can't choose between, show
// only here.

#include "collections/CollectionsTypes.h"
#include "collections/Singleton.h"
#include "config/ConfigTypes.h"
#include "foundation/FoundationTypes.h"
#include "support/EngineTest.h"
#include "support/Scripts.h"

namespace game {
namespace {

struct ScriptedHelpers : support::EngineTest {
    ~ScriptedHelpers() override {
        EndEngine();
        Singletons::EndAll();
    }

    // What goes wrong when these statements are run.
    std::string Run(const std::string& statements) {
        AddFoundationTypes();
        AddConfigTypes();
        AddCollectionsTypes();
        domain.AddListedTypes();
        return support::FailureOf([&] {
            support::CompileScript(domain, "void Run() {" + statements + "}");
            support::CallScript(domain, "Run");
        });
    }

    engine::Domain domain;
};

TEST_F(ScriptedHelpers, TextsAndJson) {
    EXPECT_EQ(Run(R"(
        const int line = CommonUtil::lineSeparator, colon = ":"[0];
        Check(CommonUtil::SplitString("a||b", line).Count() == 3);
        Check(CommonUtil::SplitStringToIntArray("1|2", line)[1] == Value(2));

        Map json = {{"text", "12"}, {"on", true}, {"big", 5000000000}, {"list", List = {1}}};
        Check(CommonUtil::HasValue(json, "on") && CommonUtil::ReadValue(json, "on", false));
        Check(CommonUtil::ReadValue(json, "text", 0) == 12 && CommonUtil::ReadValue(json, "text", "") == "12");
        Check(CommonUtil::ReadValue(json, "big", int64(0)) == 5000000000);
        const uint unsigned = CommonUtil::ReadValue(json, "text", uint(4000000000));
        Check(unsigned == 12 && CommonUtil::ReadValue(json, "none", uint(4000000000)) == 4000000000);
        Check(CommonUtil::ReadValue(json, "list", List()).Count() == 1);
        Map outer = {{"inner", json}};
        Check(CommonUtil::ReadValue(CommonUtil::ReadValue(outer, "inner", Map()), "on", false));
        Check(CommonUtil::SplitString("a，b", 0xFF0C).Count() == 2);
        Check(CommonUtil::GetIntValue(json, "text", 7) == 12 && CommonUtil::GetIntValue("x", 7) == 7);
        Check(CommonUtil::SafeGetItem(List = {1}, 1, "none") == Value("none"));

        Check(CommonUtil::GetResourceString(1999) == "1.9K" && CommonUtil::GetResourceString(1999.9) == "1.9K");
        Check(CommonUtil::GetUnsignedShortIntString(65535) == "65535");
        Check(CommonUtil::ReadShortFromBEBytes(Bytes("a01"), 1) == 0x3031);
    )"),
              "");
}

TEST_F(ScriptedHelpers, Times) {
    EXPECT_EQ(Run(R"(
        Check(TimeUtil::ParseMillisecondToString(TimeUtil::oneWeek, TimeUtil::TimeStyle::HHMM) == "168:00");
        const DateTime@ start = TimeUtil::ConvertJavaMiliSecondToUTCDateTime(0, DateTimeKind::Utc);
        const DateTime@ end = ExtraMethods::ToDateTime(3725);
        Check(TimeUtil::ParseTimeToString(start, end, TimeUtil::TimeStyle::HHMMSS) == "00:00:00-01:02:05");
        Check(TimeUtil::ParseTimeToString(5000, TimeUtil::TimeStyle::SS) == "05");
        Check(TimeUtils::FormatSecondsToHhmmss(TimeUtils::ServerTime() * 0 + 3725) == "01:02:05");
    )"),
              "");
}

TEST_F(ScriptedHelpers, Geometry) {
    EXPECT_EQ(Run(R"(
        Check(MathUtil::RoundToInt(2.4999999f) == 3 && MathUtil::RoundToLong(2.4999999) == 2 && MathUtil::RoundToInt(7) == 7);
        Check(MathExtensions::IsRectIntEquals(RectInt(1, 2, 3, 4), RectInt(1, 2, 3, 4)));
        Check(RectExtensions::IsIntersection(Rect(0, 0, 10, 10), Rect(10, 0, 5, 5)));
        Check(ColorUtil::CreateColor(0x66CCFF, 1) == ColorUtil::BLUE && ColorUtil::CreateColor("red") == ColorUtil::RED);

        LiangBarsky box;
        box.xMin = 1;
        box.yMax = 1;
        box.ValidateCoordinate();
        const LiangBarsky::Clipped@ line = box.ClipLine(-1, 0.5f, 2, 0.5f);
        Check(line.visible && line.x1 == 0 && line.x2 == 1);

        QuadTree@ tree = QuadTree(0, 0, 100, 100);
        IQuadElement@ element = tree.Insert(10, 10, 5, 5, "tower");
        tree.UpdateElement(element, 60, 10, 5, 5);
        IQuadElement@ found = tree.Query(55, 0, 20, 20, null)[0];
        Check(found is element && found.x() == 60 && found.Data() == Value("tower"));
        tree.Remove(found);
        Check(tree.Query(0, 0, 100, 100, null).Count() == 0);

        CullingTable@ table = CullingTable(10, 5, 5);
        table.AddObject("wall", 25, 45, 1, 1);
        Check(table.GetDataList(table.GetPosition(Vector3(25, 0, 49))).Count() == 1);
    )"),
              "");
}

TEST_F(ScriptedHelpers, Containers) {
    EXPECT_EQ(Run(R"(
        Check(!BoolRef().val && BoolRef::Make(true).val);

        IntHashtable_Value_ objects;
        BoolRef flag;
        objects.Set(-1, flag);
        BoolRef@ stored = objects.Get(-1);
        Check(stored is flag && objects.TryGetValue(33).IsNone());

        IntHashtable_string_ texts;
        texts.Set(1, "one");
        Check(texts.Remove(1) == "one" && !texts.ContainsKey(1));
    )"),
              "");
}

TEST_F(ScriptedHelpers, Notifications) {
    EXPECT_EQ(Run(R"(
        ApplicationFacade@ facade = ApplicationFacade::instance();
        facade.SetCachedNotification(true);
        facade.SendNotification(CommonNotification::SHOW_PANEL);
        Check(facade.cachedNotification());
        facade.ResetCache();
        Check(!facade.cachedNotification());

        ZEventManager::Instance().Send(null);
        SceneObject@ object = World::Create("top");
        @BehaviourEventListener::Get(object).onDisable = function(SceneObject@ own) { own.name = "off"; };
        object.SetActive(false);
        Check(object.name == "off");
    )"),
              "");
}

}  // namespace
}  // namespace game
