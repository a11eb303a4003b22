#pragma once

#include "engine/core/io/Zip.h"

#include <future>

namespace engine {

// The thread that reads the files of bundles outside the frames, one after the other. Main thread.
class ArchiveThread {
public:
    // The first one starts the thread.
    static std::future<ZipReader> Add(std::packaged_task<ZipReader()> reading);

    // Blocks until all that were added are read.
    static void Wait();

    // For the engine's end: drops those that haven't begun and joins the thread.
    static void Stop();
};

}  // namespace engine
