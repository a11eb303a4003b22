#pragma once

#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

class DeploymentError : public std::runtime_error {
public:
    using runtime_error::runtime_error;
};

// What belongs to one installation and not into the code: keys, pass phrases, service identifiers. They stand in
// the content's deployment.json, one object of texts. No error ever shows a value. Any thread.
class Deployment {
public:
    static constexpr std::string_view fileName = "deployment.json";

    // Replaces all settings; without the file there are none. A damaged file is a DeploymentError and changes nothing.
    static void Load(const std::filesystem::path& file);

    // Empty when it is absent.
    static std::string Get(std::string_view key);

    // A DeploymentError that names the key when it is absent or empty.
    static std::string Require(std::string_view key);

    // For this run only.
    static void Set(std::string_view key, std::string_view text);
};

}  // namespace engine
