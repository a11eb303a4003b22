#pragma once

#include "collections/Singleton.h"
#include "foundation/Engine.h"

namespace game {

// How scripts start the chat: ChatPlayerData::Init, InitChatContext, ConnectToChatServer.
class ChatFacade : public Object, public Singleton<ChatFacade> {
public:
    static ChatFacade& instance() { return Instance(); }

    // Again after a change of account, when it loads that player's translations.
    void InitChatContext();

    // Once is enough: from then on the link keeps itself up.
    void ConnectToChatServer();

private:
    friend Singleton;
    ChatFacade() = default;

    BOOST_DESCRIBE_CLASS(ChatFacade, (), (instance, InitChatContext, ConnectToChatServer), (), ())
};

}  // namespace game
