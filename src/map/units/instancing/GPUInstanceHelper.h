#pragma once

#include "foundation/Engine.h"

namespace game {

// The clips of instanced zombies.
struct GPUInstanceRendererConst {
    static constexpr std::string_view ANIM_IDLE = "Idle", ANIM_WALK = "Walk", ANIM_ATTACK = "Attack",
                                      ANIM_DEATH = "Death";

    BOOST_DESCRIBE_CLASS(GPUInstanceRendererConst, (), (ANIM_IDLE, ANIM_WALK, ANIM_ATTACK, ANIM_DEATH), (), ())
};

// Knows the two models of each zombie template, and samples frame times by the number of zombies at the city's wall.
// Main thread only.
class GPUInstanceHelper {
public:
    struct Data {
        std::string key, customSkinPath, gpuInstancePath;

        BOOST_DESCRIBE_CLASS(Data, (), (key, customSkinPath, gpuInstancePath), (), ())
    };

    // Keys count in any case; a later entry replaces an earlier one.
    static void RegistetConverter(std::string key, std::string customSkinPath, std::string gpuInstancePath);
    static std::optional<Data> TryGetTemplatePathData(std::string_view key);
    static std::string Description();

    // Frames count from when the wall first appears, while it has zombies.
    static void OnWallAppear();
    static void OnWallDisappear() {}
    static void OnWallZombiesAdded(int count);
    static void OnWallZombiesDisposed(int count);
    static int wallZombiesCount();
    static void FrameUpdate(float deltaTime);
    static void SendEvent();  // what was sampled at the present number

    BOOST_DESCRIBE_CLASS(GPUInstanceHelper, (),
                         (RegistetConverter, TryGetTemplatePathData, Description, OnWallAppear, OnWallDisappear,
                          OnWallZombiesAdded, OnWallZombiesDisposed, wallZombiesCount, FrameUpdate, SendEvent),
                         (), ())
};

}  // namespace game
