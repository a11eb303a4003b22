#pragma once

#include "map/framework/pools/SceneObjectPool.h"

#include <boost/unordered/unordered_flat_map.hpp>

#include <map>

namespace game {

// What becomes of an instance that is given back.
//   Always   it is parked under a hidden root
//   Never    it is destroyed, and the template is released with the last one
//   Time     it waits where its user left it; there is no timer
BOOST_DEFINE_ENUM_CLASS(InstantiatedCachedType, Always, Never, Time)

class InstantiatedObjectPool;

// Hands out instances of object templates by name, and takes them back. Native code goes through an InstanceLease.
// Main thread only.
class InstantiatedObjectManager : public Object, public Singleton<InstantiatedObjectManager> {
public:
    using Callback = std::function<void(SceneObject* instance)>;

    static constexpr uint32_t INVAILD_TICKET = 0;

    static InstantiatedObjectManager& instance() { return Instance(); }
    ~InstantiatedObjectManager() override;

    // The callback runs once, with an instance without parent or, when there is no such template, with null. Where that
    // is inside the call, the result is INVAILD_TICKET. The first caller of a name decides its type.
    //
    // An instance that was used before has the pose and the active flag with which it came back.
    uint32_t Get(std::string_view name, Callback callback, InstantiatedCachedType type = InstantiatedCachedType::Always,
                 bool async = true);

    // Its callback is never called; the load goes on.
    void Unreqest(uint32_t ticket);

    // Throws for one that isn't handed out.
    void Recycle(SceneObject* instance);

    // Loads the template and parks one instance.
    void Cache(std::string_view name);

    // What has yet to come back, and the requests that wait.
    int HandedOutCount() const { return static_cast<int>(_handedOut.size()); }
    int PendingCount() const { return static_cast<int>(_requests.size()); }

private:
    friend Singleton;
    friend class InstanceLease;
    friend class InstantiatedObjectPool;

    struct Request {
        Callback callback;
        bool cancellable = true;
    };

    InstantiatedObjectManager();

    uint32_t Ask(std::string_view name, Request request, InstantiatedCachedType type, bool async);
    uint32_t NextTicket();
    bool TakeBack(int32_t id, SceneObject* instance);  // null: it was destroyed while it was out

    std::map<std::string, std::unique_ptr<InstantiatedObjectPool>, std::less<>> _pools;
    boost::unordered_flat_map<int32_t, InstantiatedObjectPool*> _handedOut;  // by the instance's id
    boost::unordered_flat_map<uint32_t, Request> _requests;                  // by ticket
    uint32_t _lastTicket = INVAILD_TICKET;
    CacheRoot _root{"Cached Instantiated Objects"};

    BOOST_DESCRIBE_CLASS(InstantiatedObjectManager, (),
                         (INVAILD_TICKET, instance, Get, Unreqest, Recycle, Cache, HandedOutCount, PendingCount), (),
                         ())
};

}  // namespace game
