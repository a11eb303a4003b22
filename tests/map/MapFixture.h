#pragma once

#include "map/MapTypes.h"
#include "map/framework/core/MapManager.h"
#include "map/framework/quadtree/QuadtreeManager.h"
#include "support/LogCapture.h"
#include "support/ResourceTest.h"

#include <gmock/gmock.h>

namespace game {

// An element of one cell with one record, whose entity has the identity `id`.
class TestElement : public MapElement {
public:
    TestElement(int id, Vector2 centre, MapObjectDisplayType type = MapObjectDisplayType::TREE) {
        record->set_signature(id);
        record->type = ByteOf(type);
        record->set_context(this);
        set_width(1);
        set_height(1);
        set_maximumLevel(8);
        set_position(centre);
    }

    void GetDisplayData(VisibleQueue& queue) override { queue.Add(*record); }

    const Ref<MapDisplayData> record = MakeRef<MapDisplayData>();
};

// The map's managers with one root, from (0, 0) to (1200, 1200). As in the game, nothing calls Update by itself.
class MapFixture : public support::ResourceTest {
protected:
    explicit MapFixture(Content content = Content::Temporary) : ResourceTest(content) {
        AddMapTypes();
        tree.CreateRoot({});
    }
    ~MapFixture() override { map.Stop(); }

    void Frame() {
        map.Update();
        Step();
    }

    // Until the workers have caught up and all in view has its entity.
    void Settle() {
        ASSERT_TRUE(StepUntil([&] {
            map.Update();
            return map.IsSettled();
        }));
        Step();
    }

    MapManager& map = MapManager::instance();
    QuadtreeManager& tree = QuadtreeManager::instance();
    support::LogCapture log;
};

}  // namespace game
