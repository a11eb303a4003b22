#include "BoardViewFixture.h"
#include "engine/core/MainThread.h"
#include "foundation/scripting/HotFixFacade.h"
#include "puzzle/core/framework/PluzleConfLoadFacade.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/view/ViewTypes.h"
#include "puzzle/view/pools/PluzzleAssetManager.h"
#include "puzzle/view/pools/PuzzleObjectPool.h"
#include "scripting/HotFixBinding.h"
#include "support/Scripts.h"

namespace game {
namespace {

using ElementPoolTest = BoardViewFixture;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

TEST_F(ElementPoolTest, AMissingTemplateIsLoggedOnceAndTheLevelGoesOn) {
    ZTableManager::Instance().GetM3ElementByID(ZElementName::NORMAL_A)->Prefab = "Nowhere";
    ZTableManager::Instance().GetM3ElementByID(ZElementName::CURTAIN)->Prefab = "Nowhere";
    Start({"C = CURTAIN 1:1:0:3\nboard\nd a f e\nb a c d\na b a fC"});
    player.Drag(Pixel(1, 1), Pixel(1, 0));
    Wait(5);
    EXPECT_EQ(Picture(*Level().eraseMap()), "...e/dafd/bbcf");
    EXPECT_FALSE(Level().eraseMap()->GetElement({3, 0}, ZElementLayer::CURTAIN));
    EXPECT_FALSE(PieceAt({0, 1}).dropInfo.hasMove() || PieceAt({1, 1}).dropInfo.hasMove());
    EXPECT_THAT(errors, ElementsAre(HasSubstr("Match3/Prefabs/Element/Nowhere")));
}

TEST_F(ElementPoolTest, WeedingDestroysTheViewsThatCameBackFirst) {
    std::vector<Weak<ZEraseElementView>> views;
    while (views.size() < 250) views.emplace_back(Pool().GetElement("Joined", nullptr));
    for (const auto& view : views) view->Release(true);
    Pool().WeedOut();
    Step();
    EXPECT_FALSE(views[49]);
    EXPECT_EQ(Pool().transform->Children().size(), 200);

    engine::World::DestroyNow(views[50]->sceneObject);
    EXPECT_TRUE(Pool().GetElement("Joined", nullptr));
}

// On content of their own.
class ViewPoolsTest : public support::ResourceTest {
protected:
    ViewPoolsTest() { AddPuzzleViewTypes(); }

    support::LogCapture log;
};

TEST_F(ViewPoolsTest, AFrameAnimationShowsItsFramesAndComesBackOnce) {
    temporaryContent.Write("Book.spriteatlas",
                           R"({ "entries": [ { "name": "0" }, { "name": "1" }, { "name": "2" } ] })");
    temporaryContent.Write("Match3/FrameAnim/Flip.template", R"({ "name": "Flip", "components": [
        { "type": "FrameAnim.MultiFrameAnimation", "framerate": 10, "loop": true, "frames": ["Book#0", "Book#1", "Book#2"] } ] })");
    auto* picture = engine::World::Create()->Add<engine::SpriteRenderer>();
    std::string story;
    const auto play = [&](const std::string& name, float seconds) {
        ZEraseElementPool::Instance().GetFrameAnimTemplate(
            name, picture->transform, [&] { story += "|"; }, [&](auto*) { story += "."; },
            [](auto* animation) { animation->Play(); }, [&] { story += "?"; }, seconds);
    };
    StepSeconds(1);
    play("Absent", 1);
    for (int use = 0; use < 2; ++use) {
        play("Flip", 0.5f);
        for (int frame = 0; frame < 6; ++frame) {
            Step(0.11f);
            story += picture->GetSprite() ? picture->GetSprite()->name : "-";
        }
    }
    EXPECT_EQ(story, "?12|01.--12|01.--");
    EXPECT_EQ(ZEraseElementPool::Instance().createdCount(), 1);
    EXPECT_THAT(log.Lines(), testing::IsEmpty());
}

