#pragma once

// The requests to the login centre, ClientConfig::PRELOGIN_IP. Main thread only.
//
// Each callback may be empty, and is called once, in a later frame, with a JSON object for the scripts:
//     {"success":true,"error":"","rawData":"<the reply>"}
// Login and Bind try a second time, at the backup address when the first was the release's.
//
// A `param` is a JSON object of texts, in which a missing member is empty; anything else throws, and nothing is sent.
// Tokens are masked in the log from their first use on, and replies are neither logged nor reported.

#include "engine/scene/routines/Routine.h"
#include "platform/PlatformFacade.h"

namespace game::account {

// The deployment setting with the login's "Referer" header.
inline constexpr std::string_view refererSetting = "client.referer";

// What the platform says of itself.
struct Origin {
    std::string channelId;
    std::string adId;
    std::string packageName;
};

// With the texts of SdkLogin. The release's last reply is stored, encrypted, and stands in when both tries fail: for
// the same account of the SDK only. A refusal is not stored.
void Login(const Origin& origin, PlatformFacade::TextCallback callback);

// id, token, platform, bindId, bindToken, bindPlatform, serverId, name, head
void Bind(std::string_view param, PlatformFacade::TextCallback callback);

// token, platform, roleId, deviceId
void Unbind(std::string_view param, PlatformFacade::TextCallback callback);

// token, platform, deviceId
void FindUsers(std::string_view param, PlatformFacade::TextCallback callback);

// With a callback it asks once; without, every two seconds until the request succeeds.
engine::Routine SendConsent(std::string userId, bool agreed, PlatformFacade::PlatformRequestDelegate callback);

}  // namespace game::account
