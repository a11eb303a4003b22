#include "engine/script/machine/translation/ProcessCopy.h"

#include <fcntl.h>
#include <poll.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <atomic>
#include <csignal>
#include <new>
#include <utility>

namespace engine::script {
namespace {

int toOriginal = -1;        // in the copy, the end of the pipe that it writes to
Bytes* toldHere = nullptr;  // where there is no copy

// Both processes see it.
std::atomic<size_t>& Place() {
    static void* const memory =
        mmap(nullptr, sizeof(std::atomic<size_t>), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) throw std::bad_alloc();
    return *static_cast<std::atomic<size_t>*>(memory);
}

// No handler of the game's sees a crash, and nothing reports it.
void CrashSilently() {
    for (const int signal : {SIGABRT, SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGTRAP}) std::signal(signal, SIG_DFL);
    prctl(PR_SET_DUMPABLE, 0);
    const int nowhere = open("/dev/null", O_WRONLY);
    for (const int stream : {STDOUT_FILENO, STDERR_FILENO}) dup2(nowhere, stream);
}

// An exception ends the copy like any other crash, and never gets back into the game.
[[noreturn]] void WorkAlone(const std::function<void()>& work) noexcept {
    prctl(PR_SET_PDEATHSIG, SIGKILL);  // a stuck one would stay for ever, with all files of a game that was ended
    CrashSilently();
    work();
    _exit(0);
}

ProcessCopy::Outcome WorkHere(const std::function<void()>& work) {
    ProcessCopy::Outcome outcome{};
    toldHere = &outcome.told;
    try {
        work();
    } catch (...) {
        outcome.end = ProcessCopy::End::Crashed;
    }
    toldHere = nullptr;
    outcome.place = Place();
    return outcome;
}

// Returns whether the copy has ended by itself. The wait is in short steps, so that a pause of the whole game hardly
// counts.
bool Listen(int pipe, Bytes& told, int patience) {
    std::array<std::byte, 1 << 16> part;
    size_t lastPlace = 0;
    for (int idleSeconds = 0; idleSeconds < patience;) {
        pollfd news{.fd = pipe, .events = POLLIN};
        const int ready = poll(&news, 1, 1000);
        if (ready < 0) continue;  // by a signal, such as a profiler's
        const ssize_t size = ready ? read(pipe, part.data(), part.size()) : -1;
        if (size == 0) return true;
        if (size > 0) told.insert(told.end(), part.begin(), part.begin() + size);
        const bool moves = std::exchange(lastPlace, Place()) != lastPlace;
        idleSeconds = ready || moves ? 0 : idleSeconds + 1;
    }
    return false;
}

}  // namespace

ProcessCopy::Outcome ProcessCopy::Do(const std::function<void()>& work, int patience) {
    Place() = 0;
    int pipe[2];
    if (pipe2(pipe, O_CLOEXEC) < 0) return WorkHere(work);
    const pid_t copy = fork();
    if (copy == 0) {
        toOriginal = pipe[1];
        WorkAlone(work);
    }
    close(pipe[1]);
    Outcome outcome{};
    const bool isStuck = copy > 0 && !Listen(pipe[0], outcome.told, patience);
    close(pipe[0]);
    if (copy < 0) return WorkHere(work);

    if (isStuck) kill(copy, SIGKILL);
    int status = 0;
    while (waitpid(copy, &status, 0) < 0 && errno == EINTR) {
    }
    // A system that is short of memory ends it in the same way.
    const bool wasEnded = WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL;
    outcome.end = wasEnded ? End::Stuck : status == 0 ? End::Done : End::Crashed;
    outcome.place = Place();
    return outcome;
}

void ProcessCopy::Tell(ByteSpan bytes) {
    if (toldHere) {
        toldHere->insert(toldHere->end(), bytes.begin(), bytes.end());
        return;
    }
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
