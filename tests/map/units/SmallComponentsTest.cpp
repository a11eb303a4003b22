#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/render/Draw.h"
#include "engine/render/Lighting.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "engine/tween/TransformTween.h"
#include "map/MapFixture.h"
#include "map/framework/camera/MainCameraManager.h"
#include "map/units/figures/AnimationConfig.h"
#include "map/units/render/GlobalShadow.h"
#include "map/units/render/MaterialComponents.h"
#include "map/units/render/RenderFeatures.h"
#include "map/units/render/SceneSetters.h"
#include "map/units/render/SmallEffects.h"
#include "ui/lists/animation/BakedAnimationUpdateFacade.h"

#include <fmt/format.h>

namespace game {
namespace {

using engine::Material;
using engine::Shader;
using engine::World;

// An object "it" with a sprite of the material "a", in view of the main camera "eye", and an object "other".
class SmallScene : public MapFixture {
public:
    SmallScene() {
        temporaryContent.Write("s.shader", R"({ "properties": ["_Glow"], "renderQueue": 3000 })");
        for (const char* name : {"a.mat", "b.mat", "c.mat"}) temporaryContent.Write(name, R"({ "shader": "s" })");
    }

    void Open(std::string_view components, std::string_view camera = "") {
        const auto made = engine::MakeTemplate(fmt::format(R"({{ "name": "scene", "children": [
            {{ "name": "eye", "tag": "Main", "position": [0, 0, -10], "components": [ {{ "type": "Camera" {} }} ] }},
            {{ "name": "other", "position": [0.3, 0, 0] }},
            {{ "name": "it", "components": [ {{ "type": "SpriteRenderer", "sharedMaterials": ["a"] }}, {} ] }} ] }})",
                                                           camera, components));
        const Transform& root = *World::Copy(*made)->transform;
        eye = root.Find("eye");
        other = root.Find("other");
        it = root.Find("it");
        Get<engine::SpriteRenderer>().SetSprite(
            engine::Assets::Make<engine::Sprite>(engine::Texture2D::White(), engine::Rect{0, 0, 1, 1}));
    }

    template <class T>
    T& Get() const {
        return *it->sceneObject->Get<T>();
    }
    Material& Shown() const { return *Get<engine::Renderer>().SharedMaterial(); }
    void Wait(float seconds, float each = 0.02f) { StepSeconds(seconds, each); }

    Transform *eye = nullptr, *other = nullptr, *it = nullptr;
};

struct SmallCase {
    std::string name;
    std::string components;
    void (*check)(SmallScene&);
};

std::string WithBehaviour(std::string_view behaviour) {
    return fmt::format(R"({{ "type": "Animator", "controller": {{ "states": [
        {{ "name": "first", "speed": 2, "behaviours": [ {} ], "transitions": [
           {{ "to": "over", "whenTrue": "IsOver" }}, {{ "to": "over", "trigger": "Go" }} ] }},
        {{ "name": "over" }} ] }} }})",
                       behaviour);
}

void ExpectOverAfter(SmallScene& scene, float seconds) {
    scene.Wait(seconds - 0.02f);
    EXPECT_TRUE(scene.Get<engine::Animator>().Current().Is("first"));
    scene.Wait(0.08f);
    EXPECT_TRUE(scene.Get<engine::Animator>().Current().Is("over"));
}

