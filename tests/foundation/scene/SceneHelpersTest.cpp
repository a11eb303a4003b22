#include "engine/assets/Assets.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/BundleManifest.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Pointer.h"
#include "engine/canvas/RectTransform.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/Physics.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"
#include "engine/widgets/WidgetEvents.h"
#include "foundation/FoundationTypes.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/helpers/CommonUtils.h"
#include "foundation/scene/TransformHelper.h"
#include "support/EngineTest.h"
#include "support/Scripts.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace testing;
using engine::Camera;
using engine::RectTransform;
using engine::World;

class SceneHelpersTest : public support::EngineTest {
protected:
    SceneHelpersTest() { AddFoundationTypes(); }

    static SceneObject* Under(SceneObject* parent, std::string name) {
        SceneObject* child = World::Create(std::move(name));
        child->transform->SetParent(parent->transform, engine::Keep::LocalPose);
        return child;
    }

    SceneObject* root = World::Create("UI");
    SceneObject* panel = Under(root, "Panel");
    SceneObject* deep = Under(panel, "x");
    SceneObject* sibling = Under(root, "x");
};

TEST_F(SceneHelpersTest, SetsPosesInTheSpaceThatIsNamed) {
    TransformHelper::SetPositionAndRotation(root->transform, 10, 0, 0, 0, 0.70710678f, 0, 0.70710678f);
    EXPECT_EQ(root->transform->Forward(), Vector3::Right());

    TransformHelper::SetPosition(panel, 0, 1, 2, true);
    TransformHelper::AddLocalPositionY(panel->transform, 4);
    EXPECT_EQ(panel->transform->Position(), Vector3(12, 5, 0));
    TransformHelper::SetPosition(deep->transform, panel->transform, false);
    EXPECT_EQ(deep->transform->LocalPosition(), Vector3());
    TransformHelper::SetRotation(panel, 0, 0, 0, false);
    EXPECT_EQ(panel->transform->Forward(), Vector3::Forward());
}

TEST_F(SceneHelpersTest, AMissingTargetIsIgnoredOrRefused) {
    const Ref<SceneObject> object = panel;
    const Ref<Transform> transform = panel->transform.Get();
    World::DestroyNow(panel);

    TransformHelper::SetPosition(transform.Get(), 1, 2, 3);
    TransformHelper::SetPosition(panel, 1, 2, 3, false);
    TransformHelper::SetRotation(panel, 1, 2, 3, true);
    CommonUtil::ResetTransform(transform.Get());
    CommonUtil::ClearChildren(nullptr);
    EXPECT_EQ(transform->LocalPosition(), Vector3());
    EXPECT_EQ(TransformHelper::FindComponent(nullptr, "", "Camera"), nullptr);
    EXPECT_TRUE(CommonUtil::LogIsNull(panel, "panel"));

    EXPECT_THROW(TransformHelper::SetPosition(panel, 1, 2, 3), std::invalid_argument);
    EXPECT_THROW(TransformHelper::SetPosition(root->transform, transform.Get(), true), std::invalid_argument);
    EXPECT_THROW(TransformHelper::FindComponent(nullptr, "a", "Camera"), std::invalid_argument);
    EXPECT_THROW(TransformHelper::SetSizeDelta(root, 1, 2), std::invalid_argument);
}

TEST_F(SceneHelpersTest, RectanglesFollowTheirAnchorsAndMinusOneKeeps) {
    auto* outer = root->Add<RectTransform>();
    auto* inner = panel->Add<RectTransform>();
    inner->SetAnchorMin({1, 0});
    inner->SetAnchorMax({1, 1});
    TransformHelper::SetAnchoredPosition(panel, -10, 0);
    TransformHelper::SetSizeDelta(inner, 20, -2);
    EXPECT_EQ(inner->LocalPosition(), Vector3(40, 0, 0));

    TransformHelper::SetSizeDelta(root, 300, -1);
    TransformHelper::SetPivot(outer, -1, 0);
    EXPECT_EQ(outer->LocalRect(), engine::Rect(-150, 0, 300, 100));
    EXPECT_EQ(inner->LocalRect(), engine::Rect(-10, -49, 20, 98));
    EXPECT_EQ(inner->LocalPosition(), Vector3(140, 50, 0));
}

