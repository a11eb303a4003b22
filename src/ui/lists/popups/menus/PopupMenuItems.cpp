#include "ui/lists/popups/menus/PopupMenuItems.h"

#include "engine/core/Log.h"
#include "engine/tween/Tween.h"
#include "engine/widgets/WidgetListener.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/scene/Live.h"
#include "resources/ResourceFacade.h"

namespace game {

int AbstractPopupMenuItemData::CompareTo(const Value& other) {
    const auto* entry = other.If<IPopupMenuItemData>();
    if (!entry) other.ThrowIsNot(typeid(IPopupMenuItemData));
    return engine::Truncate(double(entry->priority()) - priority());
}

engine::BoxCollider* AbstractPopupMenuItem::collider() {
    return sceneObject() ? sceneObject()->Get<engine::BoxCollider>() : nullptr;
}

void AbstractPopupMenuItem::OnShow() {
    const engine::BoxCollider* box = collider();
    if (!box) return;
    _clicks = engine::WidgetListener::Get(box->sceneObject)->onClick.Add([this](SceneObject*) {
        const Ref<IPopupMenuItem> self = this;
        onClick.Raise(this);
    });
}

Ref<IPopupMenuItem> AbstractPopupMenuItemFactory::CreateMenuItem() {
    const Weak<SceneObject> copy = ResourceFacade::Instance().LoadTemplate(_templatePath);
    Ref<IPopupMenuItem> item = DoCreateMenuItem(copy);
    if (!item) ResourceFacade::Destroy(copy);
    return item;
}

void AbstractPopupMenuItemFactory::DestroyMenuItem(IPopupMenuItem& item) {
    const Weak<SceneObject> object = item.sceneObject();
    BeforeDestroyMenuItem(item);
    item.Dispose();
    ResourceFacade::Destroy(object);
}

Ref<IPopupMenuItem> PopupMenuItemPoolFacade::PopupMenuItemPool::Make() const {
    Ref<IPopupMenuItem> item = factory->CreateMenuItem();
    if (!item) throw std::runtime_error("the factory has made no menu item");
    Live(item->sceneObject()).transform->SetParent(anchor, engine::Keep::LocalPose);
    return item;
}

void PopupMenuItemPoolFacade::PopupMenuItemPool::Put(Ref<IPopupMenuItem> item) {
    const Weak<SceneObject> object = item->sceneObject();
    if (!object || std::ranges::count(idle, item) > 0) return;
    engine::Tween::KillTarget(object->transform);  // else its next menu would have it go on
    object->SetActive(false);
    object->transform->SetParent(anchor, engine::Keep::LocalPose);
    idle.push_back(std::move(item));
}

// Idle items go with their anchor when a scene ends.
Ref<IPopupMenuItem> PopupMenuItemPoolFacade::PopupMenuItemPool::Take() {
    while (!idle.empty()) {
        Ref<IPopupMenuItem> item = std::move(idle.front());
        idle.pop_front();
        if (item->sceneObject()) return item;
    }
    return Make();
}

Ref<PopupMenuItemPoolFacade::PopupMenuItemPool> PopupMenuItemPoolFacade::AddPool(int type,
                                                                                 Ref<IPopupMenuItemFactory> factory) {
    if (!factory) throw std::invalid_argument(fmt::format("menu items of type {} have no factory", type));
    const auto pool = MakeRef<PopupMenuItemPool>();
    pool->factory = std::move(factory);
    pool->anchor = _poolAnchor;
    return _pools[type] = pool;
}

void PopupMenuItemPoolFacade::PreWarmPool(int type, IPopupMenuItemFactory& factory, int preWarmCount) {
    if (_pools.contains(type)) return;
    const Ref<PopupMenuItemPool> pool = AddPool(type, &factory);
    for (int i = 0; i < preWarmCount; ++i) {
        const Ref<IPopupMenuItem> item = pool->Make();
        CommonUtil::ResetTransform(Live(item->sceneObject()).transform);
        pool->Put(item);
    }
}

Ref<IPopupMenuItem> PopupMenuItemPoolFacade::Spawn(IPopupMenuItemData& data) {
    const int type = data.type();
    const Ref<PopupMenuItemPool> pool = _pools.contains(type) ? _pools[type] : AddPool(type, data.factory());
    Ref<IPopupMenuItem> item = pool->Take();
    Live(item->sceneObject()).SetActive(true);
    item->set_data(&data);
    item->set_interactive(data.interactive());
    return item;
}

void PopupMenuItemPoolFacade::Recycle(IPopupMenuItem& item) {
    const int type = item.type();
    const auto found = _pools.find(type);
    if (found == _pools.end()) return engine::Log::Error(fmt::format("Item not registered! {}", type));
    Ref(found->second)->Put(&item);
}

void PopupMenuItemPoolFacade::Dispose() {
    for (const auto& [type, pool] : std::exchange(_pools, {})) {
        for (const Ref<IPopupMenuItem>& item : std::exchange(pool->idle, {}))
            engine::Guarded([&] { pool->factory->DestroyMenuItem(*item); });
    }
}

}  // namespace game
