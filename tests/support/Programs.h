#pragma once

#include <sys/types.h>

#include <functional>
#include <string>
#include <vector>

namespace support {

struct Ended {
    int code;            // -1 after a crash
    std::string output;  // both streams
};

// Runs a program to its end, and no shell. `onOutput` sees all of its output so far whenever there is more.
Ended RunProgram(std::vector<std::string> words,
                 const std::function<void(pid_t, const std::string& output)>& onOutput = {});

}  // namespace support
