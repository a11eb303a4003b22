#pragma once

#include "foundation/Engine.h"

#include <filesystem>
#include <thread>

namespace game {

// Writes one file on a thread of its own, whole or not at all; its folder must exist. Its end waits for the write.
class StreamingFileFlusher : public Object {
public:
    StreamingFileFlusher(std::filesystem::path path, Bytes data);
    static Ref<StreamingFileFlusher> Create(std::filesystem::path path, Bytes data);

    const std::filesystem::path filePath;

    // Any thread. A write that has failed is completed too.
    bool completed() const { return _completed; }
    void Wait() const { _completed.wait(false); }

    // Empty while it runs, and after a success.
    std::string error() const { return completed() ? _error : ""; }

private:
    void Write(Bytes data);

    std::string _error;  // the writer's until _completed
    std::atomic<bool> _completed = false;
    std::jthread _writer;

    BOOST_DESCRIBE_CLASS(StreamingFileFlusher, (), (Create, filePath, completed, Wait, error), (), ())
};

}  // namespace game
