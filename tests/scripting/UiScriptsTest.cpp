#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Label.h"
#include "foundation/threading/RoutineHosts.h"
#include "puzzle/events/AudioEvents.h"
#include "scripting/ScriptingTest.h"
#include "ui/lists/animation/AnimationComponents.h"
#include "ui/util/pictures/AsyncTexture.h"
#include "ui/views/BaseScriptItemRendererView.h"

namespace game {
namespace {

class UiScriptsTest : public ScriptingTest {
protected:
    static SceneObject* Card() {
        return engine::World::Copy(*engine::MakeTemplate(R"({"name": "card", "components": [{"type": "BoxCollider"},
            {"type": "Button"}, {"type": "Label"}, {"type": "TextureWidget"}, {"type": "BehaviourSkin", "needChgList": [{"Key": "title", "Value": ""}]},
            {"type": "ScriptViewSkin", "singlePropList": [["title", ":Label"]], "multiplePropList": [["all", [":Label"]]]}]})"));
    }

    std::string Heard() { return Call("Heard").As<std::string>(); }

    static constexpr std::string_view heard =
        "string heard; string Heard() { string all = heard; heard = ''; return all; }";
};

TEST_F(UiScriptsTest, AScriptViewGetsItsPartsAndLivesAsLongAsItsObject) {
    Compile(std::string(heard) + R"(
        class Ticks : Base::Steps { bool Advance() override { heard += "tick "; return true; } }
        class Card : Base::BaseScriptView {
            ScriptViewSkin@ skin;
            Button@ button;
            Ticks ticks;
            ~Card() { heard += "gone "; }
            string id() const override { return "mine"; }
            void Replace(SceneObject@ object) override {
                Base::BaseScriptView::Replace(object);
                @skin = _viewSkin;
                skin.Part<Label>("title").SetText("bound");
                Check(skin.Part<Panel>("title") is null && skin.GetMultipleProperty("all", "Label").Count() == 1);
                @skin.onClick = SceneObjectAction(this.OnClick);
                @button = object.Get<Button>();
                button.onClick.Add(Action(this.OnPress));
                StartRoutine(ticks);
            }
            void OnClick(SceneObject@) { StopRoutine(ticks); }
            void OnPress() {}
        })");
    const Weak card = Card();
    const Weak view = [&] {
        const auto made = Make<BaseScriptView>("Card");
        made->Replace(*card);
        return Weak(made);
    }();
    Step();
    EXPECT_EQ(card->Get<engine::Label>()->Text() + " " + view->id(), "bound mine");
    card->Send("OnClick");
    StepFrames(3);
    EXPECT_EQ(Heard(), "tick tick ");
    engine::World::Destroy(card);
    StepFrames(3);
    EXPECT_EQ(Heard(), "gone ");
    EXPECT_THAT(log.Lines(), testing::IsEmpty());
}

TEST_F(UiScriptsTest, ScriptRowsSkinListenersAndLoadersAreReached) {
    Compile(std::string(heard) + R"(
        class Row : Base::BaseScriptItemRendererView {
            void set_data(const Value&in data) override { Base::BaseScriptItemRendererView::set_data(data); heard += "data "; }
            void DoClick() override { heard += "click " + data().ToText(); }
            void DoDragStart(SceneObject@) { heard += "never"; }
        }
        class Loader : Base::AsyncTexture {
            IAsyncResourceRequest@ GetRequest(const string&in path) override { heard += path + " "; return null; }
        }
        void Tick() { heard += "tick "; }
        IItemRenderer@ MakeRow(SceneObject@ card) { return MainGenericItemRendererFactory("Row").CreateItem(card); }
        void Load(SceneObject@ card) {
            Loader loader;
            loader.InitInfo(card.Get<TextureWidget>(), "second", false, null, false);
            loader.set_path("first");
        }
        void Listen(SceneObject@ card) {
            BehaviourSkin@ skin = card.Get<BehaviourSkin>();
            skin.GetComponentInBehaviourSkin<Label>("title").SetText("found");
            skin.add_OnUpdateEvent(Tick);
            skin.add_OnUpdateEvent(Tick);
            skin.remove_OnUpdateEvent(Tick);
        })");
    const auto row = Call("MakeRow", {Card()}).As<Ref<IItemRenderer>>();
    row->set_data(7);
    for (const char* touch : {"OnDragStart", "OnClick"}) row->viewObject()->Send(touch);
    EXPECT_EQ(Heard(), "data click 7");
    for (const bool is : {true, false}) {
        row->set_selected(is);
        EXPECT_EQ(row->selected(), is);
    }

    Call("Load", {Card()});
    EXPECT_EQ(Heard(), "first second ");

    engine::World::Create()->Add<RunTimer>();
    Call("Listen", {Card()});
    Step();
    EXPECT_EQ(Heard(), "tick ");
}

TEST_F(UiScriptsTest, AScriptListLaysOutScriptRowsAndAComponentHearsOfStates) {
    Compile(std::string(heard) + R"(
        class Row : Base::IItemRenderer {
            int at;
            int index() const override { return at; }
            void set_index(int value) override { at = value; }
            void OnUpdate() override { heard += "row" + at + " "; }
        }
        class Rows : Base::IItemRendererFactory { IItemRenderer@ CreateItem(SceneObject@) override { return Row(); } }
        class Ends : Base::ReuseAbtractListComponent {
            void Init() override { Base::ReuseAbtractListComponent::Init(); heard += "init "; }
            void ValidateData() override { ConfigRendererIndex(AllocateRender(), data().Count()); }
            void FillViewContent() override { if (_shouldFillContent) { _shouldFillContent = false; throw("once"); } }
            void OnAnimationExit(int, const string&in param) { heard += param; }
        }
        void Fill(SceneObject@ card) {
            Ends@ list = card.Add<Ends>();
            @list.itemTemplate = card;
            list.set_itemFactory(Rows());
            List entries = {1, 2, 3};
            list.set_data(entries);
        })");
    SceneObject* card = Card();
    Call("Fill", {card});
    StepFrames(2);
    AnimationStateChangeDispatcher dispatcher;
    dispatcher.param = "left";
    dispatcher.OnEnter(*card->Add<engine::Animator>(), {});
    dispatcher.OnExit(*card->Get<engine::Animator>(), {});
    EXPECT_EQ(Heard(), "init row3 left");
    EXPECT_THAT(log.Lines(), testing::ElementsAre("once"));
}

TEST_F(UiScriptsTest, AScriptsOwnInitBeginsEachListOnceAndEachCopyAnew) {
    Compile(std::string(heard) + R"(
        class Rows : Base::ReuseAbtractListComponent {
            void ValidateData() override {}
            void FillViewContent() override {}
        }
        class Careful : Rows {
            void Init() override { if (_initDone) return; Base::ReuseAbtractListComponent::Init(); heard += "careful "; }
        }
        class Alone : Rows { void Init() override { _initDone = true; heard += "alone "; } }
        void Begin(SceneObject@ object) { object.Add<Careful>(); object.Add<Alone>(); })");
    SceneObject* lists = engine::World::Create();
    Call("Begin", {lists});
    for (int copies = 0; copies < 3; ++copies, lists = engine::World::Copy(*lists)) {
        StepFrames(3);
        EXPECT_EQ(Heard(), "careful alone ") << copies;
    }
}

TEST_F(UiScriptsTest, AScriptMakesTheEventOfAButtonsSound) {
    Compile(R"(
        ZGameEvent@ Plain() { return GameEvents::PlaySound::Create(GameEvents::ButtonSound::Open); }
        ZGameEvent@ Quiet() { return GameEvents::PlaySound::Create(GameEvents::ButtonSound::Open, 0.5f, null, true); }
        ZGameEvent@ Empty() { return GameEvents::PlaySound::Create(); })");
    using GameEvents::PlaySound;
    const auto made = [&](std::string_view name) {
        const auto event = Call(name).As<Ref<PlaySound>>();
        return std::pair(event->volum, event->loop);
    };
    EXPECT_EQ(made("Empty"), std::pair(0.0f, false));
    EXPECT_EQ(made("Plain"), std::pair(1.0f, false));
    EXPECT_EQ(made("Quiet"), std::pair(0.5f, true));
}

}  // namespace
}  // namespace game
