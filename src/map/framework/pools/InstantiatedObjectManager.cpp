#include "map/framework/pools/InstantiatedObjectManager.h"

#include "engine/scene/World.h"
#include "foundation/scene/Live.h"
#include "resources/ResourceManager.h"

#include <deque>

namespace game {

// The instances of one template. Every load takes a reference to the resource and completes once: the first that finds
// requests keeps its reference, the others give theirs back unless the type is Always.
class InstantiatedObjectPool {
public:
    InstantiatedObjectPool(InstantiatedObjectManager& manager, std::string_view name, InstantiatedCachedType type)
        : _manager(manager), _path(std::string(TEMPLATE_PATH).append(name)), _type(type) {}

    bool HasTemplate() const { return _template.Get() != nullptr; }

    void Load(uint32_t ticket, bool async) {
        _waiting.push_back(ticket);
        const auto loaded = [this, manager = Weak(&_manager)](Resource& resource) {
            if (manager) OnResourceLoaded(resource);
        };
        if (async) {
            ResourceManager::Instance().LoadAsync(_path, ResourceType::Template, loaded);
        } else {
            ResourceManager::Instance().LoadOptimize(_path, ResourceType::Template, loaded);
        }
    }

    SceneObject* Instantiate() {
        SceneObject* instance = TakeFree();
        if (!instance) instance = engine::World::Copy(*_template);
        _manager._handedOut[instance->Id()] = this;
        ++_outCount;
        return instance;
    }

    void Recycle(SceneObject* instance) {
        --_outCount;
        if (_type == InstantiatedCachedType::Never) {
            engine::World::Destroy(instance);
            return ReleaseIfUnused();
        }
        if (!instance) return;
        if (_type == InstantiatedCachedType::Always) _manager._root.Park(*instance);
        _free.emplace_back(instance);
    }

private:
    SceneObject* TakeFree() {
        while (!_free.empty()) {
            const Weak<SceneObject> instance = std::move(_free.back());
            _free.pop_back();
            if (instance) CacheRoot::Detach(*instance);
            if (instance) return instance;
        }
        return nullptr;
    }

    void OnResourceLoaded(Resource& resource) {
        std::erase_if(_waiting, [&](uint32_t ticket) { return !_manager._requests.contains(ticket); });
        auto* loaded = dynamic_cast<SceneObject*>(resource.Asset.Get());
        if (loaded && (_type == InstantiatedCachedType::Always || (!HasTemplate() && !_waiting.empty()))) {
            _resource = &resource;
            _template = loaded;
        } else {
            ResourceManager::Instance().Unload(resource);
        }
        Deliver();
    }

    // A callback may ask again, cancel, recycle or throw.
    void Deliver() {
        std::deque<uint32_t> due = std::exchange(_waiting, {});
        ++_outCount;  // keeps the template for the later ones
        try {
            while (!due.empty()) {
                const uint32_t ticket = due.front();
                due.pop_front();
                Answer(ticket);
            }
        } catch (...) {
            _waiting.insert(_waiting.begin(), due.begin(), due.end());
            --_outCount;
            throw;
        }
        --_outCount;
        if (_type == InstantiatedCachedType::Never) ReleaseIfUnused();
    }

    void Answer(uint32_t ticket) {
        const auto found = _manager._requests.find(ticket);
        if (found == _manager._requests.end()) return;
        const InstantiatedObjectManager::Callback callback = std::move(found->second.callback);
        _manager._requests.erase(found);
        callback(HasTemplate() ? Instantiate() : nullptr);
    }

    void ReleaseIfUnused() {
        if (_outCount > 0 || !_resource) return;
        _template = nullptr;
        const Ref<Resource> resource = std::exchange(_resource, nullptr);
        if (ResourceManager::HasInstance()) ResourceManager::Instance().Unload(*resource);
    }

    InstantiatedObjectManager& _manager;
    const std::string _path;
    const InstantiatedCachedType _type;
    Ref<Resource> _resource;
    Weak<SceneObject> _template;
    std::vector<Weak<SceneObject>> _free;
    std::deque<uint32_t> _waiting;  // tickets in the order of asking, cancelled ones among them
    int _outCount = 0;
};

InstantiatedObjectManager::InstantiatedObjectManager() = default;

InstantiatedObjectManager::~InstantiatedObjectManager() {
    ExpireWeaks();  // a callback that ends here may hold a lease
}

uint32_t InstantiatedObjectManager::Get(std::string_view name, Callback callback, InstantiatedCachedType type,
                                        bool async) {
    if (!callback) throw std::invalid_argument("the instance of \"" + std::string(name) + "\" has no receiver");
    return Ask(name, {std::move(callback)}, type, async);
}

void InstantiatedObjectManager::Cache(std::string_view name) {
    const auto park = [this](SceneObject* instance) {
        if (instance) Recycle(instance);
    };
    Ask(name, {park, false}, InstantiatedCachedType::Always, true);
}

uint32_t InstantiatedObjectManager::Ask(std::string_view name, Request request, InstantiatedCachedType type,
                                        bool async) {
    auto place = _pools.find(name);
    if (place == _pools.end()) {
        place = _pools.emplace(name, std::make_unique<InstantiatedObjectPool>(*this, name, type)).first;
    }
    InstantiatedObjectPool& pool = *place->second;
    if (pool.HasTemplate()) {
        request.callback(pool.Instantiate());
        return INVAILD_TICKET;
    }
    const uint32_t ticket = NextTicket();
    _requests.emplace(ticket, std::move(request));
    pool.Load(ticket, async);
    return _requests.contains(ticket) ? ticket : INVAILD_TICKET;
}

uint32_t InstantiatedObjectManager::NextTicket() {
    do {
        ++_lastTicket;
    } while (_lastTicket == INVAILD_TICKET || _requests.contains(_lastTicket));
    return _lastTicket;
}

void InstantiatedObjectManager::Unreqest(uint32_t ticket) {
    const auto found = _requests.find(ticket);
    if (found == _requests.end() || !found->second.cancellable) return;
    const Callback dropped = std::move(found->second.callback);  // ends last: what it holds may come back here
    _requests.erase(found);
}

void InstantiatedObjectManager::Recycle(SceneObject* instance) {
    if (instance && TakeBack(instance->Id(), IsMissing(instance) ? nullptr : instance)) return;
    throw std::invalid_argument("SceneNode is not exited.");
}

bool InstantiatedObjectManager::TakeBack(int32_t id, SceneObject* instance) {
    const auto found = _handedOut.find(id);
    if (found == _handedOut.end()) return false;
    InstantiatedObjectPool& pool = *found->second;
    _handedOut.erase(found);
    pool.Recycle(instance);
    return true;
}

}  // namespace game
