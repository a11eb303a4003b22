#pragma once

#include "city/CityFixture.h"
#include "city/buildings/LandEntities.h"
#include "resources/ResourceFacade.h"

namespace game {

// A component's configuration whose condition a test sets.
struct TestCondition : BaseComponentConfig {
    bool IsCompleted() override { return holds; }
    void Recycle() override {}
    void Reset(MapElement*) override {}

    bool holds = true;
};

// Lands and their entities, with the sample's pack and templates. Every group of models is there at once.
class BuildingFixture : public CityFixture {
protected:
    using Type = MapObjectDisplayType;

    BuildingFixture() : CityFixture(Content::Default) {
        SceneObject* pack = ResourceFacade::instance().LoadTemplate("CityBuilding/CitySpritePack");
        CitySpriteSetter::Make(nullptr, pack->Get<AdvancedEngineSpritePack>());
        ResourceFacade::MainProjectDownloadMergeResGroupsWithUIArray = [this](auto names, auto, auto finished, auto) {
            groups.push_back(names.at(0));
            finished({}, 0, names.at(0));
            return true;
        };
    }

    Ref<MapLandVO> MakeLand(Type type, std::string asset, Vector2Int tile = {30, 30}, int size = 2) {
        const auto land = MakeRef<MapLandVO>();
        land->UpdateFrom(tile.x, tile.y, cityCell, cityCell, size, ByteOf(type), 8, "", ++_lastId);
        land->assetPath = std::move(asset);
        land->isSelf = true;
        land->level = 1;
        return land;
    }

    Ref<TestCondition> Configure(InnerCityNodeBaseVO& node, uint8_t type, Ref<EntityComponentView> view,
                                 std::string viewPath = {}) {
        const auto condition = MakeRef<TestCondition>();
        condition->compType = type;
        condition->view = view;
        condition->viewPath = std::move(viewPath);
        condition->refreshOnAppear = true;
        node.AddCondition(condition.Get());
        return condition;
    }

    // As the map does, inside the city.
    void Bind(MapEntity& entity, InnerCityNodeBaseVO& node) {
        entity.Reinitialize(node.displayData());
        entity.UpdateCameraDistance(1.5f, 0);
    }
    template <class Entity = DefaultBuildingEntity>
    Ref<Entity> Show(InnerCityNodeBaseVO& node) {
        const auto entity = MakeRef<Entity>();
        Bind(*entity, node);
        FinishLoads();
        return entity;
    }

    static Vector3 PlaceOf(int x, int y) { return CityUtils::CityGridPosToWorldPos(x, y, cityCell, cityCell); }

    std::vector<std::string> groups;  // that were asked for

private:
    int _lastId = 0;
};

}  // namespace game
