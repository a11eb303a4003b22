#pragma once

#include "foundation/Engine.h"

namespace game {

// The own player as the chat sees him. Scripts fill it after the game's login, and may change it at any time.
class ChatPlayerData : public Object {
public:
    static constexpr int SERVER_ID_MASK = 4095;

    // Makes a new Instance.
    static void Init(int serverId, int64_t gameUid, int64_t allianceId, std::string name, std::string ico,
                     std::string allianceTag, std::string pfToken, std::string_view version, std::string ptUserId);

    static ChatPlayerData* Instance() { return _instance.Get(); }  // null before Init
    static const ChatPlayerData& Current();                        // throws before Init

    static int GetServerIdByUid(int64_t uid) { return static_cast<int>(uid & SERVER_ID_MASK); }

    // "[K-12][TAG]Name", for any player.
    static std::string NameWithServer(int64_t uid, std::string_view allianceTag, std::string_view name);

    bool HasAlliance() const { return AllianceId > 0; }

    int ServerId = 0;
    int64_t GameUid = 0;
    std::string Name;
    std::string Photo;
    int64_t AllianceId = 0;
    std::string AllianceTag;
    std::string GAME_VERSION;
    std::string PtUserId;
    std::string Pftoken;  // secret
    int SkinGroup = 0;
    std::string PhotoUrl;
    int64_t Power = 0;
    bool IsVipActive = false;
    int VipLevel = 0;

private:
    static Ref<ChatPlayerData> _instance;

    BOOST_DESCRIBE_CLASS(ChatPlayerData, (),
                         (SERVER_ID_MASK, Init, Instance, GetServerIdByUid, HasAlliance, ServerId, GameUid, Name, Photo,
                          AllianceId, AllianceTag, GAME_VERSION, PtUserId, Pftoken, SkinGroup, PhotoUrl, Power,
                          IsVipActive, VipLevel),
                         (), ())
};

}  // namespace game
