#pragma once

#include "engine/core/Describe.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

BOOST_DEFINE_ENUM_CLASS(DeviceType, Unknown, Handheld, Console, Desktop)

struct Drive {
    std::string path;
    int64_t totalBytes = 0;
    int64_t freeBytes = 0;
};

struct GraphicsFacts {
    std::string name = "Recorder";
    std::string type = "None";  // of the programming interface
    std::string vendor = "Example";
    int id = 0;
    int vendorId = 0;
    int memory = 1024;  // megabytes
    int maxTextureSize = 8192;
    int maxCubemapSize = 8192;
    bool multiThreaded = false;

    bool imageEffects = true;
    bool renderToCubemap = true;
    bool computeShaders = true;
    bool shadows = true;
    bool instancing = true;
    bool motionVectors = true;
    bool textures3D = true;
    bool renderTextures3D = true;
    bool arrayTextures = true;
    bool cubemapArrayTextures = true;
};

// What the program has taken, in bytes.
struct MemoryUse {
    int64_t graphicsDriver = 0;
    int64_t heapReserved = 0;
    int64_t heapUsed = 0;
    int64_t temporary = 0;
};

// What the phone says of itself. Plain values: those of an ordinary phone, until the start or a test sets others.
struct Device {
    std::string model = "Example Phone";
    std::string name = "phone";
    DeviceType type = DeviceType::Handheld;
    std::string identifier = "00000000000000000000000000000001";
    std::string system = "Android OS 12 / API-31";
    std::string userName = "player";

    std::string processor = "ARM64";
    int processorCount = 8;
    int memory = 4096;  // megabytes
    MemoryUse memoryUse;
    std::vector<Drive> drives = {{"/", int64_t(64) << 30, int64_t(32) << 30}};
    std::vector<std::string> addresses = {"127.0.0.1"};  // its own, in the resolver's order

    bool hasAccelerometer = true;
    bool hasGyroscope = true;
    bool hasLocationService = true;

    GraphicsFacts graphics;
    std::vector<std::string> qualityLevels = {"Low", "Medium", "High"};
    int qualityLevel = 2;
};

inline Device device;

}  // namespace engine