TEST_F(ViewPoolsTest, AScriptUsesTheParticlePool) {
    const std::string effect = R"({ "name": "NAME", "components": [ { "type": "ParticleRenderer" },
        { "type": "ParticleSystem", "duration": 1, "startDelay": 0.5, "startLifetime": 2 } ] })";
    const auto named = [&](std::string_view name) { return std::string(effect).replace(effect.find("NAME"), 4, name); };
    Pack({{"Bundle_A/Effects/Prefabs/Puzzle/impact.template", named("impact")},
          {"Bundle_A/Prefabs/Tarsel/smoke.template", named("smoke")}});
    HotFixBinding::instance().Init();
    engine::Domain& domain = HotFixFacade::Instance().appdomain;
    support::CompileScript(domain, R"(
        PuzzleParticePool@ pool = PuzzleParticePool::Instance();
        SceneObject@ root;
        ParticlePoolItem@ impact, smoke;

        void Take() {
            @root = World::Create("pool");
            pool.Init(root);
            @impact = pool.GetPoolObject("impact");
            @smoke = pool.GetPoolTarselObject("smoke");
            Check(impact.PPA_comp.time == 3.5f && smoke.PPA_comp.time == -1 && impact.Obj.layer == 9);
            Check(pool.Get("Absent", true).NPW_comp.Offset && !smoke.NPW_comp.Offset);
        }
        bool IsOut() { return impact.Obj.ActiveSelf(); }
        void Reuse() {
            Check(impact.transform.Parent() is root.transform && smoke.Obj.ActiveSelf());
            pool.Dispose();
            Check(pool.GetPoolObject("impact") is impact && impact.Obj.Get<ParticleSystem>().IsPlaying());
            PuzzleParticePool::UnSpawn(smoke);
            PuzzleParticePool::UnSpawn(true, smoke, 9, true);
        }
        void AfterDispose() {
            ParticlePoolItem@ fresh = pool.GetPoolTarselObject("smoke");
            Check(smoke.Obj is null && fresh.PPA_comp.time == -1);
        })");
    support::CallScript(domain, "Take");
    EXPECT_THAT(log.Lines(), Contains("三消战斗特效错误！没有资源 path：Absent"));
    StepSeconds(3.4f);
    EXPECT_TRUE(support::CallScript(domain, "IsOut").As<bool>());
    StepSeconds(0.2f);
    EXPECT_FALSE(support::CallScript(domain, "IsOut").As<bool>());
    support::CallScript(domain, "Reuse");
    Step();
    support::CallScript(domain, "AfterDispose");
}

TEST_F(ViewPoolsTest, IconsAndTemplatesAreFoundByName) {
    temporaryContent.Write("Book.spriteatlas", R"({ "entries": [ { "name": "sword" } ] })");
    Pack({{"Bundle_A/IconObjectDictionary/Item.template",
           R"({ "name": "Item", "components": [ { "type": "ObjectDictionary", "Objects": ["Book#sword"] } ] })"},
          {"Bundle_A/IconObjectDictionary/Buff.template", R"({ "name": "Buff" })"},
          {"Bundle_A/Skeleton/Hero.template", R"({ "name": "Hero" })"}});
    PluzzleAssetManager& assets = PluzzleAssetManager::Instance();
    EXPECT_TRUE(assets.LoadSpriteItem(IconType::Item, "sword"));
    EXPECT_FALSE(assets.LoadSpriteItem("Item", "shield"));
    assets.LoadAtlasPrepare(IconType::Buff);
    EXPECT_THAT(log.Lines(), ElementsAre("no IconObjectDictionary componemt attached: Buff"));

    const Weak<SceneObject> hero = assets.LoadOneAssetItem("Hero", AssetType::Skeleton),
                            stranger = engine::World::Create();
    for (SceneObject* object : {hero, hero, stranger}) assets.UnLoadTemplate(object);
    EXPECT_EQ(assets.LoadTemplate("Skeleton/Hero"), hero.Get());
    EXPECT_NE(assets.LoadTemplate("Skeleton/Hero"), hero.Get());
    Hot_Project::PluzzlePool::SingleTon().ClearRes();
    Step();
    EXPECT_FALSE(hero || stranger);
}

TEST_F(ViewPoolsTest, TheObjectPoolRefusesADoubleRelease) {
    PuzzleObjectPool<engine::List> pool({}, [](engine::List& list) { list.items.clear(); });
    const Ref<engine::List> lists[] = {pool.Get(), pool.Get(), pool.Get()};
    lists[0]->items.emplace_back(1);
    pool.Release(*lists[0]);
    pool.Release(*lists[0]);
    EXPECT_EQ(std::tuple(pool.countAll(), pool.countActive(), log.Lines().size()), std::tuple(3, 2, 1));
    EXPECT_TRUE(pool.Get() == lists[0] && lists[0]->items.empty());
}

using ConfLoadThreads = support::EngineTest;

TEST_F(ConfLoadThreads, RunDrainsTheWholeQueueInOrder) {
    PluzleConfLoadFacade& loader = PluzleConfLoadFacade::Instance();
    int next = 0;
    loader.Enqueue([] { throw std::runtime_error("a bad table"); });
    for (int task = 0; task < 1500; ++task) loader.Enqueue([&next, task] { next += next == task; });
    bool endedHere = false;
    const auto end = [&](void*) { endedHere = engine::MainThread::IsCurrent(); };
    loader.Enqueue([held = std::shared_ptr<void>(nullptr, end)] {});
    loader.Run();
    EXPECT_EQ(next, 1500);
    Step();
    EXPECT_TRUE(endedHere);
}

}  // namespace
}  // namespace game
