#pragma once

#include "chat/logic/ChatManager.h"
#include "loopback/chat/SampleChat.h"
#include "net/chat/NetClient.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

#include <list>

namespace game {

// A player, Ann, who hasn't started the chat yet, and a few texts.
class ChatTest : public support::OwnContentTest {
protected:
    static constexpr int64_t ann = 100 << 12 | 1;
    static constexpr int64_t bob = 101 << 12 | 7;

    ChatTest();
    ~ChatTest() override;

    static void BecomePlayer(int64_t uid, std::string name = "Ann", int64_t alliance = 1);
    void Restart();  // of the application, as Ann

    static ChatManager& Chat() { return ChatManager::instance(); }
    static ChatCache& Cache() { return ChatCache::instance(); }
    static Ref<Protocol::ChatInfo> Info(int type, int64_t from, int64_t time, std::string text = "text",
                                        std::string source = "en");

    // The cached lines, newest first.
    static Ref<engine::List> LinesOf(int64_t key);
    static ChatVO& Newest(int64_t key) { return LineOf(LinesOf(key)->items.at(0)); }
    static std::vector<std::string> TextsOf(int64_t key);

    // The data of each such dispatcher message from now on.
    const std::vector<Value>& Hear(std::string_view message);

    support::LogCapture log;

private:
    std::list<std::vector<Value>> _heard;
    std::vector<Subscription> _subscriptions;
};

// With a server.
class ChatServerTest : public ChatTest {
protected:
    ChatServerTest();

    void Start();  // as the scripts do
    void LogIn();

    // Until all that is under way, and what follows from it, has been handled.
    void Settle();

    void Say(int64_t key, std::string_view text);
    void Push(int command, const Ref<Chat::MessageBase>& body, int status = 0);

    template <class Request>
    Request LastRequest(int command) const {
        Request request;
        GameBase::NetObjDecoder::DeSerialize(server.RequestsFor(command).at(server.RequestsFor(command).size() - 1),
                                             request);
        return request;
    }

    // Bob, on a link of his own.
    void BobLogsIn(int64_t alliance = 1);
    void BobSends(int command, Ref<Chat::MessageBase> request);
    Ref<GameBase::NetClient> bobsLink;
    std::vector<GameBase::Packet> bobsPushes;

    loopback::SampleChat server{loopback::SampleChat::Manner::Quiet};

private:
    void RoundTrip(GameBase::NetClient& client);
};

}  // namespace game
