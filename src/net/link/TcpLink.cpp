#include "net/link/TcpLink.h"

#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "net/link/Addresses.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <fmt/format.h>
#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <unistd.h>

#include <atomic>
#include <condition_variable>
#include <cstring>
#include <mutex>
#include <thread>

namespace game::net {
namespace {

constexpr size_t receiveChunkSize = 65536;

std::error_code LastError() {
    return {errno, std::system_category()};
}

template <class Call>
auto Uninterrupted(Call call) {
    for (;;) {
        const auto result = call();
        if (result >= 0 || errno != EINTR) return result;
    }
}

union SocketAddress {
    sockaddr any;
    sockaddr_in v4;
    sockaddr_in6 v6;
};

SocketAddress MakeAddress(const std::string& text, int port, bool ipv6) {
    if (port < 0 || port > 65535) throw std::invalid_argument(fmt::format("{} is no port", port));
    if (!ParseAddress(text)) throw std::invalid_argument(fmt::format("\"{}\" is no IP address", text));

    SocketAddress address{.v6 = {}};
    if (ipv6 || IsIPv6(text)) {
        address.v6.sin6_family = AF_INET6;
        address.v6.sin6_port = htons(port);
        inet_pton(AF_INET6, (IsIPv6(text) ? text : "::ffff:" + text).c_str(), &address.v6.sin6_addr);
    } else {
        address.v4.sin_family = AF_INET;
        address.v4.sin_port = htons(port);
        inet_pton(AF_INET, text.c_str(), &address.v4.sin_addr);
    }
    return address;
}

template <class T>
void SetOption(int descriptor, int level, int name, const T& value) {
    setsockopt(descriptor, level, name, &value, sizeof value);
}

void SetTimeout(int descriptor, int name, std::chrono::milliseconds timeout) {
    SetOption(descriptor, SOL_SOCKET, name, timeval{timeout.count() / 1000, timeout.count() % 1000 * 1000});
}

}  // namespace

class TcpLink::Socket : public std::enable_shared_from_this<Socket> {
public:
    Socket(const SocketAddress& peer, const TcpOptions& options)
        : _peer(peer), _descriptor(socket(peer.any.sa_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)) {
        if (_descriptor < 0) throw std::system_error(LastError(), "no socket");
        if (HasIPv6()) SetOption(_descriptor, IPPROTO_IPV6, IPV6_V6ONLY, 0);
        if (options.receiveBufferSize) SetOption(_descriptor, SOL_SOCKET, SO_RCVBUF, options.receiveBufferSize);
        if (options.sendBufferSize) SetOption(_descriptor, SOL_SOCKET, SO_SNDBUF, options.sendBufferSize);
        SetOption(_descriptor, IPPROTO_TCP, TCP_NODELAY, 1);
        SetTimeout(_descriptor, SO_RCVTIMEO, options.receiveTimeout);
        SetTimeout(_descriptor, SO_SNDTIMEO, options.sendTimeout);
    }

    ~Socket() { close(_descriptor); }

    // The connect begins here and not on the thread, so that a shutdown at any later moment aborts it.
    void Connect(std::function<void(std::error_code)> done) {
        const std::lock_guard lock(_mutex);
        if (_closed) return;
        const bool begun = connect(_descriptor, &_peer.any, HasIPv6() ? sizeof _peer.v6 : sizeof _peer.v4) == 0 ||
                           errno == EINPROGRESS;
        Spawn([this, done = std::move(done), refusal = begun ? std::error_code() : LastError()] {
            const std::error_code error = refusal ? refusal : AwaitConnect();
            _connected = !error;
            if (!_closed) done(error);
        });
    }

    void Start(Handlers handlers) {
        const std::lock_guard lock(_mutex);
        if (_closed) return;
        _handlers = std::move(handlers);
        Spawn([this] { BreakOnException(&Socket::Receive); });
        Spawn([this] { BreakOnException(&Socket::Send); });
    }

    void WakeSender() {
        {
            const std::lock_guard lock(_mutex);
            if (std::exchange(_hasWork, true)) return;
        }
        _wake.notify_one();
    }

    void Close() {
        std::vector<std::jthread> threads;  // joined on the way out, after the lock is given back
        const std::lock_guard lock(_mutex);
        _closed = true;
        shutdown(_descriptor, SHUT_RDWR);
        _wake.notify_one();
        if (served != this) threads.swap(_threads);
    }

    // Threads are left only when the link is dropped from one of them, which can't join itself. The main thread does.
    void PassThreadsOn() {
        const std::lock_guard lock(_mutex);
        if (_threads.empty()) return;
        engine::MainThread::Post([threads = std::make_shared<std::vector<std::jthread>>(std::move(_threads))] {});
    }

    bool Connected() const { return _connected && !_closed; }
    bool HasIPv6() const { return _peer.any.sa_family == AF_INET6; }

    bool Alive() const {
        pollfd ended{_descriptor, POLLRDHUP, 0};
        return Connected() && !_broken && poll(&ended, 1, 0) <= 0;
    }

