#pragma once

#include "foundation/device/BiUtil.h"
#include "foundation/scripting/HotFixFacade.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "foundation/threading/timers/RealTimer.h"
#include "loopback/GameServer.h"
#include "net/game/BaseProxy.h"
#include "net/game/NetFacade.h"
#include "net/protocol/ProtoStreams.h"
#include "net/protocol/ThriftSerialize.h"
#include "support/EngineTest.h"
#include "support/Scripts.h"

#include <gmock/gmock.h>

namespace game::net_test {

using State = Communication::EClientConnectState;

// Under any code: 1 = number, 2 = text.
struct Note : IGameProtocol {
    static constexpr int usualCode = 7;
    static constexpr int unknownCode = 404;

    explicit Note(int number = 0, std::string text = {}, int code = usualCode)
        : number(number), text(std::move(text)), code(code) {}

    void Encode(ProtoWriter& output) override {
        output.WriteTag(1, WireType::Varint);
        output.WriteInt32(number);
        if (text.empty()) return;
        output.WriteTag(2, WireType::LengthDelimited);
        output.WriteString(text);
    }
    void Decode(ProtoReader& input) override {
        while (const uint32_t tag = input.ReadTag()) {
            if (tag == ProtoWriter::MakeTag(1, WireType::Varint)) {
                number = input.ReadInt32();
            } else {
                text = input.ReadString();
            }
        }
    }
    int messageCode() override { return code; }
    std::string_view signature() override { return code == usualCode ? "Note" : "Other"; }

    int number;
    std::string text;
    int code;
};

struct NoteFactory : IGameProtocolFactory {
    Ref<IGameProtocol> CreateProtocol(int code) override {
        return code == Note::unknownCode ? nullptr : MakeRef<Note>(0, "", code);
    }
};

inline Bytes Body(int number, std::string text = {}) {
    Note note(number, std::move(text));
    return ThriftSerialize::Serialize(&note);
}

// A frame for each of the numbers from `first` on, back to back.
inline Bytes Frames(int first, int count = 1) {
    engine::ByteWriter frames;
    for (int i = 0; i < count; ++i) frames.WriteBytes(loopback::GameFrame{Note::usualCode, Body(first + i)}.Encode());
    return frames.Take();
}

// The facade as a script would set it up, with all that it tells written down.
class GameFixture : public support::EngineTest {
protected:
    GameFixture() {
        support::CompileScript(HotFixFacade::Instance().appdomain,
                               "namespace ClientStateManager { int state = 5; int CurrentState() { return state; } }");
        HotFixUtilHelper::Init();
        RealTimer::Reset();
        BiUtil::Init([this](std::string_view event, const auto&) { Record(event); },
                     [](int) { return MakeRef<engine::Map>(); });

        net.SetProtocolFactory(MakeRef<NoteFactory>());
        net.onSocketErrorEvent = [this](const std::string& text) { errors.push_back(text); };
        net.connectStateChangeEvent.Add([this](State state) { states.push_back(state); }).Keep();
        Handle("Note", [this](Note& note) { numbers.push_back(note.number); });
    }

    ~GameFixture() override {
        Singletons::EndAll();
        BiUtil::Init({}, {});
        NetFacade::forceUseProxy = false;
    }

    void Handle(std::string_view signature, std::function<void(Note&)> action) {
        proxy->RegisterMessageHandler(signature, [action](IGameProtocol& note) { action(dynamic_cast<Note&>(note)); });
    }

    static void AimAt(const loopback::GameServer& server) {
        NetFacade::SERVER_ADDRESS = "127.0.0.1";
        NetFacade::SERVER_ADDRESS2 = "";
        NetFacade::SERVER_PORT = std::to_string(server.Port());
    }

    [[nodiscard]] bool UpdateUntil(const std::function<bool()>& condition) {
        return StepUntil([&] {
            net.Update();
            return condition();
        });
    }
    [[nodiscard]] bool AwaitState(State state) {
        return UpdateUntil([&] { return !states.empty() && states.back() == state; });
    }
    [[nodiscard]] bool AwaitNumbers(size_t count) {
        return UpdateUntil([&] { return numbers.size() >= count; });
    }
    [[nodiscard]] bool AwaitOpen(loopback::GameServer& server, int accepted, int open) {
        return UpdateUntil(
            [&] { return server.Frames().ConnectionCount() == accepted && server.Frames().OpenCount() == open; });
    }

    // Returns when both sides know of the connection.
    [[nodiscard]] bool Connect(loopback::GameServer& server) {
        const int before = server.Frames().ConnectionCount();
        AimAt(server);
        states.clear();
        net.TryConnect(false, true);
        return AwaitState(State::ConnectStateConnected) && AwaitOpen(server, before + 1, 1);
    }

    int CountOf(std::string_view event) {
        const std::lock_guard lock(_mutex);
        return std::ranges::count(_events, event);
    }
    [[nodiscard]] bool AwaitEvent(std::string_view event) {
        return UpdateUntil([&] { return CountOf(event) > 0; });
    }

    NetFacade& net = NetFacade::instance();
    Ref<BaseProxy> proxy = MakeRef<BaseProxy>();
    std::vector<int> numbers;
    std::vector<State> states;
    std::vector<std::string> errors;

private:
    void Record(std::string_view event) {
        const std::lock_guard lock(_mutex);
        _events.emplace_back(event);
    }

    std::mutex _mutex;  // guards _events
    std::vector<std::string> _events;
};

}  // namespace game::net_test
