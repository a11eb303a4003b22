#include "engine/script/machine/translation/ProcessCopy.h"

#include <fcntl.h>
#include <poll.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <atomic>
#include <csignal>
#include <system_error>

namespace engine::script {
namespace {

int toOriginal = -1;  // in the copy, the end of the pipe that it writes to

void Require(bool success) {
    if (!success) throw std::system_error(errno, std::generic_category(), "the process can't be copied");
}

// Both processes see it.
std::atomic<size_t>& Place() {
    static void* const memory =
        mmap(nullptr, sizeof(std::atomic<size_t>), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    Require(memory != MAP_FAILED);
    return *static_cast<std::atomic<size_t>*>(memory);
}

// No handler of the game's sees a crash, and nothing reports it.
void CrashSilently() {
    for (const int signal : {SIGABRT, SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGTRAP}) std::signal(signal, SIG_DFL);
    const rlimit noFile{};
    setrlimit(RLIMIT_CORE, &noFile);
    const int nowhere = open("/dev/null", O_WRONLY);
    for (const int stream : {STDOUT_FILENO, STDERR_FILENO}) dup2(nowhere, stream);
}

// An exception ends the copy like any other crash, and never gets back into the game.
[[noreturn]] void WorkAlone(const std::function<void()>& work) noexcept {
    CrashSilently();
    work();
    _exit(0);
}

// Returns whether the copy has ended by itself. The wait is in short steps, so that a pause of the whole game hardly
// counts.
bool Listen(int pipe, Bytes& told, int patience) {
    std::array<std::byte, 1 << 16> part;
    size_t lastPlace = 0;
    for (int idleSeconds = 0; idleSeconds < patience;) {
        pollfd news{.fd = pipe, .events = POLLIN};
        const bool tells = poll(&news, 1, 1000) > 0;
        const ssize_t size = tells ? read(pipe, part.data(), part.size()) : -1;
        if (size == 0) return true;
        if (size > 0) told.insert(told.end(), part.begin(), part.begin() + size);
        const bool moves = std::exchange(lastPlace, Place()) != lastPlace;
        idleSeconds = tells || moves ? 0 : idleSeconds + 1;
    }
    return false;
}

}  // namespace

ProcessCopy::Outcome ProcessCopy::Do(const std::function<void()>& work, int patience) {
    Place() = 0;
    int pipe[2];
    Require(pipe2(pipe, O_CLOEXEC) == 0);
    const pid_t copy = fork();
    if (copy == 0) {
        toOriginal = pipe[1];
        WorkAlone(work);
    }
    close(pipe[1]);
    Outcome outcome{};
    const bool isStuck = copy > 0 && !Listen(pipe[0], outcome.told, patience);
    close(pipe[0]);
    Require(copy > 0);

    if (isStuck) kill(copy, SIGKILL);
    int status = 0;
    while (waitpid(copy, &status, 0) < 0 && errno == EINTR) {
    }
    outcome.end = isStuck ? End::Stuck : status == 0 ? End::Done : End::Crashed;
    outcome.place = Place();
    return outcome;
}

void ProcessCopy::Tell(ByteSpan bytes) {
    while (!bytes.empty()) {
        const ssize_t written = write(toOriginal, bytes.data(), bytes.size());
        if (written < 0 && errno != EINTR) _exit(1);
        bytes = bytes.subspan(std::max<ssize_t>(written, 0));
    }
}

void ProcessCopy::Reach(size_t place) {
    Place() = place;
}

}  // namespace engine::script
