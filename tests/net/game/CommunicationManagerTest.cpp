#include "GameFixture.h"

#include "engine/notify/Facade.h"
#include "engine/time/Clock.h"
#include "foundation/io/LZ4Stream.h"
#include "net/game/codec/DefaultCommunicationMessageFactory.h"
#include "net/game/codec/GameFrame.h"
#include "support/LogCapture.h"

namespace game::net_test {
namespace {

using namespace Communication;
using namespace std::string_view_literals;
using loopback::GameFrame;
using testing::ElementsAre;

struct ListChannel : IChannel {
    void TryConnect() override {}
    void SendMessage(const IRequestPacket& packet) override { sent.push_back(engine::ToBytes(packet.GetData())); }
    void HandleReceiveMsgs() override {}
    std::optional<IResponsePacket> PopHandleMsg() override { return arrived.Pop(); }

    std::vector<Bytes> sent;
    net::MessageQueue<IResponsePacket> arrived;
};

class MessageLayer : public GameFixture {
protected:
    MessageLayer() {
        codec.SetProtocolFactory(MakeRef<NoteFactory>());
        manager.RegistMessageHandler("Note", proxy);
    }

    Ref<Note> Decode(ByteSpan frame) {
        const auto packet = codec.Decode(frame);
        return packet ? RefCast<Note>(packet->GetData()) : nullptr;
    }
    void Arrive(int number, uint16_t sequence, uint16_t code = Note::usualCode) {
        channel.arrived.Push(*codec.Decode(GameFrame{code, Body(number), sequence}.Encode()));
    }
    void SkipToOrderId(int orderId) {
        codec.ResetSendSequence();
        Note note;
        for (int i = 0; i < orderId; ++i) codec.CreateCommunicationMessage(&note, false);
    }

