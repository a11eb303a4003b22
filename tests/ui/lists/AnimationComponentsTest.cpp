#include "ui/lists/animation/AnimationComponents.h"

#include "engine/animation/SpriteAnimator.h"
#include "engine/assets/Assets.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/World.h"
#include "foundation/components/UIFollowTarget.h"
#include "foundation/helpers/CommonUtil.h"
#include "support/LogCapture.h"
#include "support/UiTest.h"
#include "ui/lists/animation/BakedAnimationPlayer.h"
#include "ui/lists/animation/CustomSkinnedMeshRenderer.h"
#include "ui/lists/animation/FrameAnimation.h"
#include "ui/lists/animation/ParticleComponents.h"
#include "ui/lists/animation/Skeletons.h"
#include "ui/root/UIContainer.h"

#include <fmt/format.h>

namespace game {
namespace {

using engine::Assets;
using engine::ParticleSystem;
using testing::ElementsAre;

class AnimationComponentsTest : public support::UiTest {
protected:
    template <class T>
    T PropertyOf(std::string_view path, std::string_view name) const {
        engine::Properties properties;
        Part<engine::Renderer>(path).GetProperties(properties);
        return properties.Get<T>(engine::Shader::PropertyId(name));
    }

    // So that the smoothed frame time is the step.
    void SettleOn(float seconds) { StepFrames(80, seconds); }

    // Its frames differ in the x of their one vertex.
    static std::string BakedClip(std::string_view name, std::string_view settings) {
        std::string frames;
        for (int i = 0; i < 10; ++i) frames += fmt::format(R"({}{{"vertices": [[{}, 0, 0]]}})", i ? "," : "", i);
        return fmt::format(R"({{"clipName": "{}", "fps": 10, "frames": [{}], {}}})", name, frames, settings);
    }

