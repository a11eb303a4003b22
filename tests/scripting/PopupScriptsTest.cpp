#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "engine/tween/TransformTween.h"
#include "foundation/threading/timers/IUpdateFacade.h"
#include "scripting/ScriptingTest.h"
#include "ui/lists/popups/PopupActions.h"
#include "ui/lists/popups/menus/AbstractPopupMenu.h"
#include "ui/lists/popups/menus/MenuItemAnimations.h"

namespace game {
namespace {

using engine::World;
using testing::IsEmpty;

class PopupScriptsTest : public ScriptingTest {
protected:
    void CompileWithEars(const std::string& text) {
        Compile("string heard; string Heard() { string all = heard; heard = ''; return all; }" + text);
    }
    std::string Heard() { return Call("Heard").As<std::string>(); }
};

TEST_F(PopupScriptsTest, AScriptsPopupActionAndSchedulerAreCalledInTheirTurn) {
    CompileWithEars(R"(
        class Later : Base::ICommunicationUpdateFacade {
            ValueAction@ due;
            ILimitUpdator@ IUpdateFacade_CallOnceMethod(float, ValueAction@, const Value&in) { heard += "seconds "; return null; }
            ILimitUpdator@ IUpdateFacade_CallOnceMethod(int, ValueAction@ call, const Value&in) { @due = call; return null; }
        }
        class Watch : Base::BasePopupAction {
            Watch() { super(2); }
            void ExecuteBeforeShow(Transform@, IPopupView@, PopupParam@ record) override { heard += "0:" + record.GetExternalParam(2) + " "; }
            void ExecuteAfterShow(Transform@, IPopupView@, PopupParam@) override { heard += "1 "; }
            void ExecuteBeforeHide(Transform@, IPopupView@, PopupParam@) override { heard += "2 "; }
            void ExecuteAfterHide(Transform@, IPopupView@, PopupParam@) override { heard += "3 "; }
            void Refresh(IPopupView@, PopupParam@ record) override { heard += "4:" + record.GetExternalParam(2) + " "; }
        }
        class Dialog : Base::BaseGamePopupView {
            Dialog(SceneObject@ object) { super(object); }
            void BeforeEnter() override { heard += "before "; Base::BaseGamePopupView::BeforeEnter(); }
            void DoBeforeEnter() override { heard += "enter "; }
            void DoAfterEnter() override { heard += "open "; }
            void DoBeforeExit() override { heard += "exit "; }
            void DoAfterExit() override { heard += "closed "; Dispose(); }
        }
        Later later;
        void Open(SceneObject@ object) {
            PopupFacade::SetPopupImplement(DefaultPopupFacadeImplement(World::Create("root").Add<Panel>(), List = {Watch()}, 4, later));
            PopupAnimationDTO slow;
            slow.duration = 1;
            Dialog dialog(object);
            PopupFacade::instance().AddPopup(dialog, 6, PopupQueueMode::QueueBack, Map = {{2, "a"}, {4, slow}});
            PopupFacade::instance().RefreshPopupAction(dialog, 2, "b");
        }
        void Close() { PopupFacade::instance().CloseTopView(); later.due(Value()); })");
    const Weak dialog = World::Copy(*engine::MakeTemplate(R"({"name": "dialog", "components": [{"type": "Panel"}]})"));
    Call("Open", {dialog});
    StepSeconds(0.9f);
    EXPECT_EQ(Heard(), "0:a before enter 4:b ");
    StepSeconds(0.2f);
    Call("Close");
    Step();
    EXPECT_FALSE(dialog);
    Make<IUpdateFacade>("Later")->CallOnceMethod(0.5f, [](Value) {}, {});
    EXPECT_EQ(Heard(), "open 1 2 exit 3 closed seconds ");
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST_F(PopupScriptsTest, AScriptsMaskActionIsAskedForAllButTheStartOfAClose) {
    CompileWithEars(R"(
        class Veil : Base::AddMaskPopupAction {
            int ZMaskIncrement() const override { return 2; }
            void ExecuteBeforeHide(Transform@, IPopupView@, PopupParam@) { heard += "before "; }
            void ExecuteAfterHide(Transform@, IPopupView@, PopupParam@) override { heard += "after "; }
        })");
    const auto veil = Make<AddMaskPopupAction>("Veil");
    veil->ExecuteBeforeHide(nullptr, nullptr, nullptr);
    veil->ExecuteAfterHide(nullptr, nullptr, nullptr);
    EXPECT_EQ(std::tuple(Heard(), veil->ZMaskIncrement(), veil->maskPanelName()), std::tuple("after ", 2, "MaskPanel"));
}

TEST_F(PopupScriptsTest, GivingBackNoListOfParticlesDoesNothing) {
    Compile("void GiveBack() { List@ none; ParticleAllocator::Recyle(none); ParticleAllocator::Recyle(1, none); }");
    EXPECT_NO_THROW(Call("GiveBack"));
}

// Hides the entry "b", and forbids "c".
class TestMenuFilter : public IPopupMenuItemFilter {
    bool ShouldShowItem(IPopupMenuData*, IPopupMenuItemData* data) override { return data->id() != "b"; }
    bool CanExecute(IPopupMenuData*, IPopupMenuItemData* data) override { return data->id() != "c"; }
    std::string GetNotice(IPopupMenuData*, IPopupMenuItemData*) override { return {}; }
};

TEST_F(PopupScriptsTest, AMenuLendsEachItemOnceAndClosesWhenItsClickSaysSo) {
    CompileWithEars(R"(
        class Item : Base::AbstractPopupMenuItem {
            Item() { super(World::Create("new").Add<BoxCollider>().sceneObject); heard += "made "; }
            int type() const override { return 7; }
        }
        class Items : Base::IPopupMenuItemFactory {
            IPopupMenuItem@ CreateMenuItem() override { return Item(); }
            void DestroyMenuItem(IPopupMenuItem@) override { heard += "destroyed "; }
        }
        class Entry : Base::AbstractPopupMenuItemData {
            Entry(const string&in id, int priority) { set_id(id); set_priority(priority); }
            int type() const override { return 7; }
            IPopupMenuItemFactory@ factory() const override { return Items(); }
        }
        class Menu : Base::AbstractPopupMenu {
            Menu(IPopupMenuItemFilter@ filter) { super(filter); }
            List@ GetMenuItemDataList(IPopupMenuData@) override {
                List entries = {Entry("c", 1), Entry("b", 2), Entry("", 3)};
                entries.Sort();
                return entries;
            }
            void OnShow(IPopupMenuData@, List@ items) override { heard += "shown " + GetActiveMenuItemViewCount(items) + " "; }
            bool OnMenuItemClick(int index, IPopupMenuItem@, IPopupMenuItemData@, IPopupMenuData@, bool may) override {
                heard += "click " + index + " ";
                return may;
            }
        }
        Menu@ menu;
        class Controller : Base::IPopupMenuFacade { void HideMenu(bool cleanup) override { heard += "hide " + cleanup + " "; menu.Hide(); } }
        AbstractPopupMenu@ Install(IPopupMenuItemFilter@ filter) { PopupMenuFacade::SetImpl(Controller()); return @menu = Menu(filter); }
        void End() { PopupMenuFacade::SetImpl(null); PopupMenuItemPoolFacade::instance().Dispose(); })");
    const auto menu = Call("Install", {MakeRef<TestMenuFilter>()}).As<Ref<AbstractPopupMenu>>();
    Transform* root = World::Create()->transform;
    const auto click = [&](const char* name) { Weak(root->Find(name))->sceneObject->Send("OnClick"); };
    menu->Show(nullptr, root);
    menu->Show(nullptr, root);
    EXPECT_EQ(root->ChildCount(), 2);
    click("c");
    click("0");
    EXPECT_EQ(Heard(), "made made shown 2 shown 2 click 1 click 0 hide False ");

    // What has moved an item in one menu doesn't go on in the next.
    menu->Show(nullptr, root);
    engine::TransformTween::MoveLocal(*root->Find("c"), {99, 0, 0}, 1);
    Step();
    menu->Show(nullptr, root);
    StepSeconds(1.1f);
    for (const Transform* item : root->Children()) EXPECT_EQ(item->LocalPosition(), Vector3());
    Heard();

    menu->Hide();
    EXPECT_TRUE(root->ChildCount() == 0 && menu->currentMenuItemList().size() == 2);
    Call("End");
    EXPECT_EQ(Heard(), "hide True destroyed destroyed ");
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST_F(PopupScriptsTest, AShowTakesItemsMadeAheadAndEndsWhenItsOwnHookHidesIt) {
    CompileWithEars(R"(
        class Item : Base::AbstractPopupMenuItem {
            Item() { super(World::Create("new").Add<BoxCollider>().sceneObject); heard += "made "; }
        }
        class Items : Base::IPopupMenuItemFactory { IPopupMenuItem@ CreateMenuItem() override { return Item(); } }
        class Wink : Base::IPopupMenuItemAnimation {
            void set_target(SceneObject@ target) override { heard += "on " + target.name + " "; }
            bool PlayForward(float, MenuAnimationCallback@ done) override { done(this); return true; }
        }
        class Entry : Base::AbstractPopupMenuItemData {
            Entry() { super(Vector3(), array<IPopupMenuItemAnimation@> = {Wink()}); }
        }
        class Menu : Base::AbstractPopupMenu {
            bool shy = true;
            List@ GetMenuItemDataList(IPopupMenuData@) override { List entries = {Entry(), Entry()}; return entries; }
            void OnCreateItem(IPopupMenuData@, IPopupMenuItem@) override { if (shy) Hide(); shy = false; }
            void OnShow(IPopupMenuData@, List@ items) override {
                IPopupMenuItem@ item = cast<IPopupMenuItem>(items[1]);
                if (item.PlayForward(0, 0, function(played) { heard += "winked "; })) heard += "forward ";
                if (item.PlayBackward(0, 0, null) || item.PlayForward(1, 0, null)) heard += "more ";
            }
        }
        AbstractPopupMenu@ Install() {
            PopupMenuItemPoolFacade::instance().PreWarmPool(0, Items(), 3);
            PopupMenuItemPoolFacade::instance().PreWarmPool(0, Items(), 3);
            return Menu();
        })");
    const auto menu = Call("Install").As<Ref<AbstractPopupMenu>>();
    Transform* root = World::Create()->transform;
    menu->Show(nullptr, root);
    EXPECT_EQ(root->ChildCount(), 0);
    menu->Show(nullptr, root);
    EXPECT_EQ(Heard(), "made made made on 1 winked forward on 1 ");
}

TEST_F(PopupScriptsTest, AnItemsAnimationEndsInItsTimeUnlessAJumpComesBetween) {
    const auto animation = Ruskwood::PopupMenu::Animation::ExpandTo::Make({}, {8, 0, 0}, 4);
    int ends = 0;
    const auto count = [&](IPopupMenuItemAnimation*) { ++ends; };
    EXPECT_FALSE(animation->PlayForward(0, count));
    animation->set_target(World::Create());
    const auto state = [&] {
        const Transform& moved = *animation->target()->transform;
        return std::tuple(moved.LocalPosition().x, moved.LocalScale().y, ends);
    };
    animation->GoFront();
    animation->PlayForward(0.5f, count);
    StepSeconds(0.7f);
    EXPECT_EQ(ends, 0);
    StepSeconds(0.06f);
    EXPECT_EQ(state(), std::tuple(8.0f, 1.0f, 1));
    animation->PlayForward(0, count);
    Step();
    animation->GoFront();
    StepSeconds(1);
    EXPECT_EQ(state(), std::tuple(0.0f, 0.01f, 1));
}

}  // namespace
}  // namespace game
