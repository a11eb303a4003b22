#pragma once

#include "collections/Singleton.h"
#include "engine/notify/Facade.h"
#include "foundation/Engine.h"

#include <list>
#include <unordered_map>

namespace game {

// The game's one notification facade; from its first use on, Facade::Global() is this. It can hold notifications back,
// and then keeps one per name. Any thread may ask for the instance; all else belongs to the main thread.
class ApplicationFacade : public engine::Facade, public Singleton<ApplicationFacade> {
public:
    // Emptied and reused once it is delivered, so observers copy what they want to keep. Any thread.
    class PooledNotification : public engine::Notification {
    public:
        static Ref<PooledNotification> Allocate(const std::string& name, const Value& body, const std::string& type);
        void Dispose() override;

    private:
        bool _free = false;
    };

    static ApplicationFacade& instance() { return Instance(); }
    ~ApplicationFacade() override;

    using Facade::SendNotification;
    void SendNotification(const std::string& name, const Value& body, const std::string& type) override;
    void NotifyObservers(Ref<engine::Notification> notification) override;

    // While it is on, nothing is delivered. A name that is sent again keeps its first type, and takes the new body and
    // the last place. Switching it off delivers all that waits; there an observer's exception is only logged.
    bool cachedNotification() const { return _caching; }
    void SetCachedNotification(bool caching);

    // Switches caching off and drops what waits.
    void ResetCache();

private:
    friend Singleton;
    using Queue = std::list<Ref<engine::Notification>>;

    ApplicationFacade() { SetGlobal(this); }

    bool _caching = false;
    Queue _cached;
    std::unordered_map<std::string, Queue::iterator> _cachedByName;
    Queue _flushing;  // apart from _cached, since an observer may switch caching on again

    BOOST_DESCRIBE_CLASS(ApplicationFacade, (engine::Facade),
                         (instance, cachedNotification, SetCachedNotification, ResetCache), (), ())
};

}  // namespace game
