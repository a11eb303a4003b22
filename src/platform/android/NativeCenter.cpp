/*
 * Asks an Android object about the screen, clipboard and memory, asks its class about storage
 * space, and applies binary patches to files. AndroidObj() fetches the object on first use, and
 * the methods that need it go through there. Patching makes no Android call: it reads both inputs,
 * builds the result in memory and writes it, turning exceptions into a result code.
 */
#include "platform/android/NativeCenter.h"

#include "engine/core/io/Files.h"
#include "engine/time/Clock.h"
#include "foundation/io/FileManager.h"
#include "foundation/io/codecs/BinaryPatch.h"

namespace game {
namespace {

// Turns an absent file into an exception, so that PatchFile can log the path and give 1.
Bytes RequireFile(const std::string& path) {
    std::optional<Bytes> content = engine::ReadFile(path);
    if (!content) throw engine::FileError("there is no file " + path);
    return std::move(*content);
}

bool IsSameFile(const std::string& a, const std::string& b) {
    std::error_code absent;
    return std::filesystem::equivalent(a, b, absent);
}

}  // namespace

int NativeCenter::GetScreenTopMargin() {
    return android::Call<int>(AndroidObj(), "getScreenTopMargin");
}

void NativeCenter::CopyContentToClipBoard(std::string_view str) {
    android::Call(AndroidObj(), "CopyContentToClipBoard", str);
}

std::string NativeCenter::AndroidPasteContentFormClipBoard() {
    return android::Call<std::string>(AndroidObj(), "PasteContentFormClipBoard");
}

int64_t NativeCenter::GetAvailableSpace(bool isExternalStorage) const {
    return android::Call<int64_t>(className, "availableSpace", isExternalStorage);
}

int64_t NativeCenter::GetTotalSpace(bool isExternalStorage) const {
    return android::Call<int64_t>(className, "totalSpace", isExternalStorage);
}

int64_t NativeCenter::GetBusySpace(bool isExternalStorage) const {
    return android::Call<int64_t>(className, "busySpace", isExternalStorage);
}

int64_t NativeCenter::GetSystemAvailableMemory() {
    return android::Call<int64_t>(AndroidObj(), "GetAvailableMemory");
}

int64_t NativeCenter::GetAppUsingMemory() {
    return android::Call<int64_t>(AndroidObj(), "GetAppUsingMemory");
}

int64_t NativeCenter::GetLaunchSystemTime() const {
    return engine::Clock::TickCount();
}

int NativeCenter::PatchFile(const std::string& oldFilePath, const std::string& patchFilePath,
                            const std::string& outPatchFile) {
    try {
        const bool inPlace = IsSameFile(outPatchFile, oldFilePath) || IsSameFile(outPatchFile, patchFilePath);
        // An old output is removed first so that a failure can't leave it looking like a fresh
        // result. When the output is also an input, deleting it would destroy what is about to be
        // read.
        if (!inPlace) FileManager::DeleteFile(outPatchFile);
        // Both inputs are in memory before the write starts, which is what lets the output replace
        // one of them.
        engine::WriteFile(outPatchFile, ApplyBinaryPatch(RequireFile(oldFilePath), RequireFile(patchFilePath)));
        return 0;
    } catch (const std::exception& failure) {
        engine::Log::Error("patching " + oldFilePath + " failed: " + failure.what());
        return 1;
    }
}

const android::Handle& NativeCenter::AndroidObj() {
    // Stored only once the call succeeds; after a failure the handle is still empty and the next
    // use tries again.
    if (!_androidObj) _androidObj = android::Call<android::Handle>(className, "GetInstance", "Native");
    return _androidObj;
}

}  // namespace game
