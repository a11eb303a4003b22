#pragma once

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <string>
#include <vector>

// Other programs, as the peers of benchmarks.

namespace bench {

// True when it has ended well.
inline bool RunProgram(std::vector<std::string> words) {
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    pid_t child = 0;
    int status = -1;
    if (posix_spawnp(&child, arguments[0], nullptr, nullptr, arguments.data(), environ) == 0)
        waitpid(child, &status, 0);
    return status == 0;
}

// Fetches the files "1" to `count`. In `output`, "#1" stands for the file's name.
inline bool Curl(const std::string& baseUrl, int count, int sideBySide, const std::string& output) {
    return RunProgram({"curl", "-s", "--no-progress-meter", "--noproxy", "*", "--parallel", "--parallel-immediate",
                       "--parallel-max", std::to_string(sideBySide), "-o", output,
                       baseUrl + "/[1-" + std::to_string(count) + "]"});
}

}  // namespace bench