const SmallCase smallCases[] = {
    {"ColourOfSharedMaterials", R"({ "type": "NormalRendererColorAdjustor" })",
     [](SmallScene& scene) {
         auto& tint = scene.Get<NormalRendererColorAdjustor>();
         tint.SetColor(Colour::White());
         EXPECT_FALSE(scene.Shown().values.Contains(tint.colorNameId));
         tint.DOColor({1, 0, 0, 0}, 1);
         scene.Wait(1);
         EXPECT_EQ(scene.Shown().GetColour("_Color"), Colour(1, 0, 0, 0));
     }},
    {"TintWithoutMaterials", R"({ "type": "BatchRendererScriptableAdjustColor", "renderers": ["it"] })",
     [](SmallScene& scene) {
         scene.Get<BatchRendererScriptableAdjustColor>().ChangeColor({0, 1, 0, 1});
         engine::Properties own;
         scene.Get<engine::Renderer>().GetProperties(own);
         EXPECT_EQ(own.Get<Colour>(Shader::PropertyId("_TintColor")), Colour(0, 1, 0, 1));
         EXPECT_TRUE(scene.Shown().values.Empty());
     }},
    {"MaterialsChangePlaces",
     R"({ "type": "ModelMaterialReplaceComponent", "renderers": [ { "renderer": "it", "replaceMaterials": ["b"] } ] })",
     [](SmallScene& scene) {
         for (const auto& [replaced, name] : {std::pair(true, "b"), {true, "b"}, {false, "a"}}) {
             scene.Get<ModelMaterialReplaceComponent>().ExchangeMaterial(replaced);
             EXPECT_EQ(scene.Shown().name, name);
         }
     }},
    {"AFloatByClampedSteps",
     R"({ "type": "MaterialFloatParamDriver", "paramName": "_Glow", "startVal": 1, "endVal": 3, "duration": 2 })",
     [](SmallScene& scene) {
         scene.Wait(7, 0.1f);
         EXPECT_EQ(scene.Shown().GetFloat("_Glow"), 3);
         for (const bool active : {false, true}) scene.it->sceneObject->SetActive(active);
         scene.Wait(0.1f, 0.1f);
         EXPECT_NEAR(scene.Shown().GetFloat("_Glow"), 1.0333f, 1e-5);
     }},
    {"MaterialByDistance",
     R"({ "type": "MaterialLOD", "meshRenderer": "it", "lodDistances": [10, 20], "lodMaterials": ["a", "b", "c"] })",
     [](SmallScene& scene) {
         for (const auto& [distance, name] : {std::pair(25.0f, "c"), {10, "b"}, {5, "a"}}) {
             scene.eye->SetPosition({0, 0, -distance});
             scene.Wait(0.02f);
             EXPECT_EQ(scene.Shown().name, name);
         }
     }},
    {"WaterScrolls", R"({ "type": "Water", "albedoSpeed": [0.5, 0], "foamSpeed": [2.25, -3.5] })",
     [](SmallScene& scene) {
         scene.Wait(1, 0.25f);
         EXPECT_EQ(scene.Shown().TextureOffset("_MainTex"), Vector2(0.5f, 0));
         EXPECT_EQ(scene.Shown().TextureOffset("_FoamTex"), Vector2(0.25f, -0.5f));
     }},
    {"ASpriteTwinkles", R"({ "type": "SpriteTwinkleComponent", "render": "it" })",
     [](SmallScene& scene) {
         for (const float alpha : {0.05f, 1.0f, 0.05f}) {
             scene.Wait(1, 0.25f);
             EXPECT_NEAR(scene.Get<engine::SpriteRenderer>().colour.a, alpha, 1e-4);
         }
     }},
    {"SettersActAtTheStart",
     R"({ "type": "TransparentRendererOrderAdjustor", "sortingOrder": 4 }, { "type": "LightmapAutoSetter" },
        { "type": "RendererLightmapParamSetter", "targetRenderer": "it", "lightmapIndex": 2 },
        { "type": "RuntimeStaticBatch", "batchRoots": ["other"] }, { "type": "RuntimeObjectCreator", "template_": "other" })",
     [](SmallScene& scene) {
         scene.Wait(0.02f);
         EXPECT_EQ(scene.Get<engine::Renderer>().sortingOrder, 4);
         EXPECT_EQ(scene.Get<engine::Renderer>().lightMap, 2);
         EXPECT_FALSE(engine::Lighting::directionalLightMaps);
         EXPECT_EQ(engine::Lighting::batchedRoots.size(), 1);
         EXPECT_EQ(scene.it->Child(0)->LocalPosition(), scene.other->LocalPosition());
         World::Destroy(&scene.Get<RuntimeObjectCreator>());
         scene.Wait(0.04f);
         EXPECT_EQ(scene.it->ChildCount(), 0);
     }},
    {"LightMapsByTurns", R"({ "type": "ModifyLightmapping" })",
     [](SmallScene& scene) {
         scene.Get<ModifyLightmapping>().lightMappingList0 = {engine::Texture2D::White()};
         for (const size_t maps : {1, 0, 1}) {
             scene.Get<ModifyLightmapping>().OnModify();
             EXPECT_EQ(engine::Lighting::lightMaps.size(), maps);
         }
     }},
    {"AStateIsOverSoonerWhenItPlaysFaster", WithBehaviour(R"({ "type": "WaitForSecondState" })"),
     [](SmallScene& scene) { ExpectOverAfter(scene, 0.5f); }},
    {"AStateSetsItsTrigger",
     WithBehaviour(
         R"({ "type": "RandomWaitForSecondState", "minWaitTime": 3, "maxWaitTime": 3, "nextStates": ["Go"] })"),
     [](SmallScene& scene) { ExpectOverAfter(scene, 1.5f); }},
    {"AStateWalksOutAndBack",
     WithBehaviour(R"({ "type": "RandomWalkInXYPlane", "walkTime": 10, "walkRange": 2, "nextStates": ["Go"] })"),
     [](SmallScene& scene) {
         scene.Wait(1.02f);
         EXPECT_LE(std::abs(engine::DeltaAngle(0, scene.it->Angles().z)), 45.01f);
         scene.Wait(1);
         const Vector3 out = scene.it->LocalPosition();
         EXPECT_NEAR(out.Length(), 2, 0.03f);
         scene.Wait(0.04f);
         EXPECT_NEAR(Dot(-scene.it->Up(), out.Normalised()), 1, 0.01f) << "on arrival it faces the way that it came";
         scene.Wait(1.98f);
         EXPECT_NEAR(scene.it->LocalPosition().Length(), 0, 0.07f);
         ExpectOverAfter(scene, 0.96f);
     }},
    {"MarksPlayAStateAndPauseTweens", WithBehaviour("") + R"(, { "type": "AnimationEventManager", "_anim": "it" })",
     [](SmallScene& scene) {
         auto& animator = scene.Get<engine::Animator>();
         const auto own = engine::Tween::Call(1, [] {})->Target(&animator), others = engine::Tween::Call(1, [] {});
         scene.Get<AnimationEventManager>().PauseEvent();
         EXPECT_TRUE(!own->IsPlaying() && others->IsPlaying());
         scene.Get<AnimationEventManager>().PlayAnim("over");
         EXPECT_TRUE(animator.Current().Is("over"));
     }},
    {"ADropRisesAndThenFliesIntoItsTarget", R"({ "type": "FlyDropResource" })",
     [](SmallScene& scene) {
         scene.Get<FlyDropResource>().SetFollowTarget(*scene.other);
         scene.Wait(0.9f);
         EXPECT_NEAR(Distance(scene.it->Position(), Vector3(0, 0, 0.03f)), 0, 0.001f);
         EXPECT_NEAR(scene.it->Angles().z, 135, 0.01f);
         scene.Wait(0.3f);
         EXPECT_LT(scene.it->Position().z, 0) << "the arc";
         scene.Wait(2);
         EXPECT_EQ(scene.it->Parent(), scene.other);
         EXPECT_EQ(scene.it->LocalPosition(), Vector3());
     }},
    {"ParticlesGatherOnceThereAreEnough", R"({ "type": "ParticleSystem" }, { "type": "ParMove", "RoundNum": 9 })",
     [](SmallScene& scene) {
         auto& mover = scene.Get<ParMove>();
         int calls = 0;
         mover.CallBack = [&] { ++calls; };
         mover.SetTarget(scene.other);
         mover.par->Emit(8);
         scene.Wait(0.02f);
         EXPECT_EQ(mover.par->particles.back().position, Vector3());
         mover.par->Emit(1);
         scene.Wait(0.05f, 0.05f);
         EXPECT_NEAR(mover.par->particles.back().position.y, 320 - 3 * 18, 2);
         scene.Wait(1);
         EXPECT_EQ(mover.par->particles.back().position, scene.other->Position());
         mover.par->Stop();
         scene.Wait(0.1f);
         EXPECT_EQ(calls, 1);
         mover.Play();
         EXPECT_TRUE(mover.par->IsPlaying() && mover.par->particles.empty());
     }},
    {"TheCameraShakesWhenAsked", R"({ "type": "ShakeEffect", "shakeCamera": "eye", "autoShake": false })",
     [](SmallScene& scene) {
         scene.Wait(0.14f);
         EXPECT_EQ(scene.eye->Position(), Vector3(0, 0, -10));
         scene.Get<ShakeEffect>().Shake();
         scene.Wait(0.14f);
         EXPECT_NE(scene.eye->Position(), Vector3(0, 0, -10));
     }},
    {"AFollowerEasesToItsHeight", R"({ "type": "CustomSmoothFollow", "target": "other" })",
     [](SmallScene& scene) {
         scene.Wait(0.2f, 0.2f);
         EXPECT_EQ(scene.it->Position(), Vector3(0.3f, 5, -12));
         EXPECT_NEAR(Dot(scene.it->Forward(), Vector3(0, -5, 12) / 13), 1, 1e-5);
     }},
    {"TwoWaysToSpin",
     R"({ "type": "Rotato_OBJ", "rotate": [0, 0, 90] }, { "type": "Rotate", "axis": [0, 1, 0], "rate": 90, "useWorldSpace": true })",
     [](SmallScene& scene) {
         scene.Wait(1, 1);
         EXPECT_EQ(scene.it->Rotation(), Quaternion::Euler(0, 90, 90));
     }},
    {"TheShadowCameraTakesAProfileOnce",
     R"({ "type": "Camera" }, { "type": "GlobalShadow", "m_sceneShadowCamProfile": [
          { "type": "Scene_1", "position": [1, 0, 0] }, { "type": "Scene_2", "rotation": [0, 30, 0], "cameraSize": 2 } ] })",
     [](SmallScene& scene) {
         float& size = scene.Get<engine::Camera>().size;
         scene.Wait(0.02f);
         EXPECT_TRUE(Shader::globalKeywords.contains("_RECEIVE_SHADOW"));
         EXPECT_EQ(size, 0.36f);
         EXPECT_EQ(scene.it->Position().x, 1);
         using enum SceneType;
         for (const auto& [type, after] : {std::pair(Scene_1, 9.0f), {Scene_3, 9}, {Scene_1, 0.36f}, {Scene_2, 2}}) {
             size = 9;
             GlobalShadow::Instance->SetShadowCameraProfile(type);
             EXPECT_EQ(size, after);
         }
     }},
};

