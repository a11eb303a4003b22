// The main function of all test programs.
//   game-tests --gtest_filter=NAME   as googletest does it: in this process, which suits a debugger and a single test
//   game-tests SOURCE_FILE [ENDING]  the tests of that file, each in a process of its own, so that statics can't leak
//                                    between them; only those whose suite's name has that ending

#include "support/Preparation.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sanitizer/lsan_interface.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstring>

#pragma weak __lsan_do_recoverable_leak_check  // there only with the address sanitizer

namespace {

constexpr rlim_t longestTest = 300;     // in seconds of the processor: others may use the machine too
constexpr unsigned longestWait = 1200;  // for a test that hangs without using it

std::vector<std::string> TestsOf(std::string_view file, std::string_view ending) {
    std::vector<std::string> names;
    const testing::UnitTest& all = *testing::UnitTest::GetInstance();
    for (int i = 0; i < all.total_test_suite_count(); ++i) {
        const testing::TestSuite& suite = *all.GetTestSuite(i);
        if (!std::string_view(suite.name()).ends_with(ending)) continue;
        for (int k = 0; k < suite.total_test_count(); ++k) {
            const testing::TestInfo& test = *suite.GetTestInfo(k);
            if (test.file() == file) names.push_back(std::string(suite.name()) + "." + test.name());
        }
    }
    return names;
}

// A copy of this process does the test, since starting the whole program anew costs more than most tests. It shows its
// output only where the test fails.
bool Passes(const std::string& name) {
    std::FILE* output = std::tmpfile();
    std::fflush(nullptr);
    const pid_t child = fork();
    if (child == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        const rlimit time = {longestTest, longestTest + 1};
        setrlimit(RLIMIT_CPU, &time);
        alarm(longestWait);
        for (const int stream : {STDOUT_FILENO, STDERR_FILENO}) dup2(fileno(output), stream);
        GTEST_FLAG_SET(filter, name);
        const int result = RUN_ALL_TESTS();
        if (!__lsan_do_recoverable_leak_check) std::exit(result);
        std::fflush(nullptr);
        _exit(result || __lsan_do_recoverable_leak_check());  // to unmake all statics would take as long as a test
    }

    int status = -1;
    waitpid(child, &status, 0);
    if (status != 0) {
        std::rewind(output);
        char buffer[4096];
        while (const size_t size = std::fread(buffer, 1, sizeof buffer, output)) std::fwrite(buffer, 1, size, stdout);
        std::printf("%s failed%s%s\n\n", name.c_str(), WIFSIGNALED(status) ? ": " : "",
                    WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : "");
    }
    std::fclose(output);
    return status == 0;
}

}  // namespace

int main(int count, char** arguments) {
    testing::InitGoogleMock(&count, arguments);
    if (count < 2) return RUN_ALL_TESTS();

    const std::vector<std::string> tests = TestsOf(arguments[1], count > 2 ? arguments[2] : "");
    support::Preparation::DoAll();
    const auto passed = std::ranges::count_if(tests, Passes);
    std::printf("%td of %zu tests passed\n", passed, tests.size());
    return tests.empty() || passed < std::ssize(tests);
}
