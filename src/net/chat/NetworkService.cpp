#include "net/chat/NetworkService.h"

#include "engine/notify/Dispatcher.h"
#include "engine/scene/World.h"

namespace game::GameBase {

constexpr int chatClientId = 1;

NetworkService& NetworkService::instance() {
    static Weak<NetworkService> service;
    if (!service) service = engine::World::FindFirst<NetworkService>();
    if (!service) service = engine::World::Create("NetworkService")->Add<NetworkService>();
    return *service;
}

Ref<NetClient> NetworkService::CreateClient(int id) {
    return instance()._clients.emplace_back(MakeRef<NetClient>(id));
}

void NetworkService::RemoveClient(NetClient* client) {
    std::erase(instance()._clients, client);
}

NetClient* NetworkService::ChatClient() {
    for (const Ref<NetClient>& client : instance()._clients) {
        if (client->id == chatClientId) return client.Get();
    }
    return nullptr;
}

// By index, since a client's callbacks may add and remove clients.
void NetworkService::OnFrame() {
    for (size_t i = 0; i < _clients.size(); ++i) _clients[i]->Update();
    engine::Heartbeat::Tick();
}

void NetworkService::OnDestroyed() {
    for (const Ref<NetClient>& client : std::exchange(_clients, {})) client->OnDestroy();
}

}  // namespace game::GameBase
