#pragma once

#include "engine/scene/Component.h"
#include "platform/android/AndroidCall.h"

namespace game {

// Device facts and the clipboard, as the Android side has them; its failures reach the caller. The application's
// entry carries the one there is. Main thread only.
class NativeCenter : public Component {
public:
    static constexpr std::string_view className = "com.android.android.NativeCenter";

    // The last that was created; null without one.
    static NativeCenter* Instance() { return _instance; }

    // Pixels that a notch hides.
    int GetScreenTopMargin();
    int GetScreenBottomMargin() const { return 0; }

    void CopyContentToClipBoard(std::string_view str);
    std::string AndroidPasteContentFormClipBoard();

    // Megabytes.
    int64_t GetAvailableSpace(bool isExternalStorage) const;
    int64_t GetTotalSpace(bool isExternalStorage) const;
    int64_t GetBusySpace(bool isExternalStorage) const;

    // Bytes. A device doesn't know the last three.
    int64_t GetSystemAvailableMemory();
    int64_t GetAppUsingMemory();
    int64_t GetTotalReservedMemoryLong() const { return 0; }
    int64_t GetTotalAllocatedMemoryLong() const { return 0; }
    int64_t GetTotalUnusedReservedMemoryLong() const { return 0; }

    // Milliseconds since the system started; wraps at 32 bits.
    int64_t GetLaunchSystemTime() const;

    // Writes the patched file (see BinaryPatch.h) and gives 0. A failure is logged and gives 1; no output is left then,
    // not even that of an earlier run. The output may be one of the inputs, which a failure leaves alone.
    static int PatchFile(const std::string& oldFilePath, const std::string& patchFilePath,
                         const std::string& outPatchFile);

protected:
    void OnCreated() override { _instance = this; }

private:
    const android::Handle& AndroidObj();

    static inline Weak<NativeCenter> _instance;
    android::Handle _androidObj;

    BOOST_DESCRIBE_CLASS(NativeCenter, (Component),
                         (Instance, GetScreenTopMargin, GetScreenBottomMargin, CopyContentToClipBoard,
                          AndroidPasteContentFormClipBoard, GetAvailableSpace, GetTotalSpace, GetBusySpace,
                          GetSystemAvailableMemory, GetAppUsingMemory, GetTotalReservedMemoryLong,
                          GetTotalAllocatedMemoryLong, GetTotalUnusedReservedMemoryLong, GetLaunchSystemTime,
                          PatchFile),
                         (), ())
};

}  // namespace game