    ListChannel channel;
    DefaultCommunicationMessageFactory codec;
    Ref<NoHandlerMessageBroadcaster> broadcaster = MakeRef<NoHandlerMessageBroadcaster>();
    CommunicationManager manager{channel, codec, nullptr, broadcaster};
};

TEST_F(MessageLayer, RequestsAreFramedAndNumbered) {
    SkipToOrderId(65535);
    for (const bool withoutOrderId : {false, true, false, false}) {
        manager.SendMessage(MakeRef<Note>(5, "", 0x10203), withoutOrderId, false);
    }
    manager.SendMessage(MakeRef<engine::List>(), false, true);
    manager.SendMessage(nullptr, false, true);

    const auto frame = [](std::string_view orderId) {
        return engine::ToBytes(std::string(2, '\0').append(orderId).append("\2\3\0\0\0\2\x08\5"sv));
    };
    EXPECT_THAT(channel.sent, ElementsAre(frame("\xFF\xFF"), frame("\0\0"sv), frame("\0\0"sv), frame("\0\1"sv)));
}

TEST_F(MessageLayer, OnlyFlagOneMakesTheSequenceRemembered) {
    for (const uint8_t flag : {1, 0, 2}) {
        const uint16_t sequence = 40000 + flag;
        EXPECT_EQ(codec.Decode(GameFrame{Note::usualCode, {}, sequence, flag}.Encode())->GetOrderID(), sequence);
        EXPECT_EQ(codec.lastServerSequence, 40001);
    }
}

TEST_F(MessageLayer, AMessageIsDeliveredAsFarAsItsBodyCanBeRead) {
    const Bytes body = Body(5, std::string(100, 'a'));
    const Bytes packed = LZ4Stream::Compress(body);
    const auto cut = [](Bytes bytes) { return Bytes(bytes.begin(), bytes.end() - 1); };
    const std::tuple<GameFrame, int, size_t> cases[] = {
        {{.body = packed, .compressionFlag = 9}, 5, 100},
        {{.body = cut(packed), .compressionFlag = 1}, 0, 0},
        {{.body = cut(body)}, 5, 0},
        {{.body = body, .claimedLength = 2}, 5, 0},
        {{.body = body, .claimedLength = 1000}, 0, 0},
        {{.body = body, .claimedLength = -1}, 0, 0},
    };
    for (const auto& [frame, number, textLength] : cases) {
        const Ref<Note> note = Decode(frame.Encode());
        ASSERT_TRUE(note);
        EXPECT_EQ(note->number, number);
        EXPECT_EQ(note->text.size(), textLength);
    }

    EXPECT_FALSE(Decode(GameFrame{Note::unknownCode, body}.Encode()));
    codec.SetProtocolFactory(nullptr);
    EXPECT_FALSE(Decode(Frames(1)));
}

TEST_F(MessageLayer, WhatTheServerLacksIsSentAgain) {
    struct Case {
        int firstId, count, serverHas;
        std::optional<int> resent;  // how many of the newest; nothing: it fails
    };
    const Case cases[] = {{5, 5, 6, 3},     {5, 5, 4, 5},     {5, 5, 3, {}},     {5, 5, 9, 0},
                          {0, 3, -1, 3},    {0, 25, 4, 20},   {0, 25, 3, {}},    {65534, 5, 65534, 4},
                          {65534, 5, 0, 2}, {0, 2, 65535, 2}, {1, 2, 65535, {}}, {5, 0, 1, 0}};
    for (const auto& [firstId, count, serverHas, resent] : cases) {
        SCOPED_TRACE(testing::Message() << firstId << ", " << count << ", " << serverHas);
        SkipToOrderId(firstId);
        manager.ClearSendCacheQueue();
        manager.SendMessage(MakeRef<Note>(-1), true, true);
        for (int i = 0; i < count; ++i) manager.SendMessage(MakeRef<Note>(i), false, true);

        channel.sent.clear();
        manager.TryConnect(true);
        EXPECT_EQ(manager.SendMessageReconnect(serverHas), resent.has_value());
        ASSERT_EQ(std::ssize(channel.sent), resent.value_or(0));
        for (int i = 0; i < resent.value_or(0); ++i) {
            EXPECT_EQ(Decode(channel.sent[i])->number, count - *resent + i);
            EXPECT_EQ(FrameHeader::Read(channel.sent[i]).sequence, (firstId + count + i) % 65536);
        }
    }
}

TEST_F(MessageLayer, ABreakDuringTheResendLosesNothing) {
    const auto resume = [this](int serverHas) {
        manager.TryConnect(true);
        return manager.SendMessageReconnect(serverHas);
    };
    for (int i = 0; i < 3; ++i) manager.SendMessage(MakeRef<Note>(i), false, true);
    ASSERT_TRUE(resume(0));  // requests 1 and 2 travel as 3 and 4
    ASSERT_TRUE(resume(0));  // neither has arrived: now as 5 and 6
    EXPECT_FALSE(resume(-1)) << "request 0 is no longer cached";

    channel.sent.clear();
    ASSERT_TRUE(resume(5));
    ASSERT_EQ(std::ssize(channel.sent), 1);
    EXPECT_EQ(Decode(channel.sent[0])->number, 2);
}

TEST_F(MessageLayer, RequestsWaitForTheResumeAndAreThenSentOnceInTheirOrder) {
    manager.SendMessage(MakeRef<Note>(1), false, true);
    channel.sent.clear();
    manager.TryConnect(true);
    manager.SendMessage(MakeRef<Note>(2), false, true);
    manager.SendMessage(MakeRef<Note>(0), true, true);
    manager.SendMessage(MakeRef<Note>(3), false, false);
    EXPECT_EQ(channel.sent.size(), 1u) << "the one without an order id";
    for (int answer = 0; answer < 2; ++answer) {
        ASSERT_TRUE(manager.SendMessageReconnect(-1));
        manager.SendMessage(MakeRef<Note>(4 + answer), false, true);
    }

    std::vector<int> sent;
    for (const Bytes& frame : channel.sent) sent.push_back(Decode(frame)->number);
    EXPECT_THAT(sent, ElementsAre(0, 1, 2, 3, 4, 5));
}

TEST_F(MessageLayer, TheBudgetHoldsAlsoAfterDaysAndForConsumedMessages) {
    engine::Clock::Advance(3 * 86400);
    manager.messageInterpretor = [](std::string_view, IGameProtocol& message) {
        engine::Clock::Advance(dynamic_cast<Note&>(message).number / 1e6);
        return true;
    };
    for (const int microseconds : {900, 900, 900, 5000, 5000, 5000}) Arrive(microseconds, 1);
    for (const size_t left : {3, 2}) {
        manager.Update(false);
        EXPECT_EQ(channel.arrived.Count(), left);
    }
    manager.Update(true);
    EXPECT_EQ(channel.arrived.Count(), 0u);
    EXPECT_EQ(manager.ProcessedServerSeq, 0);
    EXPECT_THAT(numbers, testing::IsEmpty());
}

TEST_F(MessageLayer, AMessageGoesToTheFirstHandlerOrElseToEverybody) {
    std::vector<int> announced;
    engine::Facade::Global().RegisterObserver(
        "Other", this, [&](engine::Notification& told) { announced.push_back(told.body.As<Note*>()->number); });
    manager.RegistMessageHandler("Note", MakeRef<BaseProxy>());
    Arrive(1, 4);
    Arrive(2, 0, 8);
    manager.Update(false);
    broadcaster->enable = false;
    Arrive(3, 0, 8);
    manager.Update(false);

    EXPECT_THAT(numbers, ElementsAre(1));
    EXPECT_THAT(announced, ElementsAre(2));
    EXPECT_EQ(manager.ProcessedServerSeq, 4);
}

TEST_F(MessageLayer, AProxysActionMayRemoveTheProxyAndThrow) {
    const support::LogCapture log;
    Handle("Note", [this, text = std::string(40, 'x')](Note&) {
        proxy->OnRemove();
        throw std::runtime_error(text);
    });
    Arrive(1, 1);
    Arrive(2, 2);
    manager.Update(false);

    EXPECT_EQ(manager.ProcessedServerSeq, 2);
    EXPECT_THAT(log.Lines(), ElementsAre(testing::StartsWith("type:BaseProxy xxx")));
    manager.Reset();
    const Weak<BaseProxy> removed = std::exchange(proxy, nullptr);
    EXPECT_FALSE(removed) << "the facade has let go of it";
}

}  // namespace
}  // namespace game::net_test
