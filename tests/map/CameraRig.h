#pragma once

#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "map/MapFixture.h"
#include "map/framework/camera/CameraManager.h"
#include "map/framework/layout/MapUtils.h"

namespace game {

// The map with the sample's content and the scene's camera, which stands over the middle of the first block.
class CameraRig : public MapFixture {
protected:
    CameraRig() : MapFixture(Content::Default) {
        MapUtils::userMapCityX = MapUtils::userMapCityY = 600;
        tree.CreateRoot({-600, -600});
        const auto rig = engine::MakeTemplate(R"({ "name": "rig", "children": [
            { "name": "LogicMainCamera", "rotation": [-45, 180, 0], "components": [ { "type": "Camera" } ],
              "children": [ { "name": "ShadowCam", "components": [ { "type": "Camera", "layers": 0 } ] } ] } ] })");
        SceneObject* container = engine::World::Copy(*rig);
        container->name = "CameraContainer";
        camera = container->FirstBelow<engine::Camera>();
    }

    void StartCamera(float scale) {
        manager.Initialize(*camera, {}, *CameraRunTime::config(), 0, 1000);
        manager.ChangeCameraScale(scale);
    }

    // In each frame from now on.
    void EachFrame(std::function<void()> step) { engine::World::Create()->Add<Driver>()->step = std::move(step); }

    CameraManager& manager = CameraManager::instance();
    Weak<engine::Camera> camera;

private:
    struct Driver : Component {
        void OnFrame() override { step(); }
        std::function<void()> step;
    };
};

}  // namespace game
