#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

// What both kinds of list need. A fault is an exception.

namespace assets {

// What a call throws gets the file and the line's number in front.
void ForEachLine(const std::filesystem::path& file, const std::function<void(std::string_view)>& take);

bool IsBlankOrComment(std::string_view line);
std::vector<std::string> Split(std::string_view text, char separator);  // each trimmed; empty ones stay

void Write(const std::filesystem::path& file, std::string_view bytes);  // makes the folders on the way

}  // namespace assets
