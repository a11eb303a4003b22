#include "ScriptingTest.h"
#include "map/marches/MapArmyVO.h"

namespace game {
namespace {

using MarchScripts = ScriptingTest;

TEST_F(MarchScripts, TheStoreGivesItsMarchThroughTheScriptsHandle) {
    Compile(R"(
        void Main() {
            MapArmyVOContent@ store = MapArmyVOContent::instance();
            MapArmyVO@ march;
            store.CreateOrRetrive("first", march);
            march.areaId = march.type();
            store.CreateOrRetrive("second", march);
            march.areaId = 2;
            if (!store.CreateOrRetrive("first", march)) march.areaId += 1;
        })");
    ASSERT_EQ(FailureOf("Main"), "");
    EXPECT_EQ(MapArmyVOContent::instance().Get("first")->areaId, 100);
    EXPECT_EQ(MapArmyVOContent::instance().Get("second")->areaId, 2);
}

}  // namespace
}  // namespace game