TEST_F(SceneHelpersTest, SetLayerStopsAtASubtreeThatHasItAndSetSceneObjectLayerDoesNot) {
    panel->layer = engine::Layers::UI;
    TransformHelper::SetLayer(root, 0);
    EXPECT_EQ(panel->layer, engine::Layers::UI);
    TransformHelper::SetLayerByName(root, "UI");
    EXPECT_EQ(sibling->layer, engine::Layers::UI);
    EXPECT_EQ(deep->layer, 0);
    CommonUtil::SetSceneObjectLayer(root, engine::Layers::UI);
    EXPECT_EQ(deep->layer, engine::Layers::UI);
}

TEST_F(SceneHelpersTest, FindsChildrenComponentsAndTypesByName) {
    EXPECT_EQ(CommonUtil::GetChildByName(root, "x", true), deep);
    EXPECT_EQ(CommonUtil::GetChildByName(root, "x", false), sibling);
    EXPECT_EQ(CommonUtil::GetSceneObjectFullPath(deep), "UI/Panel/x");

    Component* camera = TransformHelper::GetOrAddComponent(root, "Panel", "engine.Camera");
    EXPECT_EQ(TransformHelper::GetOrAddComponent(panel, "Camera"), camera);
    EXPECT_EQ(CommonUtil::FindInParent("Camera", deep), camera);
    EXPECT_EQ(TransformHelper::GetOrAddComponent(root, "Nowhere", "Camera"), nullptr);
    EXPECT_ANY_THROW(TransformHelper::GetOrAddComponent(root, "Nothing"));
    EXPECT_NE(TransformHelper::GetType("ShowFPS"), nullptr);
    EXPECT_EQ(TransformHelper::GetEngineType("ShowFPS"), nullptr);
}

TEST_F(SceneHelpersTest, AnInsertedParentTakesOverThePose) {
    TransformHelper::SetPosition(panel, 1, 2, 3, true);
    SceneObject* between = World::Create("Between");
    CommonUtil::SetParentToCurrentPosition(panel->transform, between->transform);
    EXPECT_EQ(CommonUtil::GetSceneObjectFullPath(panel), "UI/Between/Panel");
    EXPECT_EQ(between->transform->LocalPosition(), Vector3(1, 2, 3));
    EXPECT_EQ(panel->transform->LocalPosition(), Vector3());
}

TEST_F(SceneHelpersTest, ClearedChildrenAreOutAtOnceEvenWhenOneDestroysAnother) {
    struct Destroyer : Component {
        void OnEnabled() override { World::DestroyNow(victim); }
        Weak<SceneObject> victim;
    };
    root->SetActive(false);
    sibling->Add<Destroyer>()->victim = panel;
    const Weak<SceneObject> child = sibling;

    CommonUtil::ClearChildren(root->transform);
    EXPECT_EQ(root->transform->ChildCount(), 0);
    EXPECT_TRUE(child);
    Step();
    EXPECT_FALSE(child);
}

TEST_F(SceneHelpersTest, ScriptsMoveObjectsAndMakeQuads) {
    engine::Domain domain;
    domain.AddListedTypes();
    support::CompileScript(domain, R"(
        Mesh@ Make(SceneObject@ root) {
            SceneObject@ found = CommonUtil::GetChildByName(root, "x", true);
            TransformHelper::SetPosition(found.transform, 1, 2, 3, true);
            TransformHelper::AddLocalPositionX(found, 4);
            return CommonUtil::CreateXYPlaneMesh(1, 0.5f, null, null, null, false);
        })");
    const auto* mesh = support::CallScript(domain, "Make", {root}).As<engine::Mesh*>();
    EXPECT_EQ(deep->transform->LocalPosition(), Vector3(5, 2, 3));
    EXPECT_THAT(mesh->vertices,
                ElementsAre(Vector3(1, -0.5, 0), Vector3(1, 0.5, 0), Vector3(-1, 0.5, 0), Vector3(-1, -0.5, 0)));
    EXPECT_THAT(mesh->Triangles(), ElementsAre(0, 1, 2, 0, 2, 3));
}

