#pragma once

#include "config/tables/city/UnlockAreaTables.h"
#include "engine/render/Camera.h"
#include "map/framework/CityFacts.h"

namespace game {

// What scripts tell about the player's own city.
struct SelfCityDataBrdige : SelfCityState {
    static inline const InnermapMeta* lastUnlockArea = nullptr;

    // The first area of the table whose order follows that one's; empty when there is none.
    static std::string DesignateNextUnLockMetaID() {
        if (!lastUnlockArea) return {};
        const InnermapMeta* next = InnermapMeta::FirstWhere(
            [](const InnermapMeta* area) { return area->order == int64_t{lastUnlockArea->order} + 1; });
        return next ? next->id : std::string();
    }

private:
    BOOST_DESCRIBE_CLASS(SelfCityDataBrdige, (SelfCityState), (lastUnlockArea, DesignateNextUnLockMetaID), (), ())
};

// Whether the renderer beside it is on the screen. It keeps its answer while the camera is missing or off.
class EnterSelfCitySwitch : public Component {
public:
    bool inScreen() const { return _inScreen; }

    Weak<engine::Camera> mainCamera;

private:
    void OnVisible() override { Note(true); }
    void OnInvisible() override { Note(false); }
    void Note(bool seen) {
        if (mainCamera && mainCamera->ActiveAndEnabled()) _inScreen = seen;
    }

    bool _inScreen = false;

    BOOST_DESCRIBE_CLASS(EnterSelfCitySwitch, (Component), (inScreen, mainCamera), (), ())
};

}  // namespace game
