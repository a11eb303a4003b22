#include "city/CityFixture.h"
#include "city/model/MapCityVOLocal.h"
#include "city/paths/PathFinderManager.h"
#include "engine/scene/World.h"
#include "support/Tables.h"

#include <random>

namespace game {
namespace {

using testing::ElementsAre;

class CityAreasTest : public CityFixture {
protected:
    using Cells = std::set<std::pair<int, int>>;

    CityAreasTest() { paths.Initialize(true); }

    Cells WallCells() const {
        Cells cells;
        for (int i = 0; i < 136 * 136; ++i) {
            const MapCell cell = *paths.GetCellByInnerPos(i % 136, i / 136);
            if (cell.isBlock || cell.isWall) cells.emplace(cell.x, cell.y);
        }
        return cells;
    }

    PathFinderManager& paths = PathFinderManager::instance();
    const std::vector<std::string> wallAssets{"w0", "w1", "w2", "w3"};
};

TEST_F(CityAreasTest, EdgesGetTheirStylesInAnyOrderOfUnlocking) {
    constexpr int outward[] = {8, 6, 4, 2};
    std::vector<int> order{18, 19, 20, 26, 28, 34, 35, 36, 37, 43};  // a ring with two arms
    const auto has = [&](int area) { return std::ranges::count(order, area) > 0; };

    // Along the rim, the area ahead and the one beyond that decide the turn.
    const auto turn = [&](int area, int side, int along) {
        const int ahead = CityUtils::GetCityUnlockAreaNeighbour(outward[(side + along) % 4], area);
        return !has(ahead) ? 1 : has(CityUtils::GetCityUnlockAreaNeighbour(outward[side], ahead)) ? -1 : 0;
    };

    std::mt19937 random(1);
    for (int round = 0; round < 40; ++round) {
        std::ranges::shuffle(order, random);
        std::map<int, Ref<UnlockLandVO>> open;
        for (const int id : order) {
            open[id] = MakeArea(id);

            // Also the sides that stay are set again: where two areas only touch, the corner keeps the later's edges.
            for (const auto& [each, area] : open) {
                for (int side = 0; side < 4; ++side) {
                    const bool joins = open.contains(CityUtils::GetCityUnlockAreaNeighbour(outward[side], each));
                    joins ? area->RemoveEdge(side) : area->AddEdge(side);
                }
            }
            open[id]->SetFogStyle(false);
        }
        for (const auto& [id, area] : open) {
            for (const auto& edge : area->edges()) {
                ASSERT_EQ(edge->style, turn(id, edge->dirInt, 3) + 3 * turn(id, edge->dirInt, 1) + 4)
                    << "area " << id << ", side " << edge->dirInt << ", order " << testing::PrintToString(order);
            }
        }
        for (const auto& [id, area] : open) area->Recycle();
        for (int corner = 0; corner < 73; ++corner) ASSERT_FALSE(corners->HasCorner(corner));
    }
}

TEST_F(CityAreasTest, RestylingNamesEachChangedAreaOnce) {
    const auto left = MakeArea(9), right = MakeArea(10);
    Listen(*left);
    left->AddEdge(1);
    right->AddEdge(1);
    right->AddEdge(2);
    EXPECT_THAT(right->SetFogStyle(true), ElementsAre("9", "10"));
    EXPECT_EQ(std::tuple(left->GetEdge(1)->style, right->GetEdge(1)->style, right->GetEdge(2)->style),
              std::tuple(4, 7, 5));
    EXPECT_THAT(right->SetFogStyle(true), ElementsAre());
    left->RemoveEdge(1);
    Step();
    EXPECT_THAT(changes, ElementsAre("UnlockFogStyleChange", "UnlockFogEdgeDelete"));
}

TEST_F(CityAreasTest, TheFogIsACoverThenNothingThenStrips) {
    const auto area = MakeArea(9);
    const FogConfigVO& fog = area->fogConfig();
    area->RefreshFogConfig();
    EXPECT_EQ(fog.fogObjectType, FogObjectType::FullAndOpaque);
    EXPECT_EQ(fog.localPosition, Vector3(0.145f, 0.14f, 0));
    EXPECT_EQ(fog.localScale, Vector3::One() * 0.08f);

    area->fogRevealed = true;
    area->RefreshFogConfig();
    EXPECT_EQ(fog.fogObjectType, FogObjectType::Invalid);

    area->AddEdge(3);
    area->SetFogStyle(false);
    area->AddEdge(1);
    area->RefreshFogConfig();
    EXPECT_EQ(fog.fogObjectType, FogObjectType::Revealed);
    EXPECT_TRUE(fog.borders.ContainsKey(1) && !fog.borders[1]);
    EXPECT_EQ(fog.borders[3]->localRot, Vector3(0, 0, 180));
}

TEST_F(CityAreasTest, OfEquallyNearResourcesTheEarlierWins) {
    const auto area = MakeArea(0);
    std::vector<Ref<MapLandVO>> covers;
    for (const int x : {9, 3, 7, 3}) {
        covers.emplace_back(MakeRef<MapLandVO>())->UpdateFrom(x, 5, cityCell, cityCell, 1, 60, 0, "", x);
        area->AddResource(6, covers.back().Get());
    }
    area->AddResource(5, covers[0].Get());
    EXPECT_EQ(std::pair(area->GetResCount(6), area->GetResCount(5)), std::pair(3, 0));
    EXPECT_EQ(area->GetNearestRes(5, 5, 6), covers[1]);
    EXPECT_EQ(area->GetNearestRes(5, 5, 6, [](MapLandVO* cover) { return cover->x() > 3; }), covers[2]);
    area->RemoveResource(6, covers[1].Get());
    EXPECT_EQ(area->GetNearestRes(5, 5, 6), covers[2]);
    area->AddResource(6, covers[1].Get());
    EXPECT_EQ(area->GetNearestRes(3, 5, 6), covers[1]);
}

TEST_F(CityAreasTest, WallsAndGatesMarkExactlyTheirCellsUntilTheAreaGoes) {
    struct Case {
        int side;
        Vector2Int first, last;
    };
    for (const auto& [side, first, last] :
         {Case{0, {51, 19}, {51, 35}}, {1, {52, 19}, {67, 19}}, {2, {67, 20}, {67, 35}}, {3, {52, 35}, {67, 35}}}) {
        const auto area = MakeArea(11);  // from the tile (26, 10)
        EXPECT_EQ(area->UpdateWalls(nullptr, wallAssets, "gate", ~(1 << side)) != nullptr, side == 1);
        area->GetWall(side)->RefreshPathFinderInfo(true);

        Cells expected;
        for (int x = first.x; x <= last.x; ++x) {
            for (int y = first.y; y <= last.y; ++y) expected.emplace(x, y);
        }
        if (side == 1) expected.erase({59, 19});
        EXPECT_EQ(WallCells(), expected) << side;
        area->Recycle();
        EXPECT_EQ(WallCells(), Cells()) << side;
    }
}

TEST_F(CityAreasTest, TheGateTakesTheDefenceCentreAndHidesTreesBehindIt) {
    support::LoadTables("[Eventtable_QRV]\n id=1 type=5 model=tree  id=2 type=7 model=bush");
    MapCityVOLocal::selfCityLocal = MakeRef<MapCityVOLocal>();
    MapCityVOLocal::selfCityLocal->InitCityTileMap();
    const auto plant = [](int x, int y, std::string_view event) {
        const auto land = MapCityVOLocal::selfCityLocal->tileMap[x][y]->refNode = MakeRef<MapLandVO>();
        land->eventTableMeta = EventtableMeta::Get(event);
        return land;
    };
    const auto tree = plant(33, 8, "1"), bush = plant(30, 9, "2"), farTree = plant(30, 7, "1");

    const auto area = MakeArea(11);
    const auto centre = MakeRef<MapLandVO>();
    Listen(*centre);
    CityWallVO& gate = *area->UpdateWalls(centre.Get(), wallAssets, "gate", 0);
    gate.RefreshPathFinderInfo(true);
    Step();
    EXPECT_EQ(std::tuple(gate.assetPath, gate.identity, gate.centerX, gate.centerY), std::tuple("gate", 365, 30, 10));
    EXPECT_EQ(area->GetWall(2)->assetPath, "w2");
    EXPECT_EQ(std::pair(centre->x(), centre->y()), std::pair(30, 10));
    EXPECT_THAT(changes, ElementsAre("OnCoordinationChange"));
    EXPECT_EQ(std::tuple(tree->visible(), bush->visible(), farTree->visible()), std::tuple(false, true, true));

    EXPECT_FALSE(area->UpdateWalls(nullptr, wallAssets, "gate", 15));
    EXPECT_TRUE(tree->visible() && area->walls.empty());
}

TEST_F(CityAreasTest, AnotherPlayersWallLeavesTheGridAloneAndIsUsedAgain) {
    const auto mine = MakeArea(9), theirs = MakeArea(9);
    theirs->isSelf = false;
    for (const auto& area : {mine, theirs}) area->AddOrUpdateWallAt(2, nullptr, wallAssets, "");
    mine->GetWall(2)->RefreshPathFinderInfo(true);
    const CityWallVO* used = theirs->GetWall(2);
    theirs->RemoveWalls();
    EXPECT_EQ(WallCells().size(), 16u);
    mine->AddOrUpdateWallAt(3, nullptr, wallAssets, "");
    EXPECT_EQ(mine->GetWall(3), used);
    EXPECT_THROW(mine->AddOrUpdateWallAt(2, nullptr, {}, ""), std::out_of_range);
}

TEST_F(CityAreasTest, AZombieIsNewOnlyWithAnotherServerId) {
    support::LoadTables("[ActivityDeadRisingNPC]\n id=1 npcId=404");
    const auto wall = MakeRef<CityWallVO>();
    EXPECT_TRUE(wall->AddDeadRisingZombie("1", 7, "", "win", "lose"));
    EXPECT_FALSE(wall->AddDeadRisingZombie("1", 7, "", "win", "lose"));
    EXPECT_FALSE(wall->npcMeta());
    EXPECT_TRUE(wall->AddInnermapRefreshZombie(8, "5", "6", 0, 30));
    EXPECT_EQ(std::tuple(wall->wallZombieVo->updateTime, wall->wallZombieVo->remainTime, wall->getZombieState()),
              std::tuple(-1, 30, 3));
    EXPECT_THAT(log.Lines(), ElementsAre("DeadRisingActivity No Npc 404", "innermapnpcrefresh npc id error",
                                         "innermapNpcRefreshMeta npc meta error ,no meta with id 5"));
}

TEST_F(CityAreasTest, AnEventsModelStaysWhileItsPathDoes) {
    Pack({{"Bundle_A/Prefabs/Chest.template", R"({"name": "Chest"})"}});
    Transform* view = engine::World::Create()->transform;
    const auto event = UnlockAreaEventData::Allocate();
    const auto processer = MakeRef<UnlockAreaEventProcesser>();
    const auto show = [&](std::string path, float x) {
        event->UpdateFrom(std::move(path), {x, 0, 0});
        processer->RefreshEventTemplate(event.Get(), view);
        FinishLoads();
    };
    show("Chest", 1);
    const Weak<Transform> model = view->Children()[0];
    show("Chest", 2);
    EXPECT_EQ(model->LocalPosition().x, 2);
    show("", 2);
    EXPECT_FALSE(model);
}

}  // namespace
}  // namespace game