TEST_F(SceneHelpersTest, AScaledTextureIsSampledAtItsPixelsCorners) {
    auto* source = engine::Assets::Make<engine::Texture2D>(2, 1);
    source->wrap = engine::WrapMode::Clamp;
    source->SetPixel(1, 0, {1, 1, 1, 1});
    const auto* scaled = CommonUtils::ScaleTexture(source, 4, 1);
    for (const auto& [x, red] : {std::pair(0, 0.0), {1, 0.0}, {2, 0.5}, {3, 1.0}}) {
        EXPECT_NEAR(scaled->Pixel(x, 0).r, red, 0.01) << x;
    }
}

TEST_F(SceneHelpersTest, CarriesPointsOntoACanvasAndRaysIntoTheWorld) {
    auto* camera = World::Create()->Add<Camera>();
    camera->orthographic = true;
    camera->size = 960;
    auto* rect = root->Add<RectTransform>();
    rect->SetLocalPosition({100, 0, 10});
    rect->SetLocalScale({2, 2, 2});
    auto* canvas = root->Add<engine::Canvas>();

    EXPECT_EQ(CommonUtils::WorldToCanvasPosition(canvas, camera, {0, 0, 5}), Vector2(220, 480));
    canvas->camera = camera;
    EXPECT_EQ(CommonUtils::WorldToCanvasPosition(canvas, camera, {0, 0, 5}), Vector2(-50, 0));
    rect->SetLocalPosition({100, 0, -10});
    EXPECT_EQ(CommonUtils::ScreenPosToCanvasPosition(rect, camera), Vector2()) << "behind the camera";

    EXPECT_THROW(CommonUtil::GetTouchWorldPos(), std::logic_error);
    engine::WidgetTouch touch;
    touch.position = {640, 960};
    engine::WidgetEvents::currentTouch = &touch;
    engine::WidgetEvents::currentCamera = camera;
    EXPECT_NEAR(CommonUtil::GetTouchWorldPos().x, 100, 1e-3);
    engine::WidgetEvents::currentTouch = nullptr;

    EXPECT_EQ(CommonUtils::MousePhysicsHit(camera).distance, -1);
    engine::Input::mouse = {1080, 960};
    auto* wall = engine::World::Create()->Add<engine::BoxCollider>();
    wall->centre = camera->ToWorld({1080, 960, 4});
    EXPECT_EQ(CommonUtils::MousePhysicsHit(camera).point.x, 540);
}

TEST_F(SceneHelpersTest, TunesTheEngineWithinItsLimits) {
    engine::screen.dpi = 300;
    CommonUtils::UpdatePixelDragThreshold();
    EXPECT_EQ(engine::Pointer::dragThreshold, 8);
    engine::screen = {};
    for (const int level : {1, 3, -1}) CommonUtils::SetQualitySettingsLevel(level);
    EXPECT_EQ(engine::device.qualityLevel, 1);
}

TEST_F(SceneHelpersTest, LoadsTheManifestOfABundle) {
    engine::ZipWriter zip;
    zip.Add("BundleManifest.asset",
            engine::AsBytes(R"({"type": "BundleManifest", "dependencies": {"hero": ["skin"]}})"));
    auto* bundle = engine::Bundle::Load(dataFolder.Write("max", engine::AsText(zip.Finish())));
    const auto* manifest = CommonUtils::LoadManifest(bundle);
    ASSERT_NE(manifest, nullptr);
    EXPECT_THAT(manifest->dependencies, ElementsAre(Pair("hero", ElementsAre("skin"))));
}

TEST_F(SceneHelpersTest, MaterialsBelowInactiveObjectsGetTheBuildsOwnShaders) {
    const auto stranger = MakeRef<engine::Shader>();
    stranger->name = "Blur";
    const auto material = MakeRef<engine::Material>(stranger.Get());
    SceneObject* root = World::Create();
    SceneObject* child = Under(root, "child");
    child->SetActive(false);
    child->Add<engine::MeshRenderer>()->sharedMaterials = {nullptr, material};

    CommonUtils::ReplaceShaders(root);
    EXPECT_EQ(material->shader, engine::Assets::Load<engine::Shader>("Shaders/Blur"));
}

}  // namespace
}  // namespace game
