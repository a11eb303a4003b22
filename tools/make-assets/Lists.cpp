/*
 * Reads and writes the text files that the lists need. ForEachLine passes lines on untrimmed, and
 * IsBlankOrComment and Split do the trimming, which also removes the carriage return of Windows
 * line ends.
 */
#include "Lists.h"

#include <fmt/format.h>

#include <fstream>

namespace assets {
namespace {

std::string_view Trim(std::string_view text) {
    const size_t first = text.find_first_not_of(" \t\r");
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(" \t\r") + 1 - first);
}

}  // namespace

void ForEachLine(const std::filesystem::path& file, const std::function<void(std::string_view)>& take) {
    std::ifstream stream(file);
    if (!stream) throw std::runtime_error(file.string() + " can't be read");
    std::string line;
    for (int number = 1; std::getline(stream, line); ++number) {
        try {
            // The view is valid only during this call, as the next line reuses the string.
            take(line);
        } catch (const std::exception& failure) {
            throw std::runtime_error(fmt::format("{}:{}: {}", file.string(), number, failure.what()));
        }
    }
}

bool IsBlankOrComment(std::string_view line) {
    return Trim(line).empty() || Trim(line).starts_with("//");
}

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    // Gives at least one part, even for an empty text, so callers may read the first. "a||" gives
    // "a" and two empty parts.
    for (size_t start = 0; start <= text.size();) {
        const size_t end = std::min(text.find(separator, start), text.size());
        parts.emplace_back(Trim(text.substr(start, end - start)));
        start = end + 1;
    }
    return parts;
}

void Write(const std::filesystem::path& file, std::string_view bytes) {
    create_directories(file.parent_path());
    std::ofstream stream(file, std::ios::binary);
    // Flushed before the test, since a failure while the stream closes would go unnoticed.
    if (!(stream << bytes << std::flush)) throw std::runtime_error(file.string() + " can't be written");
}

}  // namespace assets