    support::LogCapture log;
};

TEST_F(AnimationComponentsTest, BakedClipsShowTheFrameOfTheirTimeOnSharedMeshes) {
    SettleOn(0.25f);
    Show(
        R"({"name": "it", "components": [{"type": "MeshHolder"}, {"type": "BakedAnimationPlayer", "model": {"triangles": [0, 0, 0]},
        "clips": [)" +
        BakedClip("walk", R"("loop": true)") + "," + BakedClip("die", R"("loop": false, "speed": 1.5)") + "]}]}");
    SettleOn(0.25f);
    auto& baked = Part<BakedAnimationPlayer>("it");
    const auto shownAfter = [&](const char* clip, float speed, int frames) {
        baked.Play(clip, 0.01f);
        baked.SetRuntimeClipSpeed(clip, speed);
        StepFrames(frames, 0.25f);
        return Part<engine::MeshHolder>("it").mesh->vertices.at(0).x;
    };
    EXPECT_THAT((std::array{shownAfter("walk", 1, 5), shownAfter("walk", -1, 1), shownAfter("die", -1, 1),
                            shownAfter("die", 2, 1), shownAfter("die", 1, 9), shownAfter("unknown", 1, 1)}),
                ElementsAre(2, 8, 0, 7, 9, 9));
    EXPECT_FLOAT_EQ(baked.GetRuntimeClipLength("die"), 1 / 1.5f);

    baked.Play("walk", 1e7f);  // after months
    StepFrames(3, 0.25f);
    EXPECT_EQ(Part<engine::MeshHolder>("it").mesh->vertices.at(0).x, 7);

    baked.Play("die", 5);
    SceneObject& twin = *engine::World::Copy(*baked.sceneObject);
    twin.Get<BakedAnimationPlayer>()->Play("die", 5);
    BakedAnimationUpdateFacade::ClearAllMesh();
    StepFrames(2, 0.25f);
    ASSERT_TRUE(twin.Get<engine::MeshHolder>()->mesh);
    EXPECT_EQ(twin.Get<engine::MeshHolder>()->mesh.Get(), Part<engine::MeshHolder>("it").mesh.Get());

    auto& sequence = *twin.Add<SequencePlayAnimationComponent>();
    sequence.player = &baked;
    sequence.animationQueue = {"walk", "die"};
    std::string played;
    for (int second = 0; second < 12; ++second, played += baked.currentClip()->clipName[0]) StepFrames(4, 0.25f);
    EXPECT_EQ(played, "wwwwwwddddww");
}

TEST_F(AnimationComponentsTest, SkinningBlendsTwoBonesAndPassesOverBadIndices) {
    Show(
        R"({"name": "eye", "tag": "Main", "components": [{"type": "Camera", "orthographic": true, "size": 999, "nearClip": -999, "depth": -99}]},
        {"name": "it", "active": false, "components": [{"type": "MeshHolder"}, {"type": "MeshRenderer"},
        {"type": "CustomSkinnedMeshRenderer", "meshRenderer": "it", "info": {"boneCount": 2, "rootPosition": [0, 0, 1]}, "lodDistances": [10, 20],
         "bones": [{"boneIndex": 0, "hierarchyIndex": 0, "hierarchyParentIndex": -1, "bone": "it/hip"},
                   {"boneIndex": 1, "hierarchyIndex": 60, "hierarchyParentIndex": 0, "bone": "it/knee"},
                   {"boneIndex": 1, "hierarchyIndex": 61, "bone": "it/hip"}, {"boneIndex": 1, "hierarchyParentIndex": 61, "bone": "it/hip"},
                   {"boneIndex": 2, "hierarchyIndex": 1, "bone": "it/hip"}]}], "children": [
        {"name": "hip", "position": [10, 0, 0]}, {"name": "knee", "position": [0, 4, 0], "scale": [2, 2, 2]}]})");
    auto& skinned = Part<CustomSkinnedMeshRenderer>("it");
    skinned.info->bindPoses.resize(2);
    for (int i = 0; i < 3; ++i) skinned.lodMaterials.emplace_back(Assets::Make<engine::Material>());
    engine::Mesh& rest = *Assets::Make<engine::Mesh>();
    rest.vertices.assign(3, {1, 0, 0});
    rest.tangents = {{0, 1, 1, 0}, {0, 0.5f, 1.9f, 0.5f}, {-1, 0.5f, 99, 0.5f}};
    Part<engine::MeshHolder>("it").mesh = &rest;
    skinned.sceneObject->SetActive(true);

    for (const auto& [distance, level] : {std::pair{9.0f, 0}, {15.0f, 1}, {21.0f, 2}}) {
        skinned.transform->SetPosition(engine::Camera::Main()->transform->Position() + Vector3{0, 0, distance});
        Step();
        EXPECT_EQ(skinned.meshRenderer->SharedMaterial(), skinned.lodMaterials[level].Get());
    }
    EXPECT_THAT(Part<engine::MeshHolder>("it").mesh->vertices,
                ElementsAre(Vector3{11, 0, 1}, Vector3{11.5f, 2, 1}, Vector3{1, 0, 0}));
    EXPECT_EQ(rest.vertices[0], (Vector3{1, 0, 0}));
}

TEST_F(AnimationComponentsTest, ParticleSystemsAreWorkedScaledAndDelayedTogether) {
    Show(R"({"name": "none", "components": [{"type": "ParticleSystemProxy"}]},
        {"name": "it", "components": [{"type": "ParticleSystemProxy"}, {"type": "ScaleParticles"}], "children": [{"name": "bare"},
            {"name": "top", "components": [{"type": "ParticleSystem", "startSize": 2}, {"type": "ParticleRenderer"}], "children": [
                {"name": "low", "components": [{"type": "ParticleSystem"}]}]}]},
        {"name": "late", "components": [{"type": "ParticleSystem", "playWhenCreated": false}, {"type": "ParticleRandomPlay", "ps": "late", "maxDelay": 900}]})");
    EXPECT_THAT(log.Lines(), ElementsAre("没有找到任何粒子系统！"));
    EXPECT_NEAR(Part<ParticleSystem>("it/top").startSize, 3.464, 0.001);
    EXPECT_NEAR(Part<engine::ParticleRenderer>("it/top").lengthScale, 3.464, 0.001);

    auto& proxy = Part<ParticleSystemProxy>("it");
    const auto& low = Part<ParticleSystem>("it/top/low");
    proxy.set_Loop(false);
    proxy.Restart();
    Step(1);
    proxy.Pause();
    Step(1);
    EXPECT_TRUE(proxy.IsPaused() && !low.loop);
    proxy.Resume();
    Step(1);
    EXPECT_FLOAT_EQ(low.Time(), 2);
    proxy.Stop();
    EXPECT_TRUE(proxy.IsStopped() && low.IsStopped());

    for (const bool enabled : {false, true}) {
        Part<ParticleRandomPlay>("late").SetEnabled(enabled);
        Step(901);
        EXPECT_EQ(Part<ParticleSystem>("late").IsPlaying(), enabled);
    }
}

TEST_F(AnimationComponentsTest, ColoursAndTexturesAreSetWithoutTouchingSharedMaterials) {
    SettleOn(0.1f);
    Show(
        R"({"name": "own", "components": [{"type": "SpriteRenderer"}, {"type": "SpriteAnimator"}, {"type": "UVAnimation", "x1speed": -20, "tilingX": 3},
            {"type": "ParticleShaderAdjustColor", "colorStrength": 4, "updateColorOnce": true}]},
        {"name": "batch", "active": false, "components": [{"type": "MeshRenderer"},
            {"type": "ParticleShaderBatchAdjustColor", "renderers": ["batch"], "sharedMaterial": "UI/Skins/Effect", "colorStrength": 5}]})");
    const Colour red{1, 0, 0, 1};
    auto& batch = Part<ParticleShaderBatchAdjustColor>("batch");
    batch.sharedMaterial->SetColour("_TintColor", red);
    batch.sceneObject->SetActive(true);
    EXPECT_FALSE(batch.renderers[0]->Enabled());
    Part<ParticleShaderAdjustColor>("own").colorStrength = 9;
    Part<engine::SpriteAnimator>("own").DOColor(red, 0.05f);
    Step(0.1f);

