// The players that the room has of its own: their past, and what they say.

#include "loopback/chat/ChatRoom.h"

#include "engine/text/Text.h"
#include "net/chat/ProtoDef.h"

#include <fmt/format.h>

namespace loopback {
namespace {

namespace ChatKey = game::ChatKey;

constexpr int64_t otherAlliance = 2;

// Talk and SeedPast go through these in order and start again at the end. Their number, 11, shares
// no factor with the four seeded speakers, so in a long past each of them gets each text.
constexpr std::string_view worldTexts[] = {
    "Good morning, everybody! [#001]",
    "There is a rich farm at 312:405, and nobody is on it.",
    "Who has burnt my lumber mill?",
    "We are looking for active players. We help each other build, share our reports and hold the pass together, every "
    "evening. Write to me if you would like to join.",
    "Not me [#012]",
    "The horde is gathering at K:1 600,580. Bring siege engines!",
    "Thanks for the help.",
    "How do I get past the level with the ice blocks?",
    "Save two bombs and swap them with each other. [#005][#005]",
    "ok",
    "Grüße aus dem Norden, 大家好!",
};

constexpr std::string_view allianceTexts[] = {
    "Rally on the camp at 288:377 in five minutes.",
    "On my way [#003]",
    "Please donate to the research before the day ends: we are only a little short of the next level.",
    "Done.",
    "Can somebody help with my wall?",
};

constexpr std::string_view privateTexts[] = {
    "Are you there?",
    "Yes, just back from the mine.",
    "I have moved my city to 301:410, right beside the river. There is room for one more if you want to come along.",
    "Tempting! [#002]",
    "Think it over.",
};

// Format strings with the speaker's name as their one argument; a second placeholder would make
// fmt throw.
constexpr std::string_view answers[] = {
    "Hello, {}! [#001]",
    "Good to hear from you, {}. Meet me at 345:678.",
    "I'm in the middle of a level, {}. Later! [#007]",
};

}  // namespace

// The players have to be in the map before a past is seeded: SeedPast looks speakers up with
// operator[], which would otherwise make nameless ones.
ChatRoom::ChatRoom() {
    for (Player player : {Player{Mira, "Mira", "6", seededAlliance, "OAK"},
                          {Bram, "Bram", "2", seededAlliance, "OAK"},
                          {Tove, "Tove", "3", otherAlliance, "ASH"},
                          {Grim, "Grim", "4"},
                          {Odo, "Odo the Bold", "5", otherAlliance, "ASH"}}) {
        player.seeded = true;
        _players[player.id] = player;
    }
    SeedPast(WorldPlace(), seededWorldLines, std::array<int64_t, 4>{Mira, Tove, Odo, Bram}, worldTexts);
    SeedPast(AlliancePlace(seededAlliance), seededAllianceLines, std::array<int64_t, 2>{Mira, Bram}, allianceTexts);
}

ChatRoom::Line ChatRoom::SeededLine(int64_t type, std::string text) {
    Line line = game::MakeRef<game::Protocol::ChatInfo>();
    line->Type = static_cast<int32_t>(type);
    line->Message = std::move(text);
    line->Source = "en&3&12000&0&0";
    return line;
}

// Lines a minute apart, in runs with an hour between them, up to a minute ago.
void ChatRoom::SeedPast(Place place, int count, std::span<const int64_t> speakers,
                        std::span<const std::string_view> texts) {
    constexpr int run = 12;
    for (int i = 0; i < count; ++i) {
        Line line = SeededLine(place.first, std::string(texts[i % texts.size()]));
        const Player& speaker = _players[speakers[i % speakers.size()]];
        // A private place begins with a player's id, not a channel. The receiver is the next
        // speaker in turn, which with two speakers is the other one.
        if (!ChatKey::IsChannel(place.first)) Addressed(line, _players[speakers[(i + 1) % speakers.size()]]);
        if (place.first != ChatKey::alliance) line->FromAllianceTag = speaker.tag;
        // Ages fall from count to 1, so the oldest line is kept first. Ages up to 11 get no extra
        // hour, 12 to 23 get one, and so on: the first of 60 lines is one hour and five more old,
        // thus six.
        const int age = count - i;
        Keep(place, speaker, line, Now() - 60 * age - 3600 * (age / run));
    }
}

// The newcomer has to be in _players already, since SeedPast finds him there by his id. Friendship
// is entered on both sides, while Tove's request stands in Tove's own set.
void ChatRoom::Welcome(Player& newcomer) {
    for (const int64_t uid : {Mira, Bram}) {
        newcomer.friends.insert(uid);
        _players[uid].friends.insert(newcomer.id);
    }
    newcomer.blocked.insert(Grim);
    _players[Tove].asked.insert(newcomer.id);
    SeedPast(PrivatePlace(newcomer.id, Mira), seededPrivateLines, std::array<int64_t, 2>{newcomer.id, Mira},
             privateTexts);

    if (newcomer.alliance > 0) return;
    for (const auto& [uid, name] : {std::pair{Mira, "Oak Wardens"}, {Tove, "Ash Riders"}}) {
        Player& leader = _players[uid];
        Invite(leader, newcomer,
               game::Protocol::ChatAllianceInfo::Make(leader.alliance, "1", leader.tag, name, leader.id, leader.name, 2,
                                                      50, 24000),
               Now() - 600);
    }
}

// Whoever is named answers; a greeting is for Mira.
void ChatRoom::AnswerInChannel(const Player& speaker, int64_t channel, std::string_view text) {
    // A name counts anywhere in the text, even inside a longer word. In the world's channel Mira
    // and Bram both answer "Hello Bram", but nobody answers "Good evening, Odo", as that is not
    // Odo's full name.
    const std::string lower = engine::ToLower(text);
    for (auto& [uid, player] : _players) {
        if (!player.seeded || (channel == ChatKey::alliance && player.alliance != speaker.alliance)) continue;
        if (lower.find(engine::ToLower(player.name)) == lower.npos && !(uid == Mira && lower.starts_with("hello")))
            continue;
        SayInChannel(player, channel, SeededLine(channel, AnswerTo(speaker)));
    }
}

void ChatRoom::AnswerInPrivate(Player& seeded, Player& speaker) {
    SayInPrivate(seeded, speaker, SeededLine(0, AnswerTo(speaker)));
}

// One counter serves all players and channels, so successive answers differ whoever gives them.
std::string ChatRoom::AnswerTo(const Player& speaker) {
    return fmt::format(fmt::runtime(answers[_answers++ % std::size(answers)]), speaker.name);
}

// Three calls make a round: a line in the world, one in Mira's alliance, a notice. The first three
// are round 0, with Tove and the first texts; the fourth begins round 1, where Odo has the second
// world text.
void ChatRoom::Talk() {
    const size_t round = _talks / 3;
    const auto say = [&](int64_t uid, int64_t channel, std::span<const std::string_view> texts) {
        SayInChannel(_players[uid], channel, SeededLine(channel, std::string(texts[round % texts.size()])));
    };
    switch (_talks++ % 3) {
        case 0: return say(round % 2 ? Odo : Tove, ChatKey::world, worldTexts);
        case 1: return say(Mira, ChatKey::alliance, allianceTexts);
        default: return Announce("chat.notice.conquest", _players[round % 2 ? Mira : Odo].name);
    }
}

// A notice in the world's channel and on the banner, whose messages have the same fields.
void ChatRoom::Announce(std::string languageKey, std::string argument) {
    using namespace game::Protocol;
    // This line does not go through Keep, so its sender and time are set here. Its text stays
    // empty: the language key and the argument carry the content.
    const Line line = SeededLine(ChatKey::world, {});
    line->FromUid = -1000;
    line->FromIco = "1";
    line->Time = Now();
    const auto notice = SendMessage2WorldResp::Make(std::vector{line}, std::move(languageKey),
                                                    std::vector{AllianceNotifyParams::Make(0, std::vector{argument})});
    for (const auto& [uid, listener] : _players) {
        Send(listener, game::ProtoDef::PUSH_WORLD_MESSAGE, notice);
        Send(listener, game::ProtoDef::PUSH_BROADCAST_MESSAGE, notice);
    }
}

}  // namespace loopback
