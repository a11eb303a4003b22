#pragma once

#include "chat/protocol/Messages.h"
#include "chat/records/ChatKinds.h"
#include "loopback/ChatServer.h"

#include <map>
#include <set>

namespace loopback {

engine::Bytes Encoded(game::Chat::MessageBase& message);

// What a chat server knows and does, without its sockets: one world, alliances, private conversations, friends.
// It has a few players of its own, and a past; ChatRoomSeed.cpp has those. Any token but the empty one logs in.
class ChatRoom {
public:
    enum Status { Unreadable = 17001, NotLoggedIn, NoSuchPlayer, NotAllowed };

    static constexpr size_t linesAtLogin = 20;
    static constexpr size_t linesPerPage = 50;

    // The seeded players; the low 12 bits of an id are the server's. A newcomer finds Mira and Bram as his friends, a
    // past conversation with Mira, a request from Tove, Grim blocked, and without an alliance two invitations.
    enum Seeded : int64_t {
        Mira = 1 << 12 | 1,
        Bram = 2 << 12 | 1,
        Tove = 3 << 12 | 2,
        Grim = 4 << 12 | 1,
        Odo = 5 << 12 | 2
    };
    static constexpr int64_t seededAlliance = 1;  // Mira's and Bram's
    static constexpr int seededWorldLines = 300;
    static constexpr int seededAllianceLines = 90;
    static constexpr int seededPrivateLines = 60;

    ChatRoom();

    void Serve(const ChatRequest& request);

    // A seeded player says something, or the server broadcasts.
    void Talk();

    // What those two have to send, by connection.
    std::vector<std::pair<int, engine::Bytes>> TakeFrames() { return std::exchange(_frames, {}); }

    int ConnectionOf(int64_t uid) const { return _players.contains(uid) ? _players.at(uid).connection : 0; }

private:
    using Line = game::Ref<game::Protocol::ChatInfo>;
    using Body = game::Ref<game::Chat::MessageBase>;
    using Invitation = game::Protocol::SendMessage2PlayerAllianceResp;
    using Place = std::pair<int64_t, int64_t>;  // of lines: a channel and its alliance, or two players

    struct Player {
        int64_t id = 0;
        std::string name;
        std::string icon;
        int64_t alliance = 0;
        std::string tag;
        bool seeded = false;
        int connection = 0;
        int64_t lastHeard = 0;
        std::set<int64_t> friends;
        std::set<int64_t> asked;  // to be his friends
        std::set<int64_t> blocked;
        std::map<int64_t, int64_t> clearedUpTo;            // a time for each partner
        std::map<int64_t, game::Ref<Invitation>> invited;  // by alliance
    };

    static int64_t Now();
    static Place WorldPlace() { return {game::ChatKey::world, 0}; }
    static Place AlliancePlace(int64_t alliance) { return {game::ChatKey::alliance, alliance}; }
    static Place PrivatePlace(int64_t one, int64_t other) { return std::minmax(one, other); }

    // Each gives the body of its reply, or throws its Status.
    Body Execute(const ChatRequest& request);
    Body LogIn(int connection, const game::Protocol::ChatLoginReq& request);
    Body History(const Player& player, int command, const game::Protocol::ChatLoginReq& request);
    Body Clear(Player& player, int64_t partner);
    Body SayInChannel(Player& player, int64_t channel, const Line& sent);
    Body SayInPrivate(Player& player, Player& partner, const Line& sent);
    Body Ask(Player& player, Player& other);
    Body Accept(Player& player, Player& asker, bool accepts);
    Body Unfriend(Player& player, Player& other);
    Body Block(Player& player, Player& other, bool blocks);
    Body Search(const Player& player, std::string_view name) const;
    Body Invite(Player& player, Player& guest, game::Ref<game::Protocol::ChatAllianceInfo> alliance, int64_t time);
    Body Invitations(const Player& player) const;

    Player* PlayerOn(int connection);  // who is thereby heard of; null before a login
    Player& PlayerWith(int64_t uid);
    void Send(const Player& receiver, int command, const Body& body);

    Line Keep(Place place, const Player& sender, Line line, int64_t time);
    std::vector<Line> Before(Place place, int64_t time, size_t count, int64_t after = 0);
    void AddFriendLists(const Player& player, game::Protocol::ChatLoginResq& reply) const;
    static game::Ref<game::Protocol::ChatPlayerInfo> InfoOf(const Player& player, game::ChatPlayerType list);
    static Line Addressed(Line line, const Player& receiver);

    // In ChatRoomSeed.cpp.
    static Line SeededLine(int64_t type, std::string text);
    void SeedPast(Place place, int count, std::span<const int64_t> speakers, std::span<const std::string_view> texts);
    void Welcome(Player& newcomer);
    void AnswerInChannel(const Player& speaker, int64_t channel, std::string_view text);
    void AnswerInPrivate(Player& seeded, Player& speaker);
    std::string AnswerTo(const Player& speaker);
    void Announce(std::string languageKey, std::string argument);

    std::map<int64_t, Player> _players;
    std::map<Place, std::vector<Line>> _lines;  // oldest first, no two of one second
    std::vector<std::pair<int, engine::Bytes>> _frames;
    size_t _talks = 0;
    size_t _answers = 0;
};

}  // namespace loopback
