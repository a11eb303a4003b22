#include "engine/device/Deployment.h"

#include "engine/core/io/Files.h"
#include "engine/core/json/Json.h"

#include <fmt/format.h>
#include <boost/json/value.hpp>
#include <map>
#include <mutex>

namespace engine {
namespace {

using Settings = std::map<std::string, std::string, std::less<>>;

std::mutex settingsMutex;  // guards settings
Settings settings;

Settings Parse(std::string_view text) {
    const boost::json::value json = ParseJson(text);
    if (!json.is_object()) throw std::runtime_error("it holds no object");

    Settings parsed;
    for (const auto& member : json.get_object()) {
        const std::string key(member.key());
        if (!member.value().is_string()) throw std::runtime_error(fmt::format("\"{}\" is no text", key));
        parsed.emplace(key, std::string_view(member.value().get_string()));
    }
    return parsed;
}

}  // namespace

void Deployment::Load(const std::filesystem::path& file) {
    try {
        const std::optional<Bytes> bytes = ReadFile(file);
        Settings loaded = bytes ? Parse(AsText(*bytes)) : Settings();
        const std::lock_guard lock(settingsMutex);
        settings = std::move(loaded);
    } catch (const std::runtime_error& error) {
        throw DeploymentError(fmt::format("{}: {}", file.string(), error.what()));
    }
}

std::string Deployment::Get(std::string_view key) {
    const std::lock_guard lock(settingsMutex);
    const auto found = settings.find(key);
    return found == settings.end() ? "" : found->second;
}

std::string Deployment::Require(std::string_view key) {
    std::string text = Get(key);
    if (text.empty()) throw DeploymentError(fmt::format("the setting \"{}\" is missing from {}", key, fileName));
    return text;
}

void Deployment::Set(std::string_view key, std::string_view text) {
    const std::lock_guard lock(settingsMutex);
    settings.insert_or_assign(std::string(key), text);
}

}  // namespace engine
