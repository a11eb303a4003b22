/*
 * Answers requests for sprites by pack name and path, loading each pack when it is first needed.
 * The manager keeps one MapSpritePool per name and passes requests on to it. A pool answers at
 * once if it has its pack. Otherwise it queues the request, starts a load unless one is running,
 * and works through the queue in OnResourceLoaded.
 */
#include "map/framework/pools/MapSpriteManager.h"

#include "engine/core/Log.h"
#include "engine/core/types/Shape.h"
#include "engine/scene/SceneObject.h"
#include "foundation/log/OutputLogger.h"
#include "resources/ResourceManager.h"

#include <list>

namespace game {

// One pack, and the requests that wait for it.
class MapSpritePool : public Object {
public:
    using Callback = MapSpriteManager::Callback;

    explicit MapSpritePool(std::string_view name) : _name(name) {}

    Subscription Load(std::string_view path, Callback callback) {
        if (!callback) return {};
        if (!_pack && !_loading) StartLoad();
        // Tested again after StartLoad: should the load finish inside that call, the flag is
        // already down and the request is answered below instead of waiting for nothing.
        if (_loading) {
            AsyncRequest& request = _requests.emplace_back(AsyncRequest{std::string(path), callback, {}});
            return request.answer.Add(std::move(callback));
        }
        if (const Ref<SingleSpriteInfo> info = Find(path)) callback(*info);
        return {};
    }

    void Unload(const Callback& callback) {
        // Only the first match goes: of waiting callbacks A, B, A, an Unload of A leaves B, A.
        const auto found = std::ranges::find_if(
            _requests, [&](const AsyncRequest& request) { return engine::SameCallback(request.callback, callback); });
        std::list<AsyncRequest> dropped;  // ends last: what it holds may come back here
        if (found != _requests.end()) dropped.splice(dropped.end(), _requests, found);
    }

private:
    struct AsyncRequest {
        std::string path;
        Callback callback;  // to be recognised by
        Event<SingleSpriteInfo&> answer;
    };

    SingleSpriteInfo* Find(std::string_view path) const { return _pack ? _pack->GetSprite(path) : nullptr; }

    void StartLoad() {
        // Set before LoadAsync, because OnResourceLoaded clears it and may run before that call
        // returns.
        _loading = true;
        // The weak reference lets a load that outlives the pool arrive without effect.
        const auto loaded = [self = Weak(this)](Resource& resource) {
            if (self) self->OnResourceLoaded(resource);
        };
        ResourceManager::Instance().LoadAsync(_name, ResourceType::Template, loaded, true);
    }

    void OnResourceLoaded(Resource& resource) {
        const auto* holder = dynamic_cast<SceneObject*>(resource.Asset.Get());
        _pack = holder ? holder->Get<AdvancedEngineSpritePack>() : nullptr;
        // Pack and flag are settled before any callback runs, so a Load made from inside one is
        // answered directly. After a failure both are empty, which lets the next Load try again.
        _loading = false;
        if (!_pack) {
            _requests.clear();
            ResourceManager::Instance().Unload(resource);
            return OutputLogger::Error("there is no sprite pack \"" + _name + "\"");
        }
        while (!_requests.empty()) {
            // Taken off the list before it is answered, since the callback may call Load or Unload
            // and change the list.
            const AsyncRequest request = std::move(_requests.front());
            _requests.pop_front();
            if (const Ref<SingleSpriteInfo> info = Find(request.path)) {
                engine::Guarded([&] { request.answer.Raise(*info); });
            }
        }
    }

    const std::string _name;
    Weak<AdvancedEngineSpritePack> _pack;
    bool _loading = false;
    std::list<AsyncRequest> _requests;
};

MapSpriteManager::MapSpriteManager() = default;
MapSpriteManager::~MapSpriteManager() = default;

Subscription MapSpriteManager::Request(std::string_view pack, std::string_view path, Callback callback) {
    auto place = _pools.find(pack);
    if (place == _pools.end()) place = _pools.emplace(pack, MakeRef<MapSpritePool>(pack)).first;
    return place->second->Load(path, std::move(callback));
}

void MapSpriteManager::Load(std::string_view pack, std::string_view path, Callback callback) {
    // Without Keep the returned Subscription would end here, and the request with it.
    Request(pack, path, std::move(callback)).Keep();
}

void MapSpriteManager::Unload(std::string_view pack, const Callback& callback) {
    if (const auto found = _pools.find(pack); found != _pools.end()) found->second->Unload(callback);
}

}  // namespace game
