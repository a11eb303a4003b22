#include "resources/download/StreamingFileFlusher.h"

#include "foundation/io/FileManager.h"

namespace game {

StreamingFileFlusher::StreamingFileFlusher(std::filesystem::path path, Bytes data)
    : filePath(std::move(path)), _writer(&StreamingFileFlusher::Write, this, std::move(data)) {}

Ref<StreamingFileFlusher> StreamingFileFlusher::Create(std::filesystem::path path, Bytes data) {
    return MakeRef<StreamingFileFlusher>(std::move(path), std::move(data));
}

void StreamingFileFlusher::Write(Bytes data) {
    const FileCatchData written = FileManager::WriteAllBytes(filePath, ByteSpan(data));
    if (!written.state) _error = written.message.empty() ? "there is no path to write to" : written.message;
    _completed = true;
    _completed.notify_all();
}

}  // namespace game