class SmallComponents : public SmallScene, public testing::WithParamInterface<SmallCase> {};

TEST_P(SmallComponents, DoTheirPart) {
    Open(GetParam().components);
    GetParam().check(*this);
    EXPECT_THAT(log.Lines(), testing::IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(, SmallComponents, testing::ValuesIn(smallCases), [](auto& row) { return row.param.name; });

TEST_F(SmallScene, BakedMeshesAreTickedAndDestroyedTogether) {
    float heard = 0;
    World::Create()->Add<BakedAnimationUpdateFacade>()->updateEvent.Add([&](float seconds) { heard = seconds; }).Keep();
    const BakedFrameInfo frame{{}, engine::Assets::Make<engine::Mesh>()};
    BakedAnimationUpdateFacade::allMeshes = {frame.mesh, nullptr};
    BakedAnimationUpdateFacade::ClearAllMesh();
    Step(0.1f);
    EXPECT_EQ(heard, 0.1f);
    EXPECT_TRUE(!frame.mesh && BakedAnimationUpdateFacade::allMeshes.empty());
}

TEST_F(SmallScene, RenderFeaturesRecordTheirPassesAndTheBlurItsCopy) {
    Open(R"({ "type": "Wave" })", R"(, "features": [
        { "type": "GrabPassFeature", "name": "NewGrabPassFeature", "m_Setting": { "filterSettings": { "layers": 1 } } },
        { "type": "CustomEveryThingFeature", "name": "NewGrabPassFeature", "m_Setting": { "filterSettings": { "layers": 1 } } },
        { "type": "CustomOutlineFeature",
          "m_Setting": { "Event": "BeforeOpaques", "filterSettings": { "queues": "Transparent", "layers": 1 } } } ])");
    Material& blur = *engine::Assets::Load<Material>("b");
    eye->sceneObject->Add<CustomRadialBlur>()->radialBlurMaterial = &blur;
    const auto recorded = [this] {
        Step();
        std::vector<std::string> lines;
        for (const engine::RenderCommand& command : engine::Draw::Commands()) {
            constexpr const char* kinds[] = {"take", "target", "clear", "draw", "publish", "release"};
            std::string& line = lines.emplace_back(kinds[int(command.kind)]);
            if (command.texture == Shader::PropertyId("_GrabTextureCap")) line += " grab";
            if (command.shaderPasses.empty()) continue;
            line += fmt::format(" {} by {} {} {}", command.itemCount, command.shaderPasses[0], command.shaderPasses[2],
                                engine::EnumName(command.sorting));
        }
        return lines;
    };
    EXPECT_THAT(recorded(), testing::ElementsAre("draw 1 by Alwaysc UniversalForward Opaque",
                                                 "draw 0 by UniversalForwardcc UniversalForwardc Opaque", "take grab",
                                                 "target grab", "draw 1 by Always UniversalForward Transparent",
                                                 "publish grab", "clear", "release grab"));
    EXPECT_EQ(engine::Draw::Passes().back().material, &blur);
    EXPECT_EQ(blur.GetFloat("_fSampleDist"), 0.25f);

    eye->sceneObject->name = "UICamera";
    World::Create()->Add<MainCameraManager>()->SetFeatureActive_UI_Grab(false);
    EXPECT_EQ(recorded().size(), 2) << "only a grab pass of that name is switched off";
}

}  // namespace
}  // namespace game
