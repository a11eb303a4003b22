/*
 * Keeps a chat's players, friendships, invitations and lines in memory and answers requests about
 * them. Serve passes each request to Execute, which picks a method; that returns the body of the
 * reply, or throws a Status that becomes the reply's status. Messages to other players go through
 * Send into the same queue of frames as the replies. Lines are stored by Keep, which stamps their
 * sender and time, and read back by Before, which pages by that time. A connection must log in
 * before anything but a heartbeat is accepted.
 */
#include "loopback/chat/ChatRoom.h"

#include "chat/records/ChatSource.h"
#include "engine/text/Text.h"
#include "foundation/text/Split.h"
#include "net/chat/ChatPackets.h"
#include "net/chat/ProtoDef.h"

#include <fmt/format.h>

namespace loopback {
namespace {

using namespace game::Protocol;
using game::ChatPlayerType;
using game::MakeRef;
using game::ProtoDef;
using game::Ref;

constexpr int64_t systemUid = -1000;
constexpr int64_t onlineSeconds = 20;

template <class Request>
Request Decoded(const ChatRequest& request) {
    Request message;
    game::GameBase::NetObjDecoder::DeSerialize(request.body, message);
    return message;
}

// The skin goes in as the fourth field.
std::string DeliveredSource(std::string_view sent) {
    std::vector<std::string> fields = game::Split(sent, '&');
    // A source of four or more fields grows by one: "a&b&c&d" becomes "a&b&c&0&d". Shorter ones
    // pass unchanged.
    if (fields.size() > 3) fields.insert(fields.begin() + 3, "0");
    return fmt::to_string(fmt::join(fields, "&"));
}

}  // namespace

engine::Bytes Encoded(game::Chat::MessageBase& message) {
    game::ProtoWriter writer;
    message.Encode(writer);
    return engine::ToBytes(writer.Written());
}

int64_t ChatRoom::Now() {
    return std::chrono::system_clock::now().time_since_epoch() / std::chrono::seconds(1);
}

void ChatRoom::Serve(const ChatRequest& request) {
    // Execute appends its pushes to the queue before the reply exists, so the place for the reply
    // is remembered here.
    const size_t firstPush = _frames.size();
    Body body;
    int status = 0;
    try {
        body = Execute(request);
    } catch (const Status refusal) {
        status = refusal;
    } catch (const engine::DataError&) {
        status = Unreadable;
    }
    // The reply goes in ahead of the pushes that it caused. With two frames waiting and three
    // pushes added, it lands at index 2 and the pushes move to 3 to 5. Pushes queued before a
    // refusal are still sent.
    _frames.emplace(_frames.begin() + firstPush, request.connection,
                    ChatServer::Frame(request.command, body ? Encoded(*body) : engine::Bytes(), status));
}

ChatRoom::Body ChatRoom::Execute(const ChatRequest& request) {
    if (request.command == ProtoDef::CHAT_LOGIN) return LogIn(request.connection, Decoded<ChatLoginReq>(request));
    // The lookup also marks the player as heard from, so it has to come before the heartbeat
    // returns. A heartbeat is answered even when nobody has logged in on the connection.
    Player* const known = PlayerOn(request.connection);
    if (request.command == ProtoDef::HEARTBEAT) return nullptr;
    if (!known) throw NotLoggedIn;

    Player& player = *known;
    switch (request.command) {
        case ProtoDef::SEND_WORLD_MESSAGE:
            return SayInChannel(player, game::ChatKey::world, Decoded<SendMessage2WorldReq>(request).ChatInfo);
        case ProtoDef::SEND_ALLIANCE_MESSAGE:
            return SayInChannel(player, game::ChatKey::alliance, Decoded<SendMessage2AllianceReq>(request).ChatInfo);
        case ProtoDef::SEND_PERSONAL: {
            const auto line = Decoded<SendMessage2PlayerReq>(request);
            return SayInPrivate(player, PlayerWith(line.Uid), line.ChatInfo);
        }
        case ProtoDef::CHAT_GET_FRIENDS_LIST:
        case ProtoDef::CHAT_GET_WORLD_LIST:
        case ProtoDef::CHAT_GET_ALLIANCE_LIST:
        // These four lists share the login's request type; History reads its fields as page bounds
        // or as the partner's id.
        case ProtoDef::CHAT_GET_PRIVATE_LIST: return History(player, request.command, Decoded<ChatLoginReq>(request));
        case ProtoDef::CHAT_CLEAR_LIST: return Clear(player, Decoded<ChatLoginReq>(request).Uid);
        case ProtoDef::CHAT_ADD_FRIEND: return Ask(player, PlayerWith(Decoded<AddFriendsReq>(request).Uid));
        case ProtoDef::CHAT_ACCEPT_FRIEND: {
            const auto answer = Decoded<AcceptReq>(request);
            return Accept(player, PlayerWith(answer.Uid), answer.Accept);
        }
        case ProtoDef::CHAT_DELETE_FRIEND: return Unfriend(player, PlayerWith(Decoded<DeleteFriendReq>(request).Uid));
        case ProtoDef::CHAT_BLOCK_FRIEND: {
            const auto block = Decoded<BlockFriendReq>(request);
            return Block(player, PlayerWith(block.Uid), block.AddOrRemove);
        }
        case ProtoDef::CHAT_SEARCH_FRIEND: return Search(player, *Decoded<SearchFriends>(request).Name);
        case ProtoDef::CHAT_ALLIANCE_INVITE: {
            const auto invitation = Decoded<SendMessage2PlayerAllianceReq>(request);
            return Invite(player, PlayerWith(invitation.Uid), invitation.AllianceInfo, Now());
        }
        case ProtoDef::CHAT_GET_ALLIANCE_INVITE_LIST: return Invitations(player);
        // Lines that are already stored keep the former name, as Keep wrote it into them.
        case ProtoDef::CHAT_CHANGE_PLAYER: player.name = *Decoded<ChangeNameReq>(request).Name; return nullptr;
        case ProtoDef::CHAT_CHANGE_AVATAR: player.icon = *Decoded<ChangeHeadReq>(request).Name; return nullptr;
        case ProtoDef::CHAT_CHANGE_ALLIANCE:
            player.alliance = Decoded<ChangeAllianceReq>(request).Allianceid;
            return nullptr;
        case ProtoDef::CHAT_REPORT: return nullptr;
        default: throw Unreadable;
    }
}

// ---- Players

ChatRoom::Body ChatRoom::LogIn(int connection, const ChatLoginReq& request) {
    // Asked before any use of operator[], which would itself add the player.
    const bool isNew = !_players.contains(request.Uid);
    // Channels and players share one range of ids, so a player can't take the id of a channel.
    if (request.Pftoken->empty() || request.Uid < 0 || game::ChatKey::IsChannel(request.Uid)) throw NotAllowed;
    // Nobody can log in as one of the seeded players. The test of isNew comes first, so that a
    // refused login adds no entry.
    if (!isNew && _players[request.Uid].seeded) throw NotAllowed;
    // A connection speaks for one player at a time. Whoever was logged in on it before is let go,
    // or PlayerOn could find the wrong one.
    if (Player* former = PlayerOn(connection)) former->connection = 0;

    Player& player = _players[request.Uid];
    player.id = request.Uid;
    player.name = request.Name;
    player.icon = request.Ico;
    player.alliance = request.AllianceId;
    player.tag = request.AllianceTag;
    if (isNew) Welcome(player);
    // Set only after Welcome, so that Send has no connection yet for a new player; what Welcome
    // leaves behind reaches him in the reply below.
    player.connection = connection;
    player.lastHeard = Now();

    const auto reply = MakeRef<ChatLoginResq>();
    reply->WorldChatInfos = Before(WorldPlace(), INT64_MAX, linesAtLogin);
    reply->AllianceChatInfos = Before(AlliancePlace(player.alliance), INT64_MAX, linesAtLogin);
    for (const auto& [partner, other] : _players) {
        // Just the latest line of each conversation, and none if the player has cleared it since.
        // The partner's further lines come through History.
        std::ranges::copy(Before(PrivatePlace(player.id, partner), INT64_MAX, 1, player.clearedUpTo[partner]),
                          std::back_inserter(reply->PlayersChatInfos));
    }
    AddFriendLists(player, *reply);
    return reply;
}

// Finding a player also renews lastHeard, on which InfoOf bases whether he is online.
ChatRoom::Player* ChatRoom::PlayerOn(int connection) {
    for (auto& [uid, player] : _players) {
        if (player.connection != connection) continue;
        player.lastHeard = Now();
        return &player;
    }
    return nullptr;
}

// Throws instead of letting operator[] invent a player for an unknown id.
ChatRoom::Player& ChatRoom::PlayerWith(int64_t uid) {
    if (!_players.contains(uid)) throw NoSuchPlayer;
    return _players[uid];
}

void ChatRoom::Send(const Player& receiver, int command, const Body& body) {
    // A connection of 0 means that the player is not connected. The push is then dropped, and he
    // finds stored lines at his next login.
    if (receiver.connection) _frames.emplace_back(receiver.connection, ChatServer::Frame(command, Encoded(*body)));
}

// ---- Lines

// The sender is whoever has logged in, whatever the line claims; only an alliance's notices stay the system's.
ChatRoom::Line ChatRoom::Keep(Place place, const Player& sender, Line line, int64_t time) {
    if (line->FromUid != systemUid || place.first != game::ChatKey::alliance) {
        line->FromUid = sender.id;
        line->FromName = sender.name;
        line->FromIco = sender.icon;
    }
    // The server's number is the low twelve bits of the player's id: 8197 is 2 * 4096 + 5, which
    // gives 5.
    line->FromServerId = static_cast<int>(sender.id & 4095);
    line->FromAllianceId = sender.alliance;
    if (sender.seeded && place.first != game::ChatKey::alliance) line->FromAllianceTag = sender.tag;
    line->Source = DeliveredSource(*line->Source);

    // Clients tell lines apart, and page through them, by their second.
    std::vector<Line>& lines = _lines[place];
    // Times within a place strictly increase. If the last line has 100 and another comes in the
    // same second, it gets 101, so a quick exchange can run ahead of the clock. Before and Clear
    // depend on this.
    line->Time = lines.empty() ? time : std::max(time, lines.back()->Time + 1);
    return lines.emplace_back(std::move(line));
}

// Both bounds are exclusive, and the result is the newest of the matching lines, oldest first.
// With lines at 5, 6, 7 and 8, a time of 8, a count of 2 and an after of 4, it returns 6 and 7.
std::vector<ChatRoom::Line> ChatRoom::Before(Place place, int64_t time, size_t count, int64_t after) {
    std::vector<Line> found;
    std::ranges::copy_if(_lines[place], std::back_inserter(found),
                         [&](const Line& line) { return line->Time > after && line->Time < time; });
    // The minimum keeps the start within the vector when fewer lines match than were asked for.
    return {found.end() - std::min(count, found.size()), found.end()};
}

ChatRoom::Line ChatRoom::Addressed(Line line, const Player& receiver) {
    line->Type = static_cast<int32_t>(receiver.id);
    line->ToUid = receiver.id;
    line->ToName = receiver.name;
    line->ToIco = receiver.icon;
    line->ToAllianceIdTag = receiver.tag;
    return line;
}

ChatRoom::Body ChatRoom::SayInChannel(Player& player, int64_t channel, const Line& sent) {
    const bool world = channel == game::ChatKey::world;
    if (!sent) throw Unreadable;
    if (!world && player.alliance <= 0) throw NotAllowed;
    sent->Type = static_cast<int32_t>(channel);
    const Line line = Keep(world ? WorldPlace() : AlliancePlace(player.alliance), player, sent, Now());

    // The messages of the alliance and of the banner begin like the world's.
    const auto news = MakeRef<SendMessage2WorldResp>();
    news->ChatInfos = {line};
    // Read from the stored line, whose source Keep has already brought into the delivered form.
    const bool broadcast = world && game::ChatSource::Read(*line->Source).broadcast == 1;
    for (const auto& [uid, listener] : _players) {
        // Those who have blocked the sender get nothing, and an alliance's line stays among its
        // members.
        if (listener.blocked.contains(player.id) || (!world && listener.alliance != player.alliance)) continue;
        // The sender sees his line in the reply instead of a push, but the banner is pushed to him
        // too.
        if (uid != player.id)
            Send(listener, world ? ProtoDef::PUSH_WORLD_MESSAGE : ProtoDef::PUSH_ALLIANCE_MESSAGE, news);
        if (broadcast) Send(listener, ProtoDef::PUSH_BROADCAST_MESSAGE, news);
    }
    // Lines of seeded players draw no answer, so an answer can't set off another.
    if (!player.seeded) AnswerInChannel(player, channel, *line->Message);
    return news;
}

ChatRoom::Body ChatRoom::SayInPrivate(Player& player, Player& partner, const Line& sent) {
    if (!sent) throw Unreadable;
    // Only the partner's block counts here: a player can still write to somebody he has blocked
    // himself, but gets no answer from a seeded one.
    if (partner.blocked.contains(player.id) || partner.id == player.id) throw NotAllowed;
    const auto news = SendMessage2PlayerResp::Make(
        Keep(PrivatePlace(player.id, partner.id), player, Addressed(sent, partner), Now()));
    // Here the sender gets his line as a push as well, which is why the reply has no body.
    Send(player, ProtoDef::PUSH_PERSONAL_MESSAGE, news);
    Send(partner, ProtoDef::PUSH_PERSONAL_MESSAGE, news);
    if (partner.seeded && !player.blocked.contains(partner.id)) AnswerInPrivate(partner, player);
    return nullptr;
}

ChatRoom::Body ChatRoom::History(const Player& player, int command, const ChatLoginReq& request) {
    const auto reply = MakeRef<ChatLoginResq>();
    if (command == ProtoDef::CHAT_GET_WORLD_LIST) {
        // The client gives the time of a line it has, and gets the page before it without that
        // line.
        reply->WorldChatInfos = Before(WorldPlace(), request.World, linesPerPage);
    } else if (command == ProtoDef::CHAT_GET_ALLIANCE_LIST) {
        reply->AllianceChatInfos = Before(AlliancePlace(player.alliance), request.Alliance, linesPerPage);
    } else if (command == ProtoDef::CHAT_GET_PRIVATE_LIST) {
        const int64_t partner = PlayerWith(request.Uid).id;
        // The player is const here, so operator[] is not available; 0 stands for a conversation
        // that was never cleared.
        const int64_t cleared = player.clearedUpTo.contains(partner) ? player.clearedUpTo.at(partner) : 0;
        // For a private conversation, the request's Alliance field carries the time to page back
        // from.
        reply->PlayersChatInfos = Before(PrivatePlace(player.id, partner), request.Alliance, linesPerPage, cleared);
    } else {
        AddFriendLists(player, *reply);
    }
    return reply;
}

ChatRoom::Body ChatRoom::Clear(Player& player, int64_t partner) {
    const std::vector<Line>& lines = _lines[PrivatePlace(player.id, PlayerWith(partner).id)];
    // Nothing is deleted, since the partner still sees the lines. Only a mark is set: after
    // clearing at 100, the next line has at least 101 and shows again.
    if (!lines.empty()) player.clearedUpTo[partner] = lines.back()->Time;
    return nullptr;
}

// ---- Friends

Ref<ChatPlayerInfo> ChatRoom::InfoOf(const Player& player, ChatPlayerType list) {
    const int server = static_cast<int>(player.id & 4095);
    // Seeded players count as online except Bram. Others do while their last request is less than
    // 20 seconds old: 19 is online, 20 is not.
    const bool online = player.seeded ? player.id != Bram : Now() - player.lastHeard < onlineSeconds;
    return ChatPlayerInfo::Make(player.id, static_cast<int>(list), std::vector{player.icon}, player.name, server,
                                std::to_string(server), player.tag, online);
}

void ChatRoom::AddFriendLists(const Player& player, ChatLoginResq& reply) const {
    for (const auto& [uid, other] : _players) {
        // Another player can belong to several lists and is then sent once for each. NEW_FRIEND
        // holds those who have asked this player, REQUEST_FRIEND those he has asked.
        const std::pair<ChatPlayerType, bool> lists[] = {
            {ChatPlayerType::NEW_FRIEND, other.asked.contains(player.id)},
            {ChatPlayerType::MY_FRIEND, player.friends.contains(uid)},
            {ChatPlayerType::ALLIANCE, uid != player.id && player.alliance > 0 && other.alliance == player.alliance},
            {ChatPlayerType::BLACK_FRIEND, player.blocked.contains(uid)},
            {ChatPlayerType::REQUEST_FRIEND, player.asked.contains(uid)},
        };
        for (const auto& [list, belongs] : lists) {
            if (belongs) reply.Players.push_back(InfoOf(other, list));
        }
    }
}

ChatRoom::Body ChatRoom::Ask(Player& player, Player& other) {
    if (other.id == player.id || other.blocked.contains(player.id) || player.friends.contains(other.id))
        throw NotAllowed;
    // Must precede the Accept below, which refuses when it finds no open request.
    player.asked.insert(other.id);
    Send(other, ProtoDef::PUSH_ADD_FRIEND, AddFriendsResp::Make(player.id, player.name, player.icon));
    // Seeded players accept at once, except Grim, with whom a request stays open.
    if (other.seeded && other.id != Grim) Accept(other, player, true);
    return AddFriendsResp::Make(other.id, other.name, other.icon);
}

ChatRoom::Body ChatRoom::Accept(Player& player, Player& asker, bool accepts) {
    // Erasing both checks for the request and uses it up, so a second answer is refused. Declining
    // removes it too.
    if (asker.asked.erase(player.id) == 0) throw NotAllowed;
    if (accepts) {
        player.friends.insert(asker.id);
        asker.friends.insert(player.id);
        Send(asker, ProtoDef::PUSH_ACCEPT_FRIEND, AddFriendsResp::Make(player.id, player.name, player.icon));
    }
    return AddFriendsResp::Make(asker.id, asker.name, asker.icon);
}

ChatRoom::Body ChatRoom::Unfriend(Player& player, Player& other) {
    player.friends.erase(other.id);
    // A request that the other has open with this player goes as well.
    other.asked.erase(player.id);
    // The other is told only if the friendship was there on his side.
    if (other.friends.erase(player.id) > 0) Send(other, ProtoDef::PUSH_DELETE_FRIEND, Int64Resp::Make(player.id));
    return Int64Resp::Make(other.id);
}

ChatRoom::Body ChatRoom::Block(Player& player, Player& other, bool blocks) {
    player.blocked.erase(other.id);
    if (!blocks) return nullptr;
    player.blocked.insert(other.id);
    // Blocking ends the friendship and drops the other's open request. Unfriend's reply is not
    // needed, as this command answers without a body.
    Unfriend(player, other);
    return nullptr;
}

ChatRoom::Body ChatRoom::Search(const Player& player, std::string_view name) const {
    const auto reply = MakeRef<SearchFriendsResp>();
    for (const auto& [uid, other] : _players) {
        // Case is ignored and any part of a name matches, so an empty search finds everybody but
        // the player himself.
        const bool matches = engine::ToLower(other.name).find(engine::ToLower(name)) != name.npos;
        if (matches && uid != player.id) reply->Infos.push_back(InfoOf(other, ChatPlayerType::CHAT));
    }
    return reply;
}

// ---- Invitations

ChatRoom::Body ChatRoom::Invite(Player& player, Player& guest, Ref<ChatAllianceInfo> alliance, int64_t time) {
    if (!alliance) throw Unreadable;
    if (player.alliance <= 0 || alliance->Allianceid != player.alliance) throw NotAllowed;
    // An empty line is kept for the guest in a place of its own, which gives the invitation its
    // sender and a time that no other of his invitations has.
    const Line line = Keep({game::ChatKey::invitations, guest.id}, player, Addressed(MakeRef<ChatInfo>(), guest), time);
    // One invitation is held for each alliance; a newer one from the same alliance replaces it.
    Send(guest, ProtoDef::PUSH_ALLIANCE_INVITE, guest.invited[player.alliance] = Invitation::Make(line, alliance));
    return nullptr;
}

ChatRoom::Body ChatRoom::Invitations(const Player& player) const {
    const auto reply = MakeRef<InvatePlayerAllianceResp>();
    for (const auto& [alliance, invitation] : player.invited)
        reply->SendMessage2PlayerAllianceResp.push_back(invitation);
    return reply;
}

}  // namespace loopback
