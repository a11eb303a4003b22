/*
 * Drops queued requests from the front, and signs a request with an MD5 digest.
 */
#include "chat/text/TranslateService.h"

#include "engine/device/Deployment.h"
#include "foundation/io/codecs/Md5.h"

#include <fmt/format.h>

namespace game {

void TranslateService::SendTranslationRequest() {
    if (!_queue.empty()) _queue.pop_front();
}

std::string TranslateService::GetMD5String(int64_t time, std::string_view sc, std::string_view tl) {
    // The parts are joined without separators, and their order is part of the signature: changing
    // it changes the digest.
    const std::string text = fmt::format("{}{}{}{}{}", sc, tl, engine::Deployment::Require(channelSetting), time,
                                         engine::Deployment::Require(secretSetting));
    return Md5::HexOf(engine::AsBytes(text));
}

}  // namespace game
