/*
 * Builds readable texts about memory, screen, graphics, system and application. The methods gather
 * Fact entries, and Listed joins them into one string, so the line layout lies in the end text of
 * the entries. Figures come from the engine's device and screen records and from NativeCenter,
 * which is looked up at each use. GetSystemInfo puts its own facts before those of Capabilities,
 * just as GetMemory puts ProcessMemory before its own.
 */
#include "platform/device/DebugHelper.h"

#include "engine/device/Application.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "foundation/MacroDefinition.h"
#include "foundation/device/DeviceLevelManager.h"
#include "foundation/text/Format.h"
#include "platform/android/NativeCenter.h"

namespace game {
namespace {

using engine::Application;
using engine::device;
using engine::screen;

// A label, its value and what follows them, which is a line break unless given. Spaces as the end
// keep the next fact on the same line.
struct Fact {
    std::string_view label;
    FormatArgument value;
    std::string_view end = "\n";
};

std::string Listed(std::initializer_list<Fact> facts) {
    std::string text;
    // Nothing is added between the parts: the label "Gyro: " with the value "supported" gives
    // "Gyro: supported" and then the end text.
    for (const Fact& fact : facts) text.append(fact.label).append(fact.value.ToText()).append(fact.end);
    return text;
}

// Throws instead of returning null, because the callers use the result at once.
NativeCenter& Native() {
    NativeCenter* center = NativeCenter::Instance();
    if (!center) throw std::logic_error("there is no NativeCenter yet");
    return *center;
}

std::string ProcessMemory() {
    const auto size = DebugHelper::GetFormatValue;
    if (MacroDefinition::ENGINE_EDITOR()) {
        // The last entry here ends in spaces, so the first figure that GetMemory appends shares
        // its line. The list for devices closes its line instead.
        return Listed({{"引擎保留内存：", size(Native().GetTotalReservedMemoryLong()), " "},
                       {"引擎已用内存：", size(Native().GetTotalAllocatedMemoryLong())},
                       {"引擎空闲内存：", size(Native().GetTotalUnusedReservedMemoryLong()), "  "}});
    }
    return Listed({{"系统可用内存：", size(Native().GetSystemAvailableMemory()), " "},
                   {"App已使用内存：", size(Native().GetAppUsingMemory())}});
}

std::string Capabilities() {
    const auto has = [](bool supported) { return supported ? "supported" : "not supported"; };
    const engine::GraphicsFacts& graphics = device.graphics;
    // The last entry has an empty end, so the whole system text closes without a line break.
    return Listed({
        {"Max Texture Size: ", graphics.maxTextureSize},
        {"Max Cubemap Size: ", graphics.maxCubemapSize},
        {"Accelerometer: ", has(device.hasAccelerometer)},
        {"Gyro: ", has(device.hasGyroscope)},
        {"Location Service: ", has(device.hasLocationService)},
        {"Image Effects: ", has(graphics.imageEffects)},
        {"RenderToCubemap: ", has(graphics.renderToCubemap)},
        {"Compute Shaders: ", has(graphics.computeShaders)},
        {"Shadows: ", has(graphics.shadows)},
        {"Instancing: ", has(graphics.instancing)},
        {"Motion Vectors: ", has(graphics.motionVectors)},
        {"3D Textures: ", has(graphics.textures3D)},
        {"3D Render Textures: ", has(graphics.renderTextures3D)},
        {"2D Array Textures: ", has(graphics.arrayTextures)},
        {"Cubemap Array Textures: ", has(graphics.cubemapArrayTextures), ""},
    });
}

}  // namespace

std::string DebugHelper::GetFormatValue(int64_t bytes) {
    constexpr int kilobyte = 1024, megabyte = kilobyte * kilobyte;
    // The limits belong to the smaller unit: 1024 gives "1024.00B", 1025 gives "1.001KB" and
    // 1048576 gives "1024.000KB". Negative values stay in bytes too.
    if (bytes <= kilobyte) return Format("{0:0.00}B", bytes);
    // The cast comes before the division, which would otherwise be one of integers and lose the
    // fraction: 1536 gives 1.5.
    if (bytes <= megabyte) return Format("{0:0.000}KB", static_cast<float>(bytes) / kilobyte);
    // There is no larger unit, so 3 gigabytes read as "3072.000MB".
    return Format("{0:0.000}MB", static_cast<float>(bytes) / megabyte);
}

std::string DebugHelper::GetMemory() {
    // The three space queries get the same flag, so that total, used and free describe one
    // storage. Their results are shown as megabytes directly, without GetFormatValue.
    constexpr bool external = true;
    const engine::MemoryUse& use = device.memoryUse;
    return ProcessMemory() + Listed({
                                 {"GPU分配内存：", GetFormatValue(use.graphicsDriver), "  "},
                                 {"托管堆保留内存：", GetFormatValue(use.heapReserved)},
                                 {"托管堆已用内存：", GetFormatValue(use.heapUsed), "  "},
                                 {"临时分配器的内存：", GetFormatValue(use.temporary)},
                                 {"系统总共空间大小：", Native().GetTotalSpace(external), "MB  "},
                                 {"系统已用空间大小：", Native().GetBusySpace(external), "MB\n"},
                                 {"系统可用空间大小：", Native().GetAvailableSpace(external), "MB  "},
                             });
}

std::string DebugHelper::GetSystemInfo() {
    const engine::GraphicsFacts& graphics = device.graphics;
    const engine::Rect safe = screen.safeArea;
    // The end text of the device identifier leaves a blank-looking line before the application's
    // facts. The last entry's end carries the note on multi-threading, which thus stands after the
    // company though it comes from the graphics facts.
    const std::string facts = Listed({
        {"设备分级(1-3)：", DeviceLevelManager::Instance().deviceLevel},
        {"SafeArea ：",
         Format("(x:{0:F2}, y:{1:F2}, width:{2:F2}, height:{3:F2})", safe.x, safe.y, safe.width, safe.height)},
        {"ScreenTopMargin ：", Native().GetScreenTopMargin()},
        {"DPI：", screen.dpi},
        {"分辨率：", Format("{0} x {1} @ {2}Hz", screen.width, screen.height, screen.refreshRate)},
        {"操作系统：", device.system},
        {"系统内存：", device.memory, "MB \n"},
        {"处理器：", device.processor},
        {"处理器数量：", device.processorCount},
        {"显卡：", graphics.name},
        {"显卡类型：", graphics.type},
        {"显存：", graphics.memory, "MB \n"},
        {"显卡标识：", graphics.id},
        {"显卡供应商：", graphics.vendor},
        {"显卡供应商标识码：", graphics.vendorId},
        {"设备模式：", device.model},
        {"设备名称：", device.name},
        {"设备类型：", engine::EnumName(device.type)},
        {"设备标识：", device.identifier, "\n \n"},
        {"项目名称：", Application::product},
        {"项目ID：", Application::identifier},
        {"项目版本：", Application::version},
        {"引擎版本：", Application::engineVersion},
        {"公司名称：", Application::company, graphics.multiThreaded ? " multi-threaded\n" : "\n"},
    });
    // The facts end in a line break, so the capabilities begin on their own line.
    return facts + Capabilities();
}

}  // namespace game
