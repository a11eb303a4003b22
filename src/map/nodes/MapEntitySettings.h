#pragma once

#include "collections/Singleton.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

namespace game {

enum class MapEntityViewState : uint8_t { None, CityInteractive, UnInteractive, Near, Middle, Far, StateCount };
BOOST_DESCRIBE_ENUM(MapEntityViewState, None, CityInteractive, UnInteractive, Near, Middle, Far, StateCount)

// Where an entity's bars hang in one state, and how it scales with the camera.
struct MapGridEntityLodState {
    MapEntityViewState state = MapEntityViewState::None;
    Vector3 bottomArchorPos, topArchorPos, leftArchorPos, rightArchorPos;
    bool scalable = false;
    float scaleSpeed = 1, rangeAdjust = 0, scaleSlope = 1.5f;
    float minScale = 0, maxScale = std::numeric_limits<float>::max();
};
BOOST_DESCRIBE_STRUCT(MapGridEntityLodState, (),
                      (state, bottomArchorPos, topArchorPos, leftArchorPos, rightArchorPos, scalable, scaleSpeed,
                       rangeAdjust, scaleSlope, minScale, maxScale))

struct MapGridEntityDefaultSetting {
    MapEntityViewState GetLodState(uint8_t /*displayType*/, int curLod, float /*viewDistance*/) const {
        return curLod < 2    ? MapEntityViewState::Near
               : curLod == 2 ? MapEntityViewState::Middle
                             : MapEntityViewState::Far;
    }

    // The first for that state.
    std::optional<MapGridEntityLodState> GetStateSetting(int state) const {
        for (const MapGridEntityLodState& setting : stateMap) {
            if (static_cast<int>(setting.state) == state) return setting;
        }
        return std::nullopt;
    }

    std::vector<MapGridEntityLodState> stateMap;
};
BOOST_DESCRIBE_STRUCT(MapGridEntityDefaultSetting, (), (GetLodState, GetStateSetting, stateMap))

class MapEntitySettings : public Component {
public:
    std::vector<MapGridEntityDefaultSetting> settings;

    BOOST_DESCRIBE_CLASS(MapEntitySettings, (Component), (settings), (), ())
};

// The data of a guide's effect on an entity.
class MapEntityGuideEffectVO : public Object {
public:
    Vector3 offset;
    int depth = 0;
    bool isInCityEntity = false;
    bool canShow = true;
    Weak<SceneObject> followTargetParent;

    BOOST_DESCRIBE_CLASS(MapEntityGuideEffectVO, (), (offset, depth, isInCityEntity, canShow, followTargetParent), (),
                         ())
};

// Through which scripts tell entities that the fog of war has changed.
class MapEntitiActionManager : public Object, public Singleton<MapEntitiActionManager> {
public:
    static MapEntitiActionManager& instance() { return Instance(); }

    void DoFogChange() { OnFogChanage.Raise(); }

    Event<> OnFogChanage;

private:
    friend Singleton;

    MapEntitiActionManager() = default;

    BOOST_DESCRIBE_CLASS(MapEntitiActionManager, (), (instance, DoFogChange, OnFogChanage), (), ())
};

}  // namespace game
