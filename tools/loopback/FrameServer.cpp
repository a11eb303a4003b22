#include "loopback/FrameServer.h"

#include "engine/core/Log.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/write.hpp>
#include <deque>
#include <future>
#include <map>
#include <thread>

namespace loopback {
namespace {

namespace asio = boost::asio;
using asio::ip::tcp;
using boost::system::error_code;

// Nothing tells a sender that its peer has read; this is long enough for a client that is waiting in a receive.
constexpr std::chrono::milliseconds pauseAtCut{2};

class Connection : public std::enable_shared_from_this<Connection> {
public:
    Connection(int id, tcp::socket socket, const FrameServer::Protocol& protocol, std::function<void()> onEnd)
        : _id(id),
          _socket(std::move(socket)),
          _pause(_socket.get_executor()),
          _protocol(protocol),
          _onEnd(std::move(onEnd)) {}

    void Read() {
        if (_filled == _received.size()) _received.resize(2 * _filled);
        _socket.async_read_some(asio::buffer(_received) + _filled,
                                [this, self = shared_from_this()](error_code error, size_t count) {
                                    if (error) return End();
                                    _filled += count;
                                    HandOverFrames();
                                    if (_socket.is_open()) Read();
                                });
    }

    void Send(const Reply& reply) {
        engine::ByteSpan rest = reply.bytes;
        std::chrono::milliseconds delay = reply.delay;
        for (const size_t cut : reply.cutAt) {
            const size_t size = std::min(cut - (reply.bytes.size() - rest.size()), rest.size());
            Queue(rest.first(size), std::exchange(delay, pauseAtCut));
            rest = rest.subspan(size);
        }
        Queue(rest, delay);
        _pieces.back().thenDrop = reply.thenDrop;
        if (!std::exchange(_writing, true)) {
            asio::post(_socket.get_executor(), [this, self = shared_from_this()] { WriteNext(); });
        }
    }

    void End() {
        if (!_socket.is_open()) return;
        error_code ignored;
        _socket.close(ignored);
        _pause.cancel();
        _onEnd();
    }

private:
    struct Piece {
        engine::Bytes bytes;
        std::chrono::milliseconds delay;
        bool thenDrop = false;
    };

    void HandOverFrames() try {
        engine::ByteSpan rest(_received.data(), _filled);
        while (_socket.is_open() && !rest.empty()) {
            const std::optional<size_t> size = _protocol.frameSize(rest);
            if (!size || *size > rest.size()) break;
            _protocol.onFrame(_id, rest.first(*size));
            rest = rest.subspan(*size);
        }
        std::memmove(_received.data(), rest.data(), rest.size());
        _filled = rest.size();
    } catch (const std::exception& failure) {
        engine::Log::Exception(failure);
        End();
    }

    // What may go out together is joined, to be written in one call.
    void Queue(engine::ByteSpan bytes, std::chrono::milliseconds delay) {
        if (_pieces.empty() || delay.count() > 0 || _pieces.back().thenDrop) _pieces.push_back({{}, delay});
        _pieces.back().bytes.insert(_pieces.back().bytes.end(), bytes.begin(), bytes.end());
    }

    void WriteNext() {
        _writing = !_pieces.empty();
        if (!_writing) return;
        _current = std::move(_pieces.front());
        _pieces.pop_front();
        if (_current.delay.count() == 0) return WriteCurrent();
        _pause.expires_after(_current.delay);
        _pause.async_wait([this, self = shared_from_this()](error_code) { WriteCurrent(); });
    }

    void WriteCurrent() {
        asio::async_write(_socket, asio::buffer(_current.bytes),
                          [this, self = shared_from_this()](error_code error, size_t) {
                              if (error || _current.thenDrop) return End();
                              WriteNext();
                          });
    }

    const int _id;
    tcp::socket _socket;
    asio::steady_timer _pause;
    const FrameServer::Protocol& _protocol;
    const std::function<void()> _onEnd;