    EXPECT_EQ(PropertyOf<float>("own", "_ColorStrength"), 4);
    EXPECT_EQ(PropertyOf<Colour>("own", "_Color"), red);
    EXPECT_LT(Distance(PropertyOf<Vector4>("own", "_MainTex_ST"), {3, 1, -0.332f, 0}), 1e-4);
    EXPECT_EQ(batch.color, red);
    EXPECT_EQ(batch.renderers[0]->SharedMaterial()->GetFloat("_ColorStrength"), 5);
    EXPECT_EQ(batch.sharedMaterial->GetFloat("_ColorStrength"), 0);
}

TEST_F(AnimationComponentsTest, ClipsArePlayedInTurnAndTheirMarksHeard) {
    Show(R"({"name": "it", "components": [{"type": "AnimationEventListener"},
        {"type": "ClipPlayer", "clips": [{"name": "a", "length": 1}, {"name": "b", "length": 1, "marks": [{"time": 0.1, "method": "FloatFrameEvent", "argument": 3}]}]},
        {"type": "AnimationHelper", "states": ["a", "b"]}, {"type": "AnimationSpeedSetter", "ani": "it", "groups": [{"state": "a", "fps": 15}]}]}, {"name": "bare"})");
    std::string played;
    const auto listening = AnimationEventListener::Get(ObjectAt("it"), false)->onFloatFrame.Add([&](float mark) {
        played += fmt::format("{}", mark);
    });
    const auto& clips = Part<engine::ClipPlayer>("it");
    for (int i = 0; i < 5; ++i, played += clips.IsPlaying("a") ? 'a' : clips.IsPlaying("b") ? 'b' : '-')
        StepSeconds(0.9f);
    EXPECT_EQ(played, "-aa3b-");
    EXPECT_EQ(AnimationEventListener::Get(ObjectAt("bare"), true), nullptr);
    EXPECT_THAT(log.Lines(), ElementsAre("Can't find a child with Aniamtor."));
}

TEST_F(AnimationComponentsTest, StatesOfAnimatorsAreSharedAndReported) {
    struct Target : Component, IAnimationStateChangeTarget {
        void OnAnimationEnter(int, float, const std::string& param) override { heard += "+" + param; }
        void OnAnimationExit(int, const std::string& param) override { heard += "-" + param; }
        std::string heard;
    };
    const std::string animator =
        R"({"type": "Animator", "controller": {"states": [{"name": "idle"}, {"name": "burn", "behaviours": [
        {"type": "AnimationStateChangeDispatcher", "param": "fire"}, {"type": "ParticleFadeInOutState", "fromState": "burn", "particleName": "flame"}]}]}})";
    Show(R"({"name": "a", "components": [)" + animator +
         R"(, {"type": "BatchAnimatorSingleStatePlayer", "anis": ["a", "b"]}]},
        {"name": "b", "components": [)" +
         animator + R"(, {"type": "AnimatorRandomPlayer", "anis": ["a"], "stateNames": ["burn"]}], "children": [
            {"name": "flame", "active": false, "components": [{"type": "ParticleSystem", "loop": false}]}]})");
    const Target& target = *ObjectAt("b").Add<Target>();
    for (const std::string_view state : {"", "idle"}) {
        Part<BatchAnimatorSingleStatePlayer>("a").SwitchState(state);
        Step();
        EXPECT_EQ(Part<ParticleSystem>("b/flame").IsPlaying(), state.empty());
    }
    EXPECT_EQ(target.heard, "+fire-fire");
    EXPECT_TRUE(Part<ParticleSystem>("b/flame").loop);
}