    std::optional<std::string> EndPoint(int (*ask)(int, sockaddr*, socklen_t*)) const {
        SocketAddress address{};
        socklen_t size = sizeof address;
        char host[NI_MAXHOST];
        char port[NI_MAXSERV];
        if (ask(_descriptor, &address.any, &size) != 0 ||
            getnameinfo(&address.any, size, host, sizeof host, port, sizeof port, NI_NUMERICHOST | NI_NUMERICSERV)) {
            return std::nullopt;
        }
        return HasIPv6() ? fmt::format("[{}]:{}", host, port) : fmt::format("{}:{}", host, port);
    }

private:
    static inline thread_local const Socket* served = nullptr;  // by the running thread

    void Spawn(std::function<void()> work) {
        _threads.emplace_back([self = shared_from_this(), work = std::move(work)] {
            served = self.get();
            try {
                work();
            } catch (const std::exception& failure) {
                engine::Log::Exception(failure);
            }
        });
    }

    std::error_code AwaitConnect() const {
        pollfd writable{_descriptor, POLLOUT, 0};
        if (Uninterrupted([&] { return poll(&writable, 1, -1); }) < 0) return LastError();
        int error = 0;
        socklen_t size = sizeof error;
        if (getsockopt(_descriptor, SOL_SOCKET, SO_ERROR, &error, &size) != 0) return LastError();
        fcntl(_descriptor, F_SETFL, fcntl(_descriptor, F_GETFL) & ~O_NONBLOCK);
        return {error, std::system_category()};
    }

    void BreakOnException(void (Socket::*loop)()) {
        try {
            (this->*loop)();
        } catch (const std::exception& failure) {
            Break({LinkBreak::Cause::BadData, {}, failure.what()});
        }
    }

    // The buffer grows only as bytes really arrive, whatever a frame claims.
    void Receive() {
        engine::Bytes buffer(receiveChunkSize);
        size_t filled = 0;
        for (;;) {
            if (filled == buffer.size()) buffer.resize(2 * filled);
            const size_t room = std::min(buffer.size() - filled, receiveChunkSize);
            const ssize_t count = Uninterrupted([&] { return recv(_descriptor, &buffer[filled], room, 0); });
            if (count < 0) return Fail(LinkBreak::Cause::ReceiveFailed);
            if (count == 0) return Break({LinkBreak::Cause::PeerClosed, {}, {}});
            if (_closed) return;

            filled += count;
            const size_t used = std::min(_handlers.onBytes({buffer.data(), filled}), filled);
            filled -= used;
            if (used > 0) std::memmove(buffer.data(), buffer.data() + used, filled);
        }
    }

    void Send() {
        engine::Bytes bytes;
        while (!Ended()) {
            bytes.clear();
            _handlers.nextToSend(bytes);
            if (bytes.empty()) {
                AwaitWork();
            } else if (!Write(bytes)) {
                // The receive thread meets the peer's end too, and tells of it behind the last bytes.
                if (errno == EPIPE || errno == ECONNRESET) return;
                return Fail(LinkBreak::Cause::SendFailed);
            } else if (_handlers.onSent && !_closed) {
                _handlers.onSent();
            }
        }
    }

    void AwaitWork() {
        std::unique_lock lock(_mutex);
        _wake.wait(lock, [this] { return _hasWork || Ended(); });
        _hasWork = false;
    }

    bool Write(engine::ByteSpan bytes) const {
        while (!bytes.empty()) {
            const ssize_t count =
                Uninterrupted([&] { return send(_descriptor, bytes.data(), bytes.size(), MSG_NOSIGNAL); });
            if (count < 0) return false;
            bytes = bytes.subspan(count);
        }
        return true;
    }

    void Fail(LinkBreak::Cause cause) {
        const std::error_code error = LastError();
        Break({cause, error, error.message()});
    }

    void Break(LinkBreak reason) {
        {
            const std::lock_guard lock(_mutex);
            if (Ended()) return;
            _broken = true;
            if (reason.error) _connected = false;
        }
        _wake.notify_one();
        reason.thread = gettid();
        _handlers.onBroken(reason);
    }

    bool Ended() const { return _closed || _broken; }

    const SocketAddress _peer;
    const int _descriptor;  // open until no thread can use it any more, so that its number isn't given out early
    Handlers _handlers;
    std::atomic<bool> _connected = false;

    std::mutex _mutex;  // guards all below; the two atomics are read without it
    std::condition_variable _wake;
    std::atomic<bool> _closed = false;
    std::atomic<bool> _broken = false;
    bool _hasWork = false;
    std::vector<std::jthread> _threads;
};

TcpLink::TcpLink(const std::string& address, int port, const TcpOptions& options)
    : _socket(std::make_shared<Socket>(MakeAddress(address, port, options.ipv6), options)) {}

TcpLink::~TcpLink() {
    Close();
    _socket->PassThreadsOn();
}

void TcpLink::Connect(std::function<void(std::error_code)> done) {
    std::shared_ptr(_socket)->Connect(std::move(done));
}

void TcpLink::Start(Handlers handlers) {
    std::shared_ptr(_socket)->Start(std::move(handlers));
}

void TcpLink::WakeSender() {
    _socket->WakeSender();
}

void TcpLink::Close() {
    _socket->Close();
}

bool TcpLink::Connected() const {
    return _socket->Connected();
}

bool TcpLink::Alive() const {
    return _socket->Alive();
}

std::optional<std::string> TcpLink::LocalEndPoint() const {
    return _socket->EndPoint(getsockname);
}

std::optional<std::string> TcpLink::RemoteEndPoint() const {
    return _socket->EndPoint(getpeername);
}

}  // namespace game::net
