#pragma once

#include "engine/scene/Component.h"
#include "net/chat/NetClient.h"

namespace game::GameBase {

// Owns the chat's clients: updates each once per frame, then ticks engine::Heartbeat. Its end disconnects them.
class NetworkService : public Component {
public:
    // The one in the scene, or else a new one on an object of its own.
    static NetworkService& instance();

    static Ref<NetClient> CreateClient(int id);
    static void RemoveClient(NetClient* client);  // leaves it connected

    // The client with id 1; null before it is made.
    static NetClient* ChatClient();

private:
    void OnFrame() override;
    void OnDestroyed() override;

    std::vector<Ref<NetClient>> _clients;

    BOOST_DESCRIBE_CLASS(NetworkService, (Component), (instance, CreateClient, RemoveClient, ChatClient), (), ())
};

}  // namespace game::GameBase
