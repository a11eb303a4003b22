#pragma once

#include "collections/Singleton.h"
#include "ui/lists/popups/menus/PopupMenuContract.h"
#include "ui/views/BaseScriptView.h"

#include <deque>
#include <map>

namespace game {

class AbstractPopupMenuItemData : public IPopupMenuItemData {
public:
    explicit AbstractPopupMenuItemData(Vector3 defaultPosition = {}, Animations itemAnimations = {}) {
        position = defaultPosition;
        animations = std::move(itemAnimations);
    }

    std::string id() const override { return _id; }
    void set_id(std::string id) override { _id = std::move(id); }
    bool interactive() const override { return _interactive; }
    void set_interactive(bool interactive) override { _interactive = interactive; }
    int priority() const final { return _priority; }
    int CompareTo(const Value& other) final;

protected:
    void set_priority(int priority) { _priority = priority; }

private:
    std::string _id;
    bool _interactive = false;
    int _priority = 0;

    BOOST_DESCRIBE_CLASS(AbstractPopupMenuItemData, (IPopupMenuItemData), (), (set_priority), ())
};

// While it is shown, a click on its collider's object raises onClick.
class AbstractPopupMenuItem : public BaseScriptView, public IPopupMenuItem {
public:
    using BaseScriptView::BaseScriptView;

    SceneObject* sceneObject() const final { return BaseScriptView::sceneObject(); }
    engine::BoxCollider* collider() override;
    bool interactive() const override { return _interactive; }
    void set_interactive(bool interactive) override { _interactive = interactive; }
    IPopupMenuItemData* data() const override { return _data.Get(); }
    void set_data(IPopupMenuItemData* data) override { _data = data; }

    void OnShow() override;
    void OnHide() override { _clicks.End(); }
    void OnFinishShow() override {}

private:
    bool _interactive = false;
    Ref<IPopupMenuItemData> _data;
    Subscription _clicks;

    BOOST_DESCRIBE_CLASS(AbstractPopupMenuItem, (BaseScriptView, IPopupMenuItem), (), (), ())
};

// Makes items from instances of a template.
class AbstractPopupMenuItemFactory : public IPopupMenuItemFactory {
public:
    explicit AbstractPopupMenuItemFactory(std::string templatePath = {}) : _templatePath(std::move(templatePath)) {}

    Ref<IPopupMenuItem> CreateMenuItem() final;
    void DestroyMenuItem(IPopupMenuItem& item) final;

protected:
    virtual Ref<IPopupMenuItem> DoCreateMenuItem(SceneObject* sceneObject) = 0;
    virtual void BeforeDestroyMenuItem(IPopupMenuItem&) {}

private:
    std::string _templatePath;

    BOOST_DESCRIBE_CLASS(AbstractPopupMenuItemFactory, (IPopupMenuItemFactory), (),
                         (DoCreateMenuItem, BeforeDestroyMenuItem), ())
};

// The idle items, by their type. A pool keeps the factory and the anchor that there were when it was made.
class PopupMenuItemPoolFacade : public Object, public Singleton<PopupMenuItemPoolFacade> {
public:
    static PopupMenuItemPoolFacade& instance() { return Instance(); }

    void SetPoolAnchor(Transform* anchor) { _poolAnchor = anchor; }
    void PreWarmPool(int type, IPopupMenuItemFactory& factory, int preWarmCount);  // unless the type has a pool

    Ref<IPopupMenuItem> Spawn(IPopupMenuItemData& data);  // active, and bound to the data; throws when none can be made
    void Recycle(IPopupMenuItem& item);

    void Dispose();  // destroys the idle items, and forgets the pools

private:
    struct PopupMenuItemPool : Object {
        Ref<IPopupMenuItem> Make() const;
        void Put(Ref<IPopupMenuItem> item);
        Ref<IPopupMenuItem> Take();

        Ref<IPopupMenuItemFactory> factory;
        Weak<Transform> anchor;
        std::deque<Ref<IPopupMenuItem>> idle;
    };

    Ref<PopupMenuItemPool> AddPool(int type, Ref<IPopupMenuItemFactory> factory);

    Weak<Transform> _poolAnchor;
    std::map<int, Ref<PopupMenuItemPool>> _pools;

    BOOST_DESCRIBE_CLASS(PopupMenuItemPoolFacade, (), (instance, SetPoolAnchor, PreWarmPool, Spawn, Recycle, Dispose),
                         (), ())
};

}  // namespace game