    engine::Bytes _received = engine::Bytes(65536);
    size_t _filled = 0;
    std::deque<Piece> _pieces;
    Piece _current;
    bool _writing = false;
};

}  // namespace

class FrameServer::Implementation {
public:
    Implementation(Protocol protocol, uint16_t port)
        : _protocol(std::move(protocol)), _address(asio::ip::address_v4::loopback(), port) {
        Bind(_reservation);
        _address = _reservation.local_endpoint();
        SetDoor(Door::Open);
        _thread = std::jthread([this] {
            const auto staysUp = asio::make_work_guard(_context);
            _context.run();
        });
    }

    void Stop() {
        _context.stop();
        if (_thread.joinable()) _thread.join();
    }

    uint16_t Port() const { return _address.port(); }

    // At once when it is asked from the server's own thread.
    template <class Work>
    void Run(Work work) {
        if (_context.get_executor().running_in_this_thread()) return work();
        asio::post(_context, std::move(work));
    }

    template <class Action>
    void ForEach(int id, Action action) {
        for (auto next = _connections.lower_bound(id); next != _connections.end();) {
            const auto [number, connection] = *next++;  // a copy, since the action may end it
            if (id != everyone && number != id) return;
            action(*connection);
        }
    }

    void SetDoor(Door door) {
        if (door == std::exchange(_door, door)) return;
        _plug.close();
        if (door != Door::Open) _listener.close();
        if (door == Door::Refusing) return;

        if (!_listener.is_open()) Bind(_listener);
        if (door == Door::Open) {
            _listener.listen();
            return Accept();
        }
        // While a listener's queue is full, the system leaves further connects unanswered.
        _listener.listen(0);
        _plug.connect(_address);
        _plugAddress = _plug.local_endpoint();
    }

    std::atomic<int> accepted = 0;
    std::atomic<int> open = 0;

private:
    void Bind(tcp::acceptor& acceptor) const {
        acceptor.open(tcp::v4());
        acceptor.set_option(tcp::acceptor::reuse_address(true));
        acceptor.bind(_address);
    }

    void Accept() {
        _listener.async_accept([this](error_code error, tcp::socket socket) {
            if (error == asio::error::operation_aborted) return;
            if (!error) Admit(std::move(socket));
            if (_door == Door::Open) Accept();
        });
    }

    void Admit(tcp::socket socket) {
        error_code error;
        if (socket.remote_endpoint(error) == _plugAddress && !error) {
            _plugAddress = {};
            return;
        }
        socket.set_option(tcp::no_delay(true), error);
        const int id = accepted + 1;
        const auto connection = std::make_shared<Connection>(id, std::move(socket), _protocol, [this, id] {
            _connections.erase(id);
            --open;
        });
        _connections[id] = connection;
        ++open;
        ++accepted;
        connection->Read();
    }

    const Protocol _protocol;
    tcp::endpoint _address;
    asio::io_context _context{1};
    tcp::acceptor _reservation{_context};  // never listens: keeps the port ours while the door is shut
    tcp::acceptor _listener{_context};
    tcp::socket _plug{_context};  // fills the listener's queue
    tcp::endpoint _plugAddress;
    Door _door = Door::Refusing;
    std::map<int, std::shared_ptr<Connection>> _connections;
    std::jthread _thread;
};

FrameServer::FrameServer(Protocol protocol, uint16_t port)
    : _implementation(std::make_unique<Implementation>(std::move(protocol), port)) {}

FrameServer::~FrameServer() {
    Stop();
}

void FrameServer::Stop() {
    _implementation->Stop();
}

uint16_t FrameServer::Port() const {
    return _implementation->Port();
}

void FrameServer::Send(int connection, Reply reply) {
    _implementation->Run([&server = *_implementation, connection, reply = std::move(reply)] {
        server.ForEach(connection, [&](Connection& each) { each.Send(reply); });
    });
}

void FrameServer::Drop(int connection) {
    _implementation->Run(
        [&server = *_implementation, connection] { server.ForEach(connection, [](Connection& each) { each.End(); }); });
}

void FrameServer::SetDoor(Door door) {
    std::packaged_task<void()> change([&] { _implementation->SetDoor(door); });
    std::future<void> changed = change.get_future();
    _implementation->Run(std::move(change));
    changed.get();
}

int FrameServer::ConnectionCount() const {
    return _implementation->accepted;
}

int FrameServer::OpenCount() const {
    return _implementation->open;
}

}  // namespace loopback
