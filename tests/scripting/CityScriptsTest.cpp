#include "ScriptingTest.h"
#include "city/buildings/AbstractBuildingEntity.h"

#include <regex>

namespace game {
namespace {

class CityScriptsTest : public ScriptingTest {
protected:
    // "C::" stands for the buildings' namespace.
    void Load(const std::string& text) {
        Compile("string done; string Done() { return done; }" +
                std::regex_replace(text, std::regex(R"(\bC::)"), "ZIV::Game::Map::City::"));
    }
    Ref<AbstractBuildingEntity> Bound(std::string_view className) {
        const auto building = Make<AbstractBuildingEntity>(className);
        land->UpdateFrom(3, 4, 600, 600, 2, 53, 1, "", 1);
        building->Reinitialize(land->displayData());
        return building;
    }

    const Ref<MapLandVO> land = MakeRef<MapLandVO>();
};

TEST_F(CityScriptsTest, ABuildingOverridesWhatOtherEntitiesCannot) {
    Load(R"(
        class Tower : Base::C::AbstractBuildingEntity {
            void OnLandVoUpdate(MapLandVO@ land) override { done += "land " + land.gridSize() + ", "; }
            int cityX() const override { return 601; }
            void set_gridPos(Vector2Int tile) override {
                Base::C::AbstractBuildingEntity::set_gridPos(tile + Vector2Int(1, 0));
            }
            void set_position(Vector3 place) override { done += "placed, "; }
            void OnUpdateLod(int last, int lod) override { done += "level " + lod; }
        }
        class Unfinished : Base::C::AbstractBuildingEntity {})");
    const auto tower = Bound("Tower");
    tower->UpdateLod(0, 1);
    EXPECT_EQ(Call("Done"), Value("land 2, placed, level 1"));
    EXPECT_EQ(tower->gridPos(), Vector2Int(4, 4));
    EXPECT_THAT(support::FailureOf([&] { Bound("Unfinished"); }),
                testing::HasSubstr("OnLandVoUpdate was not found in Unfinished"));
}

TEST_F(CityScriptsTest, AnOverrideThatRunsIsTheNativeOneOnOtherBuildingsAndOutlastsItsException) {
    Load(R"(
        C::AbstractBuildingEntity@ other;
        void Pair(C::AbstractBuildingEntity@ with) { @other = with; }
        class House : Base::C::DefaultBuildingEntity {
            void OnDeSelect() override {
                done += "override, ";
                Base::C::DefaultBuildingEntity::OnDeSelect();
                other.DeSelect();
            }
        })");
    const auto first = Bound("House"), second = Bound("House");
    first->selected = second->selected = true;
    EXPECT_ANY_THROW(first->DeSelect());
    Call("Pair", {second});
    first->DeSelect();
    EXPECT_EQ(Call("Done"), Value("override, override, "));
    EXPECT_FALSE(first->selected || second->selected);
}

}  // namespace
}  // namespace game
