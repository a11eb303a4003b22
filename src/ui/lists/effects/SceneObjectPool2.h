#pragma once

#include "collections/Singleton.h"
#include "engine/scene/SceneObject.h"
#include "foundation/components/UIFollowTarget.h"

#include <boost/unordered/unordered_flat_map.hpp>

#include <list>
#include <map>

namespace game::Ruskwood::Util {

// Lends out copies of templates, and takes them back instead of destroying them. They are pooled by a cache name, the
// template's own unless one is given. Main thread only; with a free copy at hand nothing is allocated.
class SceneObjectPool2 : public Object, public Singleton<SceneObjectPool2> {
public:
    static constexpr float DEATH_TIME = 600;  // real seconds

    static SceneObjectPool2& instance() { return Instance(); }

    // When none is free, `preAllocateCount` are made. The copy keeps its local pose, and whatever its last user left
    // on it. Null when no copy can be made.
    SceneObject* Spawn(SceneObject& source, int preAllocateCount = 1, bool autoActive = true,
                       std::string_view cacheName = {}, Transform* newParent = nullptr);
    SceneObject* SpawnEmptyGO(int preAllocateCount = 1, std::string_view cacheName = {},
                              Transform* newParent = nullptr);
    UIFollowTarget* SpawnUIFollowTarget(int preAllocateCount = 1);  // with both cameras, and without a target

    void Allocate(SceneObject& source, int count, std::string_view cacheName = {});  // ahead of use

    // Deactivates it. One that is back already is left alone, one that the pool didn't make is destroyed.
    void Recycle(SceneObject* go, bool moveToPoolParent = true);

    // Scripts call it regularly. It clears each name whose copies have all been back for DEATH_TIME.
    void Tick();

    // These destroy the copies that are out too.
    void Clear();
    void Clear(std::string_view cacheName);

    void LogUsingObject() const {}  // scripts call it

    // Made on first use. The UI's root lies in the effect layer, so it and the follow template throw without one.
    Transform* poolParent();
    Transform* uiPoolParent();
    SceneObject* emptyGOTemplate();
    SceneObject* uiFollowTemplate();

    int SpawnCount = 0;  // handed out and not given back

private:
    friend Singleton;
    struct GQueue;

    struct GPoolNode {
        Weak<SceneObject> object;
        int32_t id;
        GQueue* queue;
        bool used = false;
    };
    using Nodes = std::list<GPoolNode>;  // a node moves from list to list without being made anew

    struct GQueue {
        Nodes free, out;
        std::optional<int64_t> idleSince;  // RealTimer's milliseconds
    };

    SceneObjectPool2();

    GQueue& QueueOf(std::string_view name);
    Transform* RootFor(const SceneObject& object);
    SceneObject* Take(SceneObject& source, int preAllocateCount, std::string_view name);
    void ForgetDeadLoans(GQueue& queue, int64_t now);

    std::map<std::string, GQueue, std::less<>> _queues;
    boost::unordered_flat_map<int32_t, Nodes::iterator> _nodes;  // by the object's id
    int64_t _lastCheckTime;
    Weak<Transform> _poolParent, _uiPoolParent;
    Weak<SceneObject> _emptyTemplate, _followTemplate;

    BOOST_DESCRIBE_CLASS(SceneObjectPool2, (),
                         (DEATH_TIME, instance, Spawn, SpawnEmptyGO, SpawnUIFollowTarget, Allocate, Recycle, Tick,
                          (void())Clear, (void(std::string_view))Clear, LogUsingObject, poolParent, uiPoolParent,
                          emptyGOTemplate, uiFollowTemplate, SpawnCount),
                         (), ())
};

}  // namespace game::Ruskwood::Util

namespace game {
using Ruskwood::Util::SceneObjectPool2;
}
