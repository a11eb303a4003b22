#pragma once

#include <optional>
#include <string>
#include <vector>

namespace game {

// Where one kind of system keeps the game's folders. The paths are empty until Init.
class IPlatform {
public:
    virtual ~IPlatform() = default;

    virtual std::string name() const = 0;
    virtual void Init() = 0;

    const std::string& persistentDataPath() const { return _persistentDataPath; }
    const std::string& streamingAssetsPath() const { return _streamingAssetsPath; }
    const std::string& streamingAssetsWWWPath() const { return _streamingAssetsWWWPath; }  // for web requests

    // Name and paths for the log. Made at the first call; logInfo is empty until then.
    const std::string& ToString();
    const std::string& logInfo() const { return _logInfo; }

protected:
    void SetPaths(std::string persistent, const std::string& urlPrefix);
    virtual std::string Information() const;

private:
    std::string _persistentDataPath;
    std::string _streamingAssetsPath;
    std::string _streamingAssetsWWWPath;
    std::string _logInfo;
};

class EditorPlatform final : public IPlatform {
public:
    std::string name() const override { return "Editor"; }
    void Init() override;
};

class IOSPlatform final : public IPlatform {
public:
    std::string name() const override { return "ios"; }
    void Init() override;

private:
    std::string Information() const override;
};

class AndroidPlatform final : public IPlatform {
public:
    std::string name() const override { return "Android"; }
    void Init() override;

    static std::string GetPersistentDataPath();

    // The folder that the names spell from the root on, made if only the last is missing. Nothing when it can't be
    // made or written.
    static std::optional<std::string> GetPersistentDataPath(const std::vector<std::string>& folders);

    // The application's folder in the shared storage, or else its private one.
    static std::optional<std::string> persistentDataPathInternal();
};

}  // namespace game
