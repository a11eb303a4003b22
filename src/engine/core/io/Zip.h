#pragma once

#include "engine/core/io/Bytes.h"

#include <chrono>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>

struct zip;

namespace engine {

class ZipError : public std::runtime_error {
public:
    using runtime_error::runtime_error;
};

// Reads a zip archive that lies in memory and may come from anywhere. Damage and a wrong password are ZipErrors.
// One thread at a time.
class ZipReader {
public:
    static constexpr size_t defaultLimit = size_t(512) << 20;

    explicit ZipReader(Bytes archive, const std::string& password = {});

    // In the archive's order; folders end with "/". They are not checked: one becomes a path only through SafeJoin.
    const std::vector<std::string>& Names() const { return _names; }
    std::optional<size_t> Find(std::string_view name) const;

    // Memory grows with what really comes out, not with what the entry claims. An entry above the limit is refused.
    Bytes Read(size_t index, size_t limit = defaultLimit) const;

private:
    Bytes _bytes;
    std::unique_ptr<zip, void (*)(zip*)> _archive;
    std::vector<std::string> _names;
};

// Makes a zip archive in memory. Failures are ZipErrors.
class ZipWriter {
public:
    using Time = std::chrono::system_clock::time_point;

    // Level 0 stores, 1 to 9 deflate. The password is the format's traditional one, which every tool can read and
    // which keeps out only the casual reader.
    explicit ZipWriter(int level = 6, std::string password = {});

    // The time is stored as the device's local time, in steps of two seconds and no earlier than 1980.
    void Add(std::string name, ByteSpan content, Time modified = {});

    Bytes Finish() const;

private:
    struct Entry {
        std::string name;
        Bytes content;
        Time modified;
    };

    int _level;
    std::string _password;
    std::vector<Entry> _entries;
};

}  // namespace engine
