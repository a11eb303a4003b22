// Each frame of the running game brings five new lines into the channel that its chat window shows. After 30,000 lines
// that may take at most 1.2 times as long as after 300.

#include "PlayingGame.h"
#include "chat/logic/ChatManager.h"
#include "chat/records/ChatPlayerData.h"
#include "config/time/TimeUtils.h"
#include "net/chat/ProtoDef.h"

namespace {

using namespace game;

// The time also picks the sender: five lines with successive times come from five players, 4097 to
// 4101.
Ref<Protocol::ChatInfo> Line(ChatType channel, int64_t time) {
    auto line = MakeRef<Protocol::ChatInfo>();
    line->Type = static_cast<int32_t>(channel);
    line->FromUid = 4097 + time % 5;
    line->FromName = "Mira";
    line->FromAllianceId = ChatPlayerData::Current().AllianceId;
    line->Time = time;
    line->Source = "en";
    line->Message = "Meet me at the gates";
    return line;
}

// The body is encoded into a packet and announced under its command's name, as MSG_CHAT_ and the
// number. The encoding is part of the measured time, equally for both lengths of history.
void Arrive(int command, Chat::MessageBase& body) {
    ProtoWriter writer;
    body.Encode(writer);
    const GameBase::Packet packet{._PacketCmdID = int16_t(command), .data = engine::ToBytes(writer.Written())};
    ChatManager::Announce(fmt::format("MSG_CHAT_{}", command), engine::ToValue(packet));
}

void NewLines(benchmark::State& state, const std::string& page, ChatType channel, int command) {
    PlayingGame game("chat", {{"page", page}});
    const auto key = static_cast<int64_t>(channel);
    int64_t time = TimeUtils::ServerTime();
    // The history runs from the oldest line to the newest. With 300 lines the times go from time -
    // 100,300 to time - 100,001, so all of them lie before the lines that arrive later.
    engine::List past;
    for (int64_t age = state.range(0); age > 0; --age)
        past.items.emplace_back(ChatVO::Make(*Line(channel, time - 100'000 - age), key));
    ChatCache::instance().AppendHistoryChatList(key, past);

    for (auto _ : state) {
        // Raising the time for each line keeps the new ones distinct and in order.
        for (int i = 0; i < 5; ++i) {
            // The alliance's push has the same fields.
            Arrive(command, *Protocol::SendMessage2WorldResp::Make(std::vector{Line(channel, ++time)}, "",
                                                                   std::vector<Ref<Protocol::AllianceNotifyParams>>()));
        }
        game.Step(1 / 60.0f);
    }
}

// The fixed 300 iterations add 1500 lines in each case, so the histories end at 1800 and 31,500
// lines and stay far apart.
BENCHMARK_CAPTURE(NewLines, World, "world", ChatType::WORLD, ProtoDef::PUSH_WORLD_MESSAGE)
    ->Arg(300)
    ->Arg(30'000)
    ->Iterations(300)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(NewLines, Alliance, "alliance", ChatType::ALLIANCE, ProtoDef::PUSH_ALLIANCE_MESSAGE)
    ->Arg(300)
    ->Arg(30'000)
    ->Iterations(300)
    ->Unit(benchmark::kMillisecond);

}  // namespace
