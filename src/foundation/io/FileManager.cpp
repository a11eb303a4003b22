/*
 * Reads, writes, copies, moves, lists and deletes files and folders. Operations that report a
 * FileCatchData mostly run as a lambda inside Recorded, which turns exceptions into a failed
 * record, so the helpers in the unnamed namespace simply throw. Empty paths are mostly sorted out
 * before that, with Refused or an absent result. Nothing is remembered between calls, so a result
 * tells only how things stood at that moment.
 */
#include "foundation/io/FileManager.h"

#include "engine/core/Log.h"
#include "engine/core/io/Files.h"
#include "engine/text/Text.h"
#include "engine/time/Clock.h"
#include "engine/web/WebRequest.h"
#include "foundation/MacroDefinition.h"
#include "foundation/io/BinaryExtension.h"
#include "foundation/io/FileStream.h"
#include "foundation/io/PathUtil.h"

#include <fmt/chrono.h>

namespace game {
namespace {

namespace fs = std::filesystem;

// A failure without a message, for calls that are turned down before an operation runs.
FileCatchData Refused() {
    return {.state = false};
}

// An operation that takes the record sets its state and data itself. One that takes nothing
// succeeds by returning, since state starts out true. Only what derives from std::exception is
// caught.
template <class Operation>
FileCatchData Recorded(Operation operation) {
    FileCatchData record;
    try {
        if constexpr (std::invocable<Operation>) {
            operation();
        } else {
            operation(record);
        }
    } catch (const std::exception& failure) {
        record.state = false;
        record.message = failure.what();
    }
    return record;
}

[[noreturn]] void Fail(const char* what, const fs::path& path, std::errc reason) {
    throw fs::filesystem_error(what, path, std::make_error_code(reason));
}

void WriteIntoExistingFolder(const fs::path& file, engine::ByteSpan bytes) {
    // engine::WriteFile would make a missing folder, so the callers that require one need this
    // test. A bare file name has no parent path and is let through.
    if (file.has_parent_path() && !fs::is_directory(file.parent_path())) {
        Fail("cannot write", file, std::errc::no_such_file_or_directory);
    }
    engine::WriteFile(file, bytes);
}

void Copy(const fs::path& from, const fs::path& to) {
    // The whole content is in memory before the target is written, so a file can even be copied
    // onto itself.
    const auto content = engine::ReadFile(from);
    if (!content) Fail("cannot copy", from, std::errc::no_such_file_or_directory);
    engine::WriteFile(to, *content);
}

// All below the folder, also behind links. `above` holds the real folders on the way there.
void ListThroughLinks(const fs::path& folder, std::vector<fs::path> above, std::vector<fs::directory_entry>& entries) {
    const fs::path real = fs::canonical(folder);
    // A folder that is its own ancestor would be listed forever: with a/b linking back to a, the
    // real path of a/b is already in `above`. As `above` is passed by value, two links side by
    // side to one folder are no cycle, and both are listed.
    if (std::ranges::count(above, real)) Fail("cannot copy", folder, std::errc::too_many_symbolic_link_levels);
    above.push_back(real);
    for (const fs::directory_entry& entry : fs::directory_iterator(folder)) {
        // Added before its content, so a folder comes ahead of all that lies in it.
        entries.push_back(entry);
        if (entry.is_directory()) ListThroughLinks(entry.path(), above, entries);
    }
}

// Replaces the target. Between two file systems a file can only be copied.
void Move(const fs::path& from, const fs::path& to) {
    if (!fs::is_regular_file(from)) Fail("cannot move", from, std::errc::no_such_file_or_directory);
    FileManager::CheckFileAndCreateDirWhenNeeded(to);
    std::error_code error;
    // The error code, unlike an exception, lets the one case that has a remedy be told apart from
    // the rest.
    fs::rename(from, to, error);
    if (!error) return;
    if (error != std::errc::cross_device_link) throw fs::filesystem_error("cannot move", from, to, error);
    // The source goes only after the copy is complete, so a failed copy leaves it in place.
    Copy(from, to);
    fs::remove(from);
}

// The iterator type decides the depth, the predicate what is kept. The folder is made absolute
// first, which makes the entries' paths full ones. A folder that doesn't exist throws.
template <class Iterator, class Wanted>
FileManager::Paths List(const fs::path& folder, Wanted wanted) {
    FileManager::Paths paths;
    if (folder.empty()) return paths;
    for (const fs::directory_entry& entry : Iterator(fs::absolute(folder))) {
        if (wanted(entry)) paths.push_back(entry.path());
    }
    return paths;
}

// The status follows links, so a link to a file counts as a file.
bool IsFile(const fs::directory_entry& entry) {
    return entry.is_regular_file();
}

bool IsFolder(const fs::directory_entry& entry) {
    return entry.is_directory();
}

// On a mismatch only the last * takes one character more, so no pattern is slower than quadratic.
bool Matches(std::u16string_view name, std::u16string_view pattern) {
    size_t next = 0;
    std::optional<std::pair<size_t, size_t>> behindStar;  // in the name, in the pattern
    for (size_t at = 0; at < name.size();) {
        // The star is tested before equality, so that a * in the name itself can't use it up as an
        // ordinary character.
        if (next < pattern.size() && pattern[next] == '*') {
            behindStar = {at, ++next};
        } else if (next < pattern.size() && (pattern[next] == '?' || pattern[next] == name[at])) {
            ++at;
            ++next;
        } else if (behindStar) {
            // Lets the last star swallow one character more and tries the rest of the pattern
            // again from there. For abcbc and a*bc, the first bc uses up the pattern too early;
            // the star then grows to take bc, and the second bc matches.
            at = ++behindStar->first;
            next = behindStar->second;
        } else {
            return false;
        }
    }
    // The name is used up, so only stars may be left: a* matches a, but a? doesn't.
    return pattern.find_first_not_of('*', next) == pattern.npos;
}

}  // namespace

engine::Bytes FileCatchData::bytes() const {
    if (const auto* text = std::get_if<std::string>(&data)) return engine::ToBytes(*text);
    const auto* held = std::get_if<engine::Bytes>(&data);
    return held ? *held : engine::Bytes();
}

bool FileManager::FileExist(const Path& path) {
    std::error_code ignored;
    // With an error code, a path that can't be examined yields false instead of an exception.
    return fs::is_regular_file(path, ignored);
}

bool FileManager::DirectoryExist(const Path& path) {
    std::error_code ignored;
    return fs::is_directory(path, ignored);
}

int64_t FileManager::GetLength(const Path& path) {
    return path.empty() ? 0 : static_cast<int64_t>(fs::file_size(path));
}

std::string FileManager::GetFileLastWriteTime(const Path& path) {
    const engine::SystemTime written = std::chrono::file_clock::to_sys(fs::last_write_time(path));
    // fmt::gmtime shifts nothing itself, so the zone's offset is added beforehand. It is asked for
    // the time of writing, not for now.
    return fmt::format("{:%A, %d %B %Y  %H:%M:%S}", fmt::gmtime(written + engine::Clock::ZoneOffset(written)));
}

FileManager::Result FileManager::ReadAllBytes(const Path& path) {
    if (path.empty()) return std::nullopt;
    return Recorded([&](FileCatchData& record) {
        auto bytes = engine::ReadFile(path);
        record.state = bytes.has_value();
        if (bytes) record.data = std::move(*bytes);
    });
}

FileManager::Result FileManager::ReadAllText(const Path& path) {
    Result record = ReadAllBytes(PathUtil::Replace(path.native()));
    // A true state means that data holds Bytes, so std::get can't throw. After a failure data
    // becomes an empty string, so a record from here has text in either case.
    if (record) record->data = record->state ? DecodeMarkedText(std::get<engine::Bytes>(record->data)) : std::string();
    return record;
}

std::optional<std::vector<std::string>> FileManager::ReadAllLines(const Path& path) {
    const auto bytes = FileExist(path) ? engine::ReadFile(path) : std::nullopt;
    if (!bytes) return std::nullopt;

    const std::string text = DecodeMarkedText(*bytes);
    std::vector<std::string> lines;
    for (size_t start = 0; start < text.size();) {
        const size_t end = std::min(text.find_first_of("\r\n", start), text.size());
        lines.push_back(text.substr(start, end - start));
        // A pair \r\n counts as one break, and a break at the very end adds no empty line:
        // "a\r\n\nb\n" gives a, an empty line and b. Without a further break, end is the text's
        // size, which compare still accepts, and start moves past it.
        start = end + (text.compare(end, 2, "\r\n") == 0 ? 2 : 1);
    }
    return lines;
}

FileManager::Result FileManager::ReadStreamingAssets(std::string_view path) {
    // Only an Android build outside the editor needs the web request; elsewhere the path is that
    // of an ordinary file.
    if (!MacroDefinition::ENGINE_ANDROID() || MacroDefinition::ENGINE_EDITOR()) return ReadAllBytes(path);

    return Recorded([&](FileCatchData& record) {
        const auto request = engine::WebRequest::Get(path);
        request->Wait();
        record.state = request->Result() == engine::WebResult::Success && !request->Body().empty();
        if (record.state) record.data = engine::ToBytes(request->Body());
    });
}

FileCatchData FileManager::WriteAllBytes(const Path& filePath, std::optional<engine::ByteSpan> bytes) {
    // Absent bytes are refused, but present ones of length zero are written as an empty file.
    if (filePath.empty() || !bytes) return Refused();
    return Recorded([&] { WriteIntoExistingFolder(filePath, *bytes); });
}

FileCatchData FileManager::WriteAllBytes(const Path& filePath, std::optional<engine::ByteSpan> bytes, int from,
                                         int length) {
    if (filePath.empty() || !bytes) return Refused();
    // The range is checked before the file is touched.
    return Recorded([&] { WriteIntoExistingFolder(filePath, CheckedRange(*bytes, from, length)); });
}

FileManager::Result FileManager::WriteAllBytes(const Path& filePath, std::string_view data) {
    if (filePath.empty() || data.empty()) return std::nullopt;
    return WriteAllBytes(filePath, engine::AsBytes(data));
}

FileManager::Result FileManager::WriteAllText(const Path& path, std::string_view info, TextEncoding encoding) {
    if (path.empty() || info.empty()) return std::nullopt;
    return WriteAllBytes(path, EncodeMarkedText(info, encoding));
}

FileManager::Result FileManager::WriteAllText(const Path& path, std::string_view info) {
    if (path.empty() || info.empty()) return std::nullopt;
    // Goes straight to engine::WriteFile, past the test for an existing folder.
    return Recorded([&] { engine::WriteFile(path, info); });
}

void FileManager::AppendAllText(const Path& path, std::string_view contents) {
    FileStream file(path, FileAccess::Write, FileMode::Append);
    file.Write(engine::AsBytes(contents));
    file.Close();
}

FileCatchData FileManager::FileMove(const Path& fromPath, const Path& targetPath) {
    if (fromPath.empty() || targetPath.empty()) return Refused();
    return Recorded([&] {
        // Move would replace the target, so the refusal has to come first. FileRename calls Move
        // without it and does replace.
        if (fs::exists(targetPath)) Fail("cannot move", targetPath, std::errc::file_exists);
        Move(fromPath, targetPath);
    });
}

FileManager::Result FileManager::CopyFile(const Path& from, const Path& to) {
    if (from.empty() || to.empty()) return std::nullopt;
    // A missing source is refused without a message; one that vanishes after this test fails in
    // Copy with one.
    return FileExist(from) ? Recorded([&] { Copy(from, to); }) : Refused();
}

FileManager::Result FileManager::CopyDirectory(const Path& from, const Path& to) {
    if (from.empty() || to.empty()) return std::nullopt;
    return Recorded([&] {
        // Listed before anything is made, so a copy into the folder itself comes to an end.
        std::vector<fs::directory_entry> entries;
        // A source that is no folder leaves the list empty, and the call still makes the target
        // and succeeds.
        if (fs::is_directory(from)) ListThroughLinks(from, {}, entries);

        fs::create_directories(to);
        for (const fs::directory_entry& entry : entries) {
            // Copying a to d turns a/b/c.txt into d/b/c.txt.
            const Path target = to / entry.path().lexically_relative(from);
            if (entry.is_directory()) {
                fs::create_directories(target);
            } else if (entry.is_regular_file()) {
                Copy(entry.path(), target);
            } else {
                // Neither folder nor file, such as a link whose target is gone. What was copied
                // before it stays.
                Fail("cannot copy", entry.path(), std::errc::not_supported);
            }
        }
    });
}

void FileManager::FileRename(const Path& filePath, const Path& newName) {
    Recorded([&] { Move(filePath, newName); });
}

FileCatchData FileManager::CreateDirectory(const Path& path) {
    return path.empty() ? Refused() : Recorded([&] { fs::create_directories(path); });
}

void FileManager::CheckFileAndCreateDirWhenNeeded(const Path& filePath) {
    // A bare file name has no folder to make, and create_directories fails on an empty path.
    if (filePath.has_parent_path()) fs::create_directories(filePath.parent_path());
}

FileCatchData FileManager::DeleteFile(const Path& path) {
    if (path.empty()) return Refused();
    return Recorded([&] {
        // A folder under this path is left alone, and the call still counts as a success.
        if (fs::is_regular_file(path)) fs::remove(path);
    });
}

FileManager::Result FileManager::DeleteDirectory(const Path& path) {
    if (path.empty()) return std::nullopt;
    return Recorded([&] {
        // Links inside the folder are removed as links; what they point to stays.
        if (fs::is_directory(path)) fs::remove_all(path);
    });
}

bool FileManager::ClearDirectory(const Path& folderPath) {
    if (folderPath.empty()) return true;

    // The result is absent only for an empty path, which is ruled out above, so it can be
    // dereferenced.
    FileCatchData record = *DeleteDirectory(folderPath);
    // Skipped after a failed deletion, so the record keeps that failure's message for the log. A
    // folder that was missing is made as well.
    if (record.state) record = CreateDirectory(folderPath);
    if (record.state) return true;
    engine::Log::Error(
        fmt::format("SafeClearDir failed! path = {} with err = {}", folderPath.native(), record.message));
    return false;
}

FileManager::Paths FileManager::GetDirectoryChildren(const Path& path) {
    return List<fs::directory_iterator>(path, [](const auto&) { return true; });
}

FileManager::Paths FileManager::GetFilesInFolder(const Path& path) {
    return List<fs::directory_iterator>(path, IsFile);
}

FileManager::Paths FileManager::GetDirsInFolder(const Path& path) {
    return List<fs::directory_iterator>(path, IsFolder);
}

FileManager::Paths FileManager::GetAllFilesInFolder(const Path& path) {
    // By default this iterator doesn't enter linked folders, unlike ListThroughLinks.
    return List<fs::recursive_directory_iterator>(path, IsFile);
}

FileManager::Paths FileManager::GetAllDirsInFolder(const Path& path) {
    return List<fs::recursive_directory_iterator>(path, IsFolder);
}

FileManager::Paths FileManager::GetSpecifyFilesInFolder(const Path& path, std::string_view pattern) {
    const std::u16string wanted = engine::ToUtf16(pattern);
    return List<fs::recursive_directory_iterator>(path, [&](const fs::directory_entry& entry) {
        // Only the file's name is compared, not its folders. In UTF-16 a ? stands for one code
        // unit, so é in its single-character form counts once, though it takes two bytes in UTF-8.
        return IsFile(entry) && Matches(engine::ToUtf16(entry.path().filename().native()), wanted);
    });
}

}  // namespace game
