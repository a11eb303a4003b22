#include "ScriptingTest.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "loopback/GameServer.h"

namespace game {
namespace {

using ScriptedConnectionThreads = ScriptingTest;

// The receive thread makes and decodes the messages while the main thread runs the same classes, and closes on it.
TEST_F(ScriptedConnectionThreads, MessagesTheirFactoryAndTheirProxyMayAllBeScripts) {
    const loopback::GameServer server;
    Compile(R"as(
        namespace ClientStateManager { int CurrentState() { return 5; } }
        class Count : Base::IGameProtocol {
            int number;
            Count@ inner;
            int messageCode() override { return 7; }
            string signature() override { return "Count"; }
            void Encode(ProtoWriter@ output) override {
                output.WriteInt32(number);
                if (inner !is null) output.WriteMessage(inner);
            }
            void Decode(ProtoReader@ input) override {
                number = input.ReadInt32();
                if (input.IsAtEnd()) return;
                @inner = Count();
                input.ReadMessage(inner);
                if (number % 10 == 0) throw("only half understood");
            }
        }
        class Factory : Base::IGameProtocolFactory {
            IGameProtocol@ CreateProtocol(int code) override { return Count(); }
        }
        class Counter : Base::BaseProxy {
            int next;
            void OnCount(IGameProtocol@ message) {
                Count@ count = cast<Count>(message);
                if (count.number == 13) throw("the interpretor has it");
                if (count.number == next && count.inner.number == -next) ++next;
            }
        }
        Counter@ counter;
        void Connect(const string&in port) {
            NetFacade@ net = NetFacade::instance();
            net.SetProtocolFactory(Factory());  // the earlier one may be in use on the receiving thread
            if (counter !is null) counter.UnRegisterMessageHandler("Count");
            @counter = Counter();
            counter.RegisterMessageHandler("Count", ProtocolAction(counter.OnCount));
            net.set_messageInterpretor(function(signature, message) {
                if (cast<Count>(message).number != 13) return false;
                ++counter.next;
                return signature == "Count";
            });

            NetFacade::SERVER_ADDRESS = "127.0.0.1";
            NetFacade::SERVER_PORT = port;
            net.TryConnect(false, true);
            for (int i = 0; i < 200; ++i) {
                Count count;
                @count.inner = Count();
                count.number = i;
                count.inner.number = -i;
                net.SendMessage(count);
            }
        }
        bool Reached(int number) {
            NetFacade::instance().Update();
            return counter.next >= number;
        }
        void End() {
            counter.UnRegisterMessageHandler("Count");
            NetFacade::instance().set_messageInterpretor(null);
        })as");
    HotFixUtilHelper::Init();

    for (const int awaited : {1, 50, 200, 1}) {
        Call("Connect", {std::to_string(server.Port())});
        ASSERT_TRUE(StepUntil([&] { return Call("Reached", {awaited}).As<bool>(); }));
    }
    Call("End");
}

}  // namespace
}  // namespace game
