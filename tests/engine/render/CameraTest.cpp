#include "engine/render/Camera.h"

#include "engine/scene/World.h"
#include "support/EngineTest.h"

namespace engine {
namespace {

class CameraTest : public support::EngineTest {
protected:
    Camera* camera = World::Create()->Add<Camera>();
};

TEST_F(CameraTest, ProjectsOntoTheScreenFromItsBottomLeft) {
    camera->fieldOfView = 90;
    EXPECT_LT(Distance(camera->ToScreen({5, 10, 10}), {540 + 480, 1920, 10}), 1e-3f);

    camera->orthographic = true;
    camera->size = 16;
    EXPECT_EQ(camera->CornersAt(3), (std::array<Vector3, 4>{{{-9, -16, 3}, {-9, 16, 3}, {9, 16, 3}, {9, -16, 3}}}));
    camera->target = RenderTexture::Take(100, 50);
    EXPECT_EQ(camera->ToScreen({32, 0, 7}), (Vector3{100, 25, 7}));
}

TEST_F(CameraTest, ConversionsAndRaysAgreeFarFromTheOrigin) {
    camera->transform->SetPosition({3000, 40, 3000});
    camera->transform->SetAngles({45, 30, 0});
    camera->transform->SetLocalScale({2, 3, 4});
    camera->viewport = {0.25f, 0.1f, 0.5f, 0.8f};
    for (const bool orthographic : {false, true}) {
        camera->orthographic = orthographic;
        const Vector3 world{3022, 0, 3033};
        const Vector3 pixel = camera->ToScreen(world);
        EXPECT_LT(Distance(camera->ToWorld(pixel), world), 2e-3f);

        const Ray ray = camera->ScreenRay(pixel.XY());
        EXPECT_LT(Distance(ray.PointAt(Plane(Vector3::Up(), {}).Distance(ray)), world), 2e-3f);
    }
}

TEST_F(CameraTest, IsFoundByTagOrLayerWhileEnabled) {
    Camera* second = World::Create()->Add<Camera>();
    second->sceneObject->tag = "Main";
    camera->layers = 1u << 31;
    EXPECT_EQ(Camera::Main(), second);
    EXPECT_EQ(Camera::ForLayer(31), camera);
    EXPECT_EQ(Camera::ForLayer(9), second);
    EXPECT_EQ(Camera::ForLayer(-1), nullptr);
    second->SetEnabled(false);
    EXPECT_EQ(Camera::Main(), nullptr);
}

}  // namespace
}  // namespace engine
