#include "engine/core/io/Zip.h"

#include <fmt/format.h>
#include <zip.h>
#include <algorithm>
#include <cstring>
#include <deque>
#include <mutex>

namespace engine {
namespace {

using Archive = std::unique_ptr<zip_t, void (*)(zip_t*)>;
using Source = std::unique_ptr<zip_source_t, void (*)(zip_source_t*)>;

constexpr size_t emptyArchiveSize = 22;
constexpr std::string_view endRecordMark = "PK\5\6";
constexpr std::time_t earliestStamp = 315'619'200;  // 2 January 1980, which is in 1980 in every time zone
constexpr size_t firstReadSize = 1 << 20;

Source MemorySource(ByteSpan bytes) {
    Source source(zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr), zip_source_free);
    if (!source) throw std::bad_alloc();
    return source;
}

Archive Open(const Source& source, int flags) {
    // Guards the C library's time zone, which each entry's stamp reads anew: the thread sanitizer can't see its lock.
    static std::mutex zone;
    const std::lock_guard lock(zone);

    zip_error_t error;
    zip_error_init(&error);
    Archive archive(zip_open_from_source(source.get(), flags, &error), zip_discard);
    const std::string reason = archive ? "" : zip_error_strerror(&error);
    zip_error_fini(&error);
    if (!archive) throw ZipError("the zip archive can't be opened: " + reason);
    zip_source_keep(source.get());  // the archive has taken over one count
    return archive;
}

[[noreturn]] void FailEntry(std::string_view name, std::string_view reason) {
    throw ZipError(fmt::format("zip entry \"{}\": {}", name, reason));
}

// An entry's content, as libzip asks for it. Its own buffer source won't do: the password's check byte is made from
// the time that the source tells, which has to be the entry's.
struct StampedContent {
    ByteSpan bytes;
    std::time_t modified;
    size_t position = 0;

    static zip_int64_t Serve(void* state, void* data, zip_uint64_t size, zip_source_cmd_t command) {
        auto& self = *static_cast<StampedContent*>(state);
        switch (command) {
            case ZIP_SOURCE_OPEN: self.position = 0; return 0;
            case ZIP_SOURCE_READ: return self.Read(static_cast<std::byte*>(data), size);
            case ZIP_SOURCE_STAT: return self.Describe(*static_cast<zip_stat_t*>(data));
            case ZIP_SOURCE_SUPPORTS: return ZIP_SOURCE_SUPPORTS_READABLE;
            default: return 0;
        }
    }

    zip_int64_t Read(std::byte* out, size_t room) {
        const size_t count = std::min(room, bytes.size() - position);
        std::copy_n(bytes.data() + position, count, out);
        position += count;
        return count;
    }

    zip_int64_t Describe(zip_stat_t& stat) const {
        zip_stat_init(&stat);
        stat.size = bytes.size();
        stat.mtime = modified;
        stat.valid = ZIP_STAT_SIZE | ZIP_STAT_MTIME;
        return sizeof stat;
    }
};

bool AddEntry(zip_t* archive, const std::string& name, StampedContent& content, int level,
              const std::string& password) {
    zip_source_t* source = zip_source_function(archive, StampedContent::Serve, &content);
    const zip_int64_t index = source ? zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_GUESS) : -1;
    if (index < 0) {
        zip_source_free(source);
        return false;
    }
    if (zip_set_file_compression(archive, index, level == 0 ? ZIP_CM_STORE : ZIP_CM_DEFLATE, level) < 0) return false;
    return password.empty() || zip_file_set_encryption(archive, index, ZIP_EM_TRAD_PKWARE, password.c_str()) == 0;
}

Bytes ReadBack(zip_source_t* source) {
    zip_stat_t stat;
    if (zip_source_stat(source, &stat) == 0 && zip_source_open(source) == 0) {
        Bytes bytes(stat.size);
        const zip_int64_t count = zip_source_read(source, bytes.data(), bytes.size());
        zip_source_close(source);
        if (count == std::ssize(bytes)) return bytes;
    }
    throw ZipError("the finished zip archive can't be read back");
}

}  // namespace

ZipReader::ZipReader(Bytes archive, const std::string& password)
    : _bytes(std::move(archive)), _archive(nullptr, zip_discard) {
    if (_bytes.size() < emptyArchiveSize) throw ZipError("the zip archive can't be opened: it is too short");
    _archive = Open(MemorySource(_bytes), ZIP_RDONLY);
    if (!password.empty()) zip_set_default_password(_archive.get(), password.c_str());

    const zip_int64_t count = zip_get_num_entries(_archive.get(), 0);
    for (zip_int64_t index = 0; index < count; ++index) {
        const char* name = zip_get_name(_archive.get(), index, ZIP_FL_ENC_GUESS);
        _names.emplace_back(name ? name : "");
    }
}

std::optional<size_t> ZipReader::Find(std::string_view name) const {
    const zip_int64_t index = zip_name_locate(_archive.get(), std::string(name).c_str(), ZIP_FL_ENC_GUESS);
    if (index < 0 || _names[index] != name) return std::nullopt;
    return index;
}

Bytes ZipReader::Read(size_t index, size_t limit) const {
    const std::string& name = _names.at(index);
    zip_stat_t stat;
    if (zip_stat_index(_archive.get(), index, 0, &stat) < 0) FailEntry(name, zip_strerror(_archive.get()));
    if (stat.size > limit) FailEntry(name, fmt::format("{} bytes are more than the limit of {}", stat.size, limit));

    const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen_index(_archive.get(), index, 0), zip_fclose);
    if (!file) FailEntry(name, zip_strerror(_archive.get()));

    // There is always room for one byte more than claimed: only the read that finds the end compares the checksum.
    Bytes content;
    size_t filled = 0;
    while (filled <= stat.size) {
        const size_t step = std::max(filled, firstReadSize);
        content.resize(filled + std::min<size_t>(stat.size - filled, step) + 1);
        const zip_int64_t count = zip_fread(file.get(), content.data() + filled, content.size() - filled);
        if (count < 0) FailEntry(name, zip_file_strerror(file.get()));
        if (count == 0) break;
        filled += count;
    }
    if (filled != stat.size) FailEntry(name, "it hasn't the size that it claims");
    content.resize(filled);
    return content;
}

ZipWriter::ZipWriter(int level, std::string password) : _level(level), _password(std::move(password)) {
    if (level < 0 || level > 9) throw ZipError(fmt::format("the zip level {} is not between 0 and 9", level));
}

void ZipWriter::Add(std::string name, ByteSpan content, Time modified) {
    _entries.push_back({std::move(name), ToBytes(content), modified});
}

Bytes ZipWriter::Finish() const {
    if (_entries.empty()) {  // libzip writes nothing at all then
        Bytes bytes = ToBytes(endRecordMark);
        bytes.resize(emptyArchiveSize);
        return bytes;
    }

    std::deque<StampedContent> contents;
    const Source target = MemorySource({});
    Archive archive = Open(target, ZIP_TRUNCATE);
    for (const Entry& entry : _entries) {
        contents.push_back({entry.content, std::max(Time::clock::to_time_t(entry.modified), earliestStamp)});
        if (!AddEntry(archive.get(), entry.name, contents.back(), _level, _password)) {
            FailEntry(entry.name, zip_strerror(archive.get()));
        }
    }
    if (zip_close(archive.get()) < 0) {
        throw ZipError(fmt::format("the zip archive can't be written: {}", zip_strerror(archive.get())));
    }
    archive.release();  // closing has freed it
    return ReadBack(target.get());
}

}  // namespace engine
