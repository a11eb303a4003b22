#include "ChatFixture.h"

#include "chat/logic/ChatFacade.h"
#include "chat/records/ChatPlayerData.h"
#include "config/ClientConfig.h"
#include "engine/device/Deployment.h"
#include "foundation/threading/ThreadPool.h"
#include "foundation/threading/timers/RealTimer.h"
#include "net/chat/NetworkService.h"
#include "net/chat/ProtoDef.h"
#include "support/Tables.h"

namespace game {

ChatTest::ChatTest() {
    // Ahead of the server, which gives each line of a burst a second of its own.
    const auto now = std::chrono::system_clock::now() + std::chrono::minutes(30);
    RealTimer::Reset();
    ClientConfig::serverBaseTime = now.time_since_epoch() / std::chrono::seconds(1) * 1000;
    BecomePlayer(ann);
    support::SetTexts(R"(chat.system.playername = System
chat.system.promote = {1} made {0} {2}
chat.alliance.invite.msg = {0} invites to {1}
chat.allianceinvite.tips = From {0}
chat.report.attack.success = Beat {0}
chat.report.defender.fail = Lost to {0}
chat.bookmark.message = See {0}
collect_pos_k_x_y = K{0} X{1} Y{2}
chat.friend.mytype = Friends
rank = Officer
notice = {0} won{1}
17004 = Not allowed
)");
}

ChatTest::~ChatTest() {
    EndEngine();
    ThreadPool::Close();
    Singletons::EndAll();
}

void ChatTest::BecomePlayer(int64_t uid, std::string name, int64_t alliance) {
    ChatPlayerData::Init(1, uid, alliance, std::move(name), "7", alliance ? "OAK" : "", "secret token", "1.2", "pt");
}

void ChatTest::Restart() {
    Singletons::EndAll();
    RestartEngine();
    BecomePlayer(ann);
}

Ref<Protocol::ChatInfo> ChatTest::Info(int type, int64_t from, int64_t time, std::string text, std::string source) {
    auto info = MakeRef<Protocol::ChatInfo>();
    info->Type = type;
    info->FromUid = from;
    info->FromName = "Sender";
    info->Time = time;
    info->Message = std::move(text);
    info->Source = std::move(source);
    return info;
}

Ref<engine::List> ChatTest::LinesOf(int64_t key) {
    return Cache().GetChatListByType(key, ChatAllianceShowType::Nomal);
}

std::vector<std::string> ChatTest::TextsOf(int64_t key) {
    std::vector<std::string> texts;
    for (const Ref<engine::List> lines = LinesOf(key); const Value& line : lines->items)
        texts.push_back(LineOf(line).Src_msg());
    return texts;
}

const std::vector<Value>& ChatTest::Hear(std::string_view message) {
    std::vector<Value>& heard = _heard.emplace_back();
    _subscriptions.push_back(
        engine::Dispatcher::Add(message, [&heard](const auto& sent) { heard.push_back(sent.data); }));
    return heard;
}

ChatServerTest::ChatServerTest() {
    engine::Deployment::Set(ChatManager::hostSetting, "127.0.0.1");
    ChatManager::CHAT_PORT = server.Port();
}

void ChatServerTest::Start() {
    ChatFacade::instance().InitChatContext();
    ChatFacade::instance().ConnectToChatServer();
}

void ChatServerTest::LogIn() {
    Start();
    ASSERT_TRUE(StepUntil([] { return Chat().isConnect; }));
    Settle();
}

void ChatServerTest::RoundTrip(GameBase::NetClient& client) {
    const auto answered = std::make_shared<bool>();
    client.Send(ProtoDef::CHAT_REPORT, nullptr, [answered](bool, const auto&) { *answered = true; });
    ASSERT_TRUE(StepUntil([&] { return *answered; }));
}

void ChatServerTest::Settle() {
    for (int round = 0; round < 3; ++round) {
        if (bobsLink) RoundTrip(*bobsLink);
        RoundTrip(*GameBase::NetworkService::ChatClient());
    }
}

void ChatServerTest::Say(int64_t key, std::string_view text) {
    Chat().CurrentTypeId = key;
    Chat().SendMessage(text, false);
    Settle();
}

void ChatServerTest::Push(int command, const Ref<Chat::MessageBase>& body, int status) {
    server.Push(ChatPlayerData::Current().GameUid, command, loopback::Encoded(*body), status);
    Settle();
}

void ChatServerTest::BobLogsIn(int64_t alliance) {
    bobsLink = GameBase::NetworkService::CreateClient(2);
    bobsLink->Register(
        [this](const GameBase::Packet& packet) {
            if (packet._PacketCmdID >= ProtoDef::PUSH_WORLD_MESSAGE) bobsPushes.push_back(packet);
        },
        {});
    bobsLink->Connect("127.0.0.1", server.Port());
    const auto login = MakeRef<Protocol::ChatLoginReq>();
    login->Uid = bob;
    login->Name = "Bob";
    login->Ico = "2";
    login->AllianceId = alliance;
    login->Pftoken = "his token";
    BobSends(ProtoDef::CHAT_LOGIN, login);
}

void ChatServerTest::BobSends(int command, Ref<Chat::MessageBase> request) {
    bobsLink->Send(command, std::move(request));
    Settle();
}

}  // namespace game
