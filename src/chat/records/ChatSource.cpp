#include "chat/records/ChatSource.h"

#include "config/Language.h"
#include "engine/core/json/Json.h"
#include "engine/text/Text.h"
#include "engine/widgets/text/Markup.h"
#include "foundation/text/Split.h"

#include <fmt/format.h>

namespace game {

ChatSource ChatSource::Read(std::string_view source) {
    if (source.find('&') == source.npos) return {.language = std::string(source), .skinId = 0};

    ChatSource facts;
    Parts parts(source, '&');
    const auto take = [&]<class T>(T& field) {
        if (parts == parts.end()) return;
        field = TryParse<T>(*parts).value_or(field);
        ++parts;
    };
    take(facts.language);
    take(facts.vipLevel);
    take(facts.power);
    take(facts.skinId);
    take(facts.broadcast);
    take(facts.bookmark);
    take(facts.packedBody);
    return facts;
}

std::string ChatSystemMessage::Pack() const {
    const std::string json = engine::ToJson(*this);
    return fmt::format("{0}{1}{0}", mark, engine::ReplaceAll(json, "&", "\\u0026"));
}

ChatSystemMessage ChatSystemMessage::Unpack(std::string_view packed) {
    packed.remove_prefix(std::min(packed.find_first_not_of(mark), packed.size()));
    packed = packed.substr(0, packed.find_last_not_of(mark) + 1);
    ChatSystemMessage message;
    engine::FromJson(engine::ParseJson(packed), message);
    return message;
}

std::string ChatSystemMessage::Text() const {
    std::vector<std::string> arguments;
    for (const std::string& name : pars) arguments.push_back(engine::StripMarkup(name));
    if (type == PackChatJsonType::ALLIANCE_PROMOTE || type == PackChatJsonType::ALLIANCE_DEMOTE) {
        if (pars.size() < 3 || otherPars.empty()) throw FormatError("a change of rank doesn't name the rank");
        arguments[2] = Language::GetContent(otherPars[0]);
    }
    return Language::GetContent(key, arguments);
}

}  // namespace game
