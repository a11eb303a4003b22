#pragma once

#include "engine/app/Engine.h"

#include <filesystem>
#include <optional>

namespace game {

// One run of the game, from its engine to the end of its last service. One at a time; when it has gone, the process
// may start another.
class GameRun {
public:
    static constexpr std::string_view startUpScene = "Scenes/Launch";

    // `data` is the folder that outlasts the run. Throws for damaged deployment settings.
    GameRun(const std::filesystem::path& content, const std::filesystem::path& data);
    ~GameRun();

    // Loads the start-up scene, whose AppLaunch starts with the next frame. Deployment settings, the device's facts and
    // the Android side are settled before. Throws when the scene is missing or damaged.
    void Launch();

    engine::Engine& TheEngine() { return *_engine; }

private:
    std::optional<engine::Engine> _engine;
};

}  // namespace game
