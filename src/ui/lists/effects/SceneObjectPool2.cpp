/*
 * Lends scene objects by cache name and keeps them for the next borrower. Each name has a queue
 * with a list of free copies and a list of those that are out; an index from object id to list
 * node lets a returned object find its queue. Spawn takes the first free copy, making some when
 * there are none, then moves and activates it; Recycle deactivates it and puts it at the end of
 * the free list. Tick drops queues that have been idle too long. Moving or switching an object can
 * run components that call back into the pool, so objects are held weakly and looked up again
 * afterwards.
 */
#include "ui/lists/effects/SceneObjectPool2.h"

#include "engine/core/Log.h"
#include "engine/scene/World.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/scene/Live.h"
#include "foundation/threading/timers/RealTimer.h"
#include "resources/AssetLease.h"
#include "ui/root/UIContainer.h"

namespace game::Ruskwood::Util {

using engine::Keep;
using engine::Log;
using engine::World;

namespace {

// With DEATH_TIME at 600 s, a queue goes at the first check after that: some ten seconds late at
// most, if Tick is called often.
constexpr int64_t idleCheckMilliseconds = 10'000;
constexpr int mostRetries = 50;

SceneObject* MakeInactive(std::string name, Transform* parent) {
    SceneObject* object = World::Create(std::move(name));
    object->SetActive(false);
    object->transform->SetParent(parent, Keep::LocalPose);
    return object;
}

// Null when the template can't be loaded. The lease lasts until the function returns, so the
// template is held while Spawn copies it.
SceneObject* SpawnByPath(std::string_view templatePath, int preAllocateCount, Transform* newParent) {
    const AssetLease source(ResourceFacade::Instance().LoadTemplateWithoutInstantiate(templatePath));
    return source ? SceneObjectPool2::Instance().Spawn(*source, preAllocateCount, true, {}, newParent) : nullptr;
}
// The variable exists for its initialiser, which puts the function into CommonUtil's hook while
// the program's statics are set up.
[[maybe_unused]] const auto poolForCommonUtil = CommonUtil::spawnByPath = SpawnByPath;

}  // namespace

SceneObjectPool2::SceneObjectPool2() : _lastCheckTime(RealTimer::elapsedMilliseconds()) {}

SceneObject* SceneObjectPool2::Spawn(SceneObject& source, int preAllocateCount, bool autoActive,
                                     std::string_view cacheName, Transform* newParent) {
    // A count of zero or less still makes one copy. The reference is weak because the steps below
    // can run code that destroys the object; the caller then gets null.
    const Weak<SceneObject> object =
        Take(source, std::max(preAllocateCount, 1), cacheName.empty() ? std::string_view(source.name) : cacheName);
    if (!object) return nullptr;
    ++SpawnCount;
    // Moved while still inactive, so what runs on activation finds it under its new parent.
    if (newParent) object->transform->SetParent(newParent, Keep::LocalPose);
    if (object && autoActive) object->SetActive(true);
    return object;
}

// Without a cache name these are pooled under the template's name, "EmptyParent".
SceneObject* SceneObjectPool2::SpawnEmptyGO(int preAllocateCount, std::string_view cacheName, Transform* newParent) {
    return Spawn(*emptyGOTemplate(), preAllocateCount, true, cacheName, newParent);
}

UIFollowTarget* SceneObjectPool2::SpawnUIFollowTarget(int preAllocateCount) {
    // A missing object or component throws here. The marker may still have its last user's target,
    // so all three fields are set each time.
    UIFollowTarget& marker = Live(Live(Spawn(*uiFollowTemplate(), preAllocateCount)).Get<UIFollowTarget>());
    marker.target = nullptr;
    marker.gameCamera = UIContainer::mainCamera();
    marker.uiCamera = UIContainer::uiCamera;
    return &marker;
}

// A copy's components run when it is made and moved, and may use the pool: no queue is held across that.
void SceneObjectPool2::Allocate(SceneObject& source, int count, std::string_view cacheName) {
    // A copy, as the view may point into a string that the components run below change or free.
    const std::string name(cacheName.empty() ? std::string_view(source.name) : cacheName);
    for (int i = 0; i < count; ++i) {
        const Weak<SceneObject> copy = dynamic_cast<SceneObject*>(ResourceFacade::Instantiate(source));
        // Switching it off can destroy it too, hence the second test. A copy that fails is
        // skipped, so fewer than `count` may be added.
        if (copy) copy->SetActive(false);
        if (!copy) continue;
        // RootFor chooses by layer, so the layer has to be set first.
        copy->layer = source.layer;
        copy->transform->SetParent(RootFor(*copy), Keep::LocalPose);
        GQueue& queue = QueueOf(name);
        // The stored iterator stays valid when the node is spliced from one list to another, so
        // lending and returning needn't touch the index.
        _nodes[copy->Id()] = queue.free.insert(queue.free.end(), {copy, copy->Id(), &queue});
    }
}

// Each pass looks at the first free copy and drops it if it was destroyed meanwhile. With five
// dead copies ahead of a live one, the sixth pass returns the live one, and only the first of the
// five is logged.
SceneObject* SceneObjectPool2::Take(SceneObject& source, int preAllocateCount, std::string_view name) {
    for (int retries = 0; retries <= mostRetries; ++retries) {
        if (QueueOf(name).free.empty()) Allocate(source, preAllocateCount, name);
        if (QueueOf(name).free.empty()) {
            // One more attempt, for a single copy. If that fails as well, Take gives up at once
            // instead of using its other retries.
            Log::Error(fmt::format("The pool could make no object for {}", name));
            Allocate(source, 1, name);
        }
        GQueue& queue = QueueOf(name);
        if (queue.free.empty()) return nullptr;

        GPoolNode& node = queue.free.front();
        if (node.object) {
            node.used = true;
            // A queue with a copy out isn't idle, however long the loan lasts.
            queue.idleSince.reset();
            queue.out.splice(queue.out.end(), queue.free, queue.free.begin());
            return node.object;
        }
        // `node` lies in the list, so its id must be read before pop_front destroys it.
        _nodes.erase(node.id);
        queue.free.pop_front();
        if (retries == 0)
            Log::Error(fmt::format("A pooled object was destroyed: {} templateName:{}", name, source.name));
    }
    return nullptr;
}

void SceneObjectPool2::Recycle(SceneObject* go, bool moveToPoolParent) {
    if (IsMissing(go)) return;
    const int32_t id = go->Id();
    auto found = _nodes.find(id);
    if (found == _nodes.end()) return World::Destroy(go);
    // The flag is cleared before the object is switched off. A second Recycle, even one called by
    // the object's own components during that, stops here and SpawnCount drops only once.
    if (!std::exchange(found->second->used, false)) return;
    --SpawnCount;

    const Weak<SceneObject> object = go;
    object->SetActive(false);
    if (object && moveToPoolParent) object->transform->SetParent(RootFor(*object), Keep::LocalPose);

    // The calls above may have cleared the pool or added to the index, which invalidates iterators
    // of a flat map; so the node is looked up again.
    if (found = _nodes.find(id); found == _nodes.end()) return;
    GQueue& queue = *found->second->queue;
    queue.free.splice(queue.free.end(), queue.out, found->second);
    // The idle time starts when the last copy comes back. Copies allocated ahead and never lent
    // have no start time, so Tick leaves their queue alone.
    if (queue.out.empty()) queue.idleSince = RealTimer::elapsedMilliseconds();
}

void SceneObjectPool2::Tick() {
    const int64_t now = RealTimer::elapsedMilliseconds();
    if (now - _lastCheckTime <= idleCheckMilliseconds) return;
    _lastCheckTime = now;

    // Names are gathered first because Clear erases from the map that the loop walks. A queue with
    // no nodes at all, as QueueOf leaves when no copy could be made, goes without waiting.
    std::vector<std::string> due;
    for (auto& [name, queue] : _queues) {
        ForgetDeadLoans(queue, now);
        const bool isEmpty = queue.free.empty() && queue.out.empty();
        if (isEmpty || (queue.idleSince && now - *queue.idleSince > int64_t(DEATH_TIME) * 1000)) due.push_back(name);
    }
    for (const std::string& name : due) Clear(name);
}

// What was destroyed while it was out never comes back, and would keep its queue for ever.
void SceneObjectPool2::ForgetDeadLoans(GQueue& queue, int64_t now) {
    const size_t dead = queue.out.remove_if([this](const GPoolNode& node) {
        if (!node.object) _nodes.erase(node.id);
        return !node.object;
    });
    // No Recycle will come for the dead, so the idle time has to start here if they were the last
    // ones out.
    if (dead > 0 && queue.out.empty()) queue.idleSince = now;
}

void SceneObjectPool2::Clear() {
    // Index and queues are emptied before the first object is destroyed. A component that calls
    // the pool meanwhile finds it empty and can't change the lists being walked.
    _nodes.clear();
    for (auto& [name, queue] : std::exchange(_queues, {})) {
        queue.free.splice(queue.free.end(), queue.out);
        for (const GPoolNode& node : queue.free) {
            if (!node.object) Log::Error(name + " recycle error");
            ResourceFacade::Destroy(node.object);
        }
    }
}

void SceneObjectPool2::Clear(std::string_view cacheName) {
    const auto found = _queues.find(cacheName);
    if (found == _queues.end()) return;
    Nodes nodes = std::move(found->second.free);
    nodes.splice(nodes.end(), found->second.out);
    _queues.erase(found);
    // A loop of its own: all ids must be gone before the first Destroy, or a nested Recycle could
    // reach a node of a queue that no longer exists.
    for (const GPoolNode& node : nodes) _nodes.erase(node.id);
    for (const GPoolNode& node : nodes) {
        if (!node.object) Log::Error(fmt::format("{} recycle error", node.id));
        ResourceFacade::Destroy(node.object);
    }
}

// Makes an empty queue for a new name. The lookup compares views, so a string is built only in
// that case. The reference holds until that name is cleared.
SceneObjectPool2::GQueue& SceneObjectPool2::QueueOf(std::string_view name) {
    const auto found = _queues.find(name);
    return found != _queues.end() ? found->second : _queues[std::string(name)];
}

Transform* SceneObjectPool2::RootFor(const SceneObject& object) {
    // The layer is tested first, since uiPoolParent throws without one; everything then goes to
    // the common root.
    const bool isUi = UIContainer::effectLayer && object.layer == uiPoolParent()->sceneObject->layer;
    return isUi ? uiPoolParent() : poolParent();
}

// The root is held weakly: if it gets destroyed, the next call makes another. The same goes for
// the UI root and both templates.
Transform* SceneObjectPool2::poolParent() {
    if (!_poolParent) {
        SceneObject* root = World::Create("[Pool]");
        World::KeepAcrossScenes(*root);
        _poolParent = root->transform;
    }
    return _poolParent;
}

Transform* SceneObjectPool2::uiPoolParent() {
    if (!_uiPoolParent) {
        const engine::Panel& layer = Live(UIContainer::effectLayer.Get());
        SceneObject* root = World::Create("[UIPool]");
        root->layer = layer.sceneObject->layer;
        root->transform->SetParent(layer.transform, Keep::LocalPose);
        _uiPoolParent = root->transform;
    }
    return _uiPoolParent;
}

SceneObject* SceneObjectPool2::emptyGOTemplate() {
    if (!_emptyTemplate) _emptyTemplate = MakeInactive("EmptyParent", poolParent());
    return _emptyTemplate;
}

SceneObject* SceneObjectPool2::uiFollowTemplate() {
    if (!_followTemplate) {
        _followTemplate = MakeInactive("UIFollowParent", uiPoolParent());
        _followTemplate->Add<UIFollowTarget>();
    }
    return _followTemplate;
}

}  // namespace game::Ruskwood::Util
