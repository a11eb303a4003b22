#include "engine/core/types/TypeOf.h"
#include "engine/script/Domain.h"
#include "scripting/adapters/Adapter.h"
#include "scripting/adapters/PopupAdapters.h"
#include "ui/lists/popups/menus/AbstractPopupMenu.h"
#include "ui/lists/popups/menus/PopupMenuItems.h"

namespace game {
namespace {

// clang-format off
class AbstractPopupMenuAdapter : public Adaptor<AbstractPopupMenu> {
public:
    using Adaptor::Adaptor;

private:
    using Entries = std::vector<Ref<IPopupMenuItemData>>;

    int menuType() const override { return Implement<int>(Own("menuType")); }
    Entries GetMenuItemDataList(IPopupMenuData* data) override { return Implement<Entries>("GetMenuItemDataList", data); }
    void OnCreateItem(IPopupMenuData* data, IPopupMenuItem* item) override { Override("OnCreateItem", [] {}, data, item); }
    void ArrangeItems(Items& items) override { Override("ArrangeItems", [] {}, items); }
    void BeforeShow(IPopupMenuData* data, Items& items) override { Override("BeforeShow", [] {}, data, items); }
    void OnShow(IPopupMenuData* data, Items& items) override { Override("OnShow", [] {}, data, items); }
    bool OnMenuItemClick(int index, IPopupMenuItem* item, IPopupMenuItemData* entry, IPopupMenuData* data, bool canExecute) override {
        return Implement<bool>("OnMenuItemClick", index, item, entry, data, canExecute);
    }
    void OnHide(Items& items) override { Override("OnHide", [] {}, items); }
    void OnDispose() override { Override("OnDispose", [] {}); }
};

class AbstractPopupMenuItemAdapter : public Adaptor<AbstractPopupMenuItem> {
public:
    using Adaptor::Adaptor;

private:
    using Item = AbstractPopupMenuItem;

    void Dispose() override { Override("Dispose", [&] { BaseScriptView::Dispose(); }); }
    int type() const override { return Implement<int>(Marked(Marking::Lasting, Own("type"))); }
    engine::BoxCollider* collider() override { return Override(Own("collider"), [&] { return Item::collider(); }); }
    bool interactive() const override { return Override(Own("interactive"), [&] { return Item::interactive(); }); }
    void set_interactive(bool is) override { Override(Own("set_interactive"), [&] { Item::set_interactive(is); }, is); }
    IPopupMenuItemData* data() const override { return Override(Own("data"), [&] { return Item::data(); }); }
    void set_data(IPopupMenuItemData* data) override { Override("set_data", [&] { Item::set_data(data); }, data); }
    void OnShow() override { Override("OnShow", [&] { Item::OnShow(); }); }
    void OnHide() override { Override("OnHide", [&] { Item::OnHide(); }); }
    void OnFinishShow() override { Override("OnFinishShow", [] {}); }
};

class AbstractPopupMenuItemDataAdapter : public Adaptor<AbstractPopupMenuItemData> {
public:
    using Adaptor::Adaptor;

private:
    using Data = AbstractPopupMenuItemData;

    int type() const override { return Implement<int>(Own("type")); }
    std::string id() const override { return Override(Own("id"), [&] { return Data::id(); }); }
    void set_id(std::string id) override { Override(Own("set_id"), [&] { Data::set_id(id); }, id); }
    bool interactive() const override { return Override(Own("interactive"), [&] { return Data::interactive(); }); }
    void set_interactive(bool is) override { Override(Own("set_interactive"), [&] { Data::set_interactive(is); }, is); }
    Ref<IPopupMenuItemFactory> factory() const override { return Implement<Ref<IPopupMenuItemFactory>>(Own("factory")); }
};

class AbstractPopupMenuItemFactoryAdapter : public Adaptor<AbstractPopupMenuItemFactory> {
public:
    using Adaptor::Adaptor;

private:
    Ref<IPopupMenuItem> DoCreateMenuItem(SceneObject* object) override { return Implement<Ref<IPopupMenuItem>>("DoCreateMenuItem", object); }
    void BeforeDestroyMenuItem(IPopupMenuItem& item) override { Override("BeforeDestroyMenuItem", [] {}, item); }
};

class IPopupMenuItemFactoryAdapter : public Adaptor<IPopupMenuItemFactory> {
    Ref<IPopupMenuItem> CreateMenuItem() override { return Implement<Ref<IPopupMenuItem>>(Own("CreateMenuItem")); }
    void DestroyMenuItem(IPopupMenuItem& item) override { Implement("DestroyMenuItem", item); }
};

class IPopupMenuItemAnimationAdapter : public Adaptor<IPopupMenuItemAnimation> {
    SceneObject* target() const override { return Implement<SceneObject*>(Own("target")); }
    void set_target(SceneObject* target) override { Implement(Own("set_target"), target); }
    float speed() const override { return Implement<float>(Own("speed")); }
    void set_speed(float speed) override { Implement(Own("set_speed"), speed); }
    bool PlayForward(float delay, MenuAnimationCallback callback) override { return Implement<bool>("PlayForward", delay, callback); }
    bool PlayBackward(float delay, MenuAnimationCallback callback) override { return Implement<bool>("PlayBackward", delay, callback); }
    void GoFront() override { Implement(Own("GoFront")); }
    void GoEnd() override { Implement(Own("GoEnd")); }
};

class IPopupMenuFacadeAdapter : public Adaptor<IPopupMenuFacade> {
    bool active() const override { return Implement<bool>(Own("active")); }
    bool visible() const override { return Implement<bool>(Own("visible")); }
    void RegistPopupMenuAgent(AbstractPopupMenu* agent) override { Implement(Marked(Marking::Lasting, "RegistPopupMenuAgent"), agent); }
    void ShowMenu(IPopupMenuData* data, Transform* followTarget) override { Implement("ShowMenu", data, followTarget); }
    void HideMenu(bool cleanup) override { Implement("HideMenu", cleanup); }
};

class IPopupMenuDataAdapter : public Adaptor<IPopupMenuData> {
    int menuType() const override { return Implement<int>(Own("menuType")); }
};
// clang-format on

}  // namespace

void AddPopupMenuAdapters(engine::Domain& domain) {
    domain.AddCallback<void(IPopupMenuItemAnimation*)>("MenuAnimationCallback");
    domain.AddBase<AbstractPopupMenu, AbstractPopupMenuAdapter, void(), void(Ref<IPopupMenuItemFilter>)>();
    domain.AddBase<AbstractPopupMenuItem, AbstractPopupMenuItemAdapter, void(), void(SceneObject&)>();
    domain.AddBase<AbstractPopupMenuItemData, AbstractPopupMenuItemDataAdapter, void(),
                   void(Vector3, IPopupMenuItemData::Animations)>();
    domain.AddBase<AbstractPopupMenuItemFactory, AbstractPopupMenuItemFactoryAdapter, void(), void(std::string)>();
    domain.AddBase<IPopupMenuItemFactory, IPopupMenuItemFactoryAdapter>();
    domain.AddBase<IPopupMenuItemAnimation, IPopupMenuItemAnimationAdapter>();
    domain.AddBase<IPopupMenuFacade, IPopupMenuFacadeAdapter>();
    domain.AddBase<IPopupMenuData, IPopupMenuDataAdapter>();
}

}  // namespace game
