#include "city/CityFixture.h"
#include "city/fog/CityFogOfWarMask.h"
#include "city/fog/FogEventProcessor.h"
#include "engine/scene/World.h"
#include "map/framework/camera/CameraComponents.h"

namespace game {
namespace {

class CityFogTest : public CityFixture {
protected:
    CityFogTest() : CityFixture(Content::Default) {}

    void MakeMask(int cells) {
        mask.Initialize(cells, cells, "Materials/City/FogBorder", "Materials/City/FogMask", "", "", false, false);
    }
    const std::vector<Colour>& Colours() { return mask.fogSceneObject()->Get<engine::MeshHolder>()->mesh->colours; }
    float Opacity(int column, int row) { return Colours().at(column + 69 * row).a; }

    static Ref<CityFogOfWarData> Point(int x, int y, float density, float band) {
        const auto point = CityFogOfWarData::GenerateData(0.025f, density, nullptr, false);
        point->centerX = x;
        point->centerY = y;
        point->cirleRange = band;
        return point;
    }

    SceneObject* Shown() { return processor->activeFog()->sceneObject(); }
    static float Progress(const SceneObject& clearing) {
        engine::Properties values;
        clearing.Get<engine::Renderer>()->GetProperties(values);
        return values.Get<float>(engine::Shader::PropertyId("_revealProgress"));
    }

    CityFogOfWarMask& mask = CityFogOfWarMask::instance();
    Ref<FogEventProcessor> processor = MakeRef<FogEventProcessor>();
    Transform* const parent = engine::World::Create()->transform;
};

TEST_F(CityFogTest, APointThinsItsSquareAndBandUntilItIsRemoved) {
    MakeMask(68);
    const auto point = Point(20, 30, 0.6f, 4);
    mask.AddData(point.Get(), true);
    const float byDistance[] = {0.4f, 0.4f, 0.4f, 1 - 0.6f * 9 / 16, 0.85f, 1 - 0.6f / 16, 1, 1};
    for (int distance = 0; distance < 8; ++distance) {
        EXPECT_FLOAT_EQ(Opacity(20 + distance, 30), byDistance[distance]);
        EXPECT_FLOAT_EQ(Opacity(20 - distance / 2, 30 - distance), byDistance[distance]);
    }
    mask.RemoveData(point.Get(), true);
    for (const Colour& colour : Colours()) ASSERT_FLOAT_EQ(colour.a, 1);

    mask.AddData(point.Get(), true);
    mask.AddData(point.Get(), true);
    EXPECT_EQ(Opacity(20, 30), 0);
    mask.RefreshMeshColorAll(true, true, 0, 0, 0, false);
    EXPECT_FLOAT_EQ(Opacity(20, 30), 0.4f);
    EXPECT_TRUE(CameraAdjust::refreshCityFog(0.025f, 0.25f, 1));
    EXPECT_FLOAT_EQ(Opacity(20, 30), 0.75f);
}

TEST_F(CityFogTest, TheMaskSurvivesAnotherSizeNoBandAndTooManyFollowers) {
    MakeMask(4);
    mask.Dispose();
    MakeMask(68);
    mask.AddData(Point(68, 68, 1, 0).Get(), true);
    EXPECT_EQ(std::tuple(Opacity(68, 68), Opacity(66, 68), Opacity(65, 68), Opacity(0, 68)), std::tuple(0, 0, 1, 1));

    for (int i = 1; i <= 150; ++i) mask.AddData(CityFogOfWarData::GenerateData(i, 1, parent, true).Get(), true);
    mask.ProcessingBuffer();
    EXPECT_EQ(mask.PackedPoints().back().w, 0);
    mask.isActive = true;
    mask.ProcessingBuffer();
    EXPECT_EQ(mask.PackedPoints().back().w, 100);
}

TEST_F(CityFogTest, AFogObjectLastsAsLongAsItsType) {
    const auto area = MakeArea(9);
    const auto states = [] {
        return engine::Shader::globals.Get<std::vector<float>>(engine::Shader::PropertyId("_mapStates"));
    };
    area->RefreshFogConfig();
    processor->UpdateProcesser(parent, area->fogConfig());
    processor->RefreshAndLoad();
    const Ref<IFogObject> cover = processor->activeFog();
    EXPECT_EQ(std::tuple(Shown()->name, Shown()->layer, Shown()->transform->Parent()),
              std::tuple("OpaqueFog", 31, parent));
    EXPECT_EQ(Shown()->Get<engine::Renderer>()->SharedMaterial()->name, "FogCover");
    EXPECT_TRUE(states().empty());

    UnlockLandVO::unlockAreaFlag = int64_t{1} << 63 | 2;
    processor->RefreshAndLoad();
    processor->FadeIn();
    EXPECT_EQ(std::pair(processor->activeFog(), Shown()->layer), std::pair(cover.Get(), 20));
    EXPECT_EQ(std::tuple(states()[0], states()[1], states()[63]), std::tuple(0, 1, 1));

    area->fogRevealed = true;
    area->RefreshFogConfig();
    processor->RefreshAndLoad();
    Step();
    EXPECT_EQ(cover->type(), FogObjectType::Invalid);
    EXPECT_TRUE(!processor->activeFog() && parent->Children().empty());
    EXPECT_THAT(log.Lines(), testing::ElementsAre("Invalid"));
}

TEST_F(CityFogTest, ABorrowedConfigurationIsOnlyLetGo) {
    const auto area = MakeArea(9);
    area->RefreshFogConfig();
    processor->UpdateProcesser(parent, area->fogConfig());
    processor->RefreshAndLoad();
    processor->RefreshFogConfig(FogObjectType::FullAndOpaque, 0, 0, 5, 5, parent, 3, 1);
    processor->RefreshAndLoad();
    EXPECT_FALSE(processor->activeFog());
    EXPECT_EQ(area->fogConfig().areaID, "9");
}

TEST_F(CityFogTest, AClearingOpensOnceAndTheLiftingEndsByItself) {
    processor->RefreshFogConfig(FogObjectType::RevealDisplay, 0, 0, 5, 5, parent, 3, 1);
    processor->RefreshAndLoad();
    processor->PlayAnim(-1);
    StepSeconds(0.5f);
    const Weak<SceneObject> clearing = Shown();
    EXPECT_NEAR(Progress(*clearing), 0.75f, 0.01f);
    processor->PlayAnim(-1);
    processor = MakeRef<FogEventProcessor>();  // nobody else holds the fog
    StepSeconds(0.6f);
    EXPECT_EQ(Progress(*clearing), 1);

    processor->RefreshRevealingFogConfig(*MakeArea(9), parent);
    processor->RefreshAndLoad();
    const Weak<SceneObject> effect = Shown();
    EXPECT_FALSE(effect->ActiveSelf());
    processor->FadeOut();
    processor = nullptr;
    StepSeconds(0.2f);
    EXPECT_TRUE(effect->ActiveSelf());
    StepSeconds(0.1f);
    EXPECT_FALSE(effect);
}

}  // namespace
}  // namespace game