TEST_F(AnimationComponentsTest, AFlipBookOfTexturesWaitsForItsPlayState) {
    Show(
        R"({"name": "it", "components": [{"type": "TextureWidget"}, {"type": "FrameAnim.FrameAnimationKit", "framerate": 10}]})");
    auto& book = Part<FrameAnim::FrameAnimationKit>("it");
    for (const char* name : {"a", "b", "c"})
        book.frames.emplace_back(Assets::Make<engine::Texture2D>(1, 1))->name = name;
    std::string shown;
    const auto listening = book.FinishEvent.Add([&] { shown += "!"; });
    for (const bool loop : {true, false}) {
        book.loop = loop;
        book.Play();
        for (int i = 0; i < 6; ++i, book.SetPlayState(true)) {
            Step(0.11f);
            shown += book.spriteRenderer->texture ? book.spriteRenderer->texture->name : "-";
        }
    }
    EXPECT_EQ(shown, "-abc!abbabc!--");
}

TEST_F(AnimationComponentsTest, AFlipBookThatIsHiddenAtItsEndStillFinishes) {
    Show(R"({"name": "it", "components": [{"type": "SpriteRenderer"},
        {"type": "FrameAnim.MultiFrameAnimation", "framerate": 10, "spriteRenderer": "it"}]})");
    auto& book = Part<FrameAnim::MultiFrameAnimation>("it");
    book.frames.resize(2);
    std::string heard;
    book.CompleteEvent
        .Add([&] {
            heard += "complete ";
            book.sceneObject->SetActive(false);
        })
        .Keep();
    book.FinishEvent.Add([&] { heard += "finish "; }).Keep();
    book.Play();
    StepFrames(4, 0.11f);
    EXPECT_EQ(heard, "complete finish ");
}

TEST_F(AnimationComponentsTest, SkeletonsPlayTheirListAndStandInTheirPlace) {
    Show(
        R"({"name": "list", "components": [{"type": "UISkeletonList", "animations": ["a", "b"], "endBeh": "Hide", "playOnAwake": false}]},
        {"name": "panel", "components": [{"type": "Panel", "startingRenderQueue": 3005}], "children": [{"name": "it", "layer": "UI", "components": [
            {"type": "UIPlaceHolderWidget"}, {"type": "MeshRenderer", "standIn": "UI/Atlas/CommonAtlas#glow"},
            {"type": "SkeletonKitRenderer", "data": {}, "placeWidget": "panel/it", "sortingOrderOffset": 2}]}]})");
    auto& list = Part<UISkeletonList>("list");
    const std::string_view data = R"({"animations": [{"name": "a", "length": 1}, {"name": "b", "length": 1}]})";
    list.skeleton = Assets::Make<engine::TextAsset>();
    list.skeleton->bytes = engine::ToBytes(data);
    list.texture2D = engine::Texture2D::White();
    const engine::SkeletonAnimation& playing = list.Init()->Skeleton();
    StepSeconds(1.5f);
    EXPECT_TRUE(playing.Current(1) == "b" && list.sceneObject->ActiveSelf());
    StepSeconds(1);
    EXPECT_FALSE(list.sceneObject->ActiveSelf());

    EXPECT_EQ(Part<engine::Renderer>("panel/it").sortingOrder, 3007);
    Part<SkeletonKitRenderer>("panel/it").SetLayerAndOrder(list.sceneObject->layer, 1);
    Step();
    EXPECT_EQ(Part<engine::Renderer>("panel/it").sortingOrder, 1);
}

TEST_F(AnimationComponentsTest, AFollowerStandsOverItsTargetAndHidesWithIt) {
    Show(
        R"({"name": "target", "position": [100.5, 200.5, 0]}, {"name": "layer"}, {"name": "tag", "children": [{"name": "text"}]})");
    const Weak text = &ObjectAt("tag/text");
    Transform& target = *ObjectAt("target").transform;
    UIFollowTarget& follower =
        *CommonUtil::AddFollowComponent(ObjectAt("tag"), &target, &ObjectAt("layer"), UIContainer::uiCamera);
    follower.offsetY = 10;
    for (const float x : {100.5f, 900.0f}) {
        target.SetLocalPosition({x, 200.5f, 0});
        Step();
        EXPECT_EQ(follower.transform->LocalPosition(), (Vector3{100, 210, 0}));
        EXPECT_EQ(text->ActiveSelf(), x < 540);
    }
}

}  // namespace
}  // namespace game
