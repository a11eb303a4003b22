#include "loopback/HttpServer.h"

#include "engine/device/Application.h"
#include "loopback/SelfSigned.h"

#include <fmt/format.h>
#include <sys/socket.h>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/read.hpp>
#include <boost/beast/http/string_body.hpp>
#include <condition_variable>
#include <list>
#include <thread>

namespace loopback {
namespace {

namespace asio = boost::asio;
namespace http = boost::beast::http;
using asio::ip::tcp;

constexpr uint64_t requestBodyLimit = 64 << 20;

Fields ParseFields(std::string_view text) {
    Fields fields;
    while (!text.empty()) {
        const std::string_view field = text.substr(0, text.find('&'));
        const std::string_view name = field.substr(0, field.find('='));
        const std::string_view value = field.substr(std::min(name.size() + 1, field.size()));
        fields.emplace_back(engine::Application::UnescapeUrl(name), engine::Application::UnescapeUrl(value));
        text.remove_prefix(std::min(field.size() + 1, text.size()));
    }
    return fields;
}

HttpRequest ToRequest(http::request<http::string_body>& message) {
    HttpRequest request{message.method_string(), message.target(), {}, std::move(message.body())};
    for (const auto& field : message) request.headers.emplace_back(field.name_string(), field.value());
    return request;
}

// Written by hand, since Beast wouldn't lie.
std::string HeadOf(const HttpReply& reply) {
    const std::string reason = http::obsolete_reason(http::int_to_status(reply.status));
    std::string head = fmt::format("HTTP/1.1 {} {}\r\n", reply.status, reason);
    for (const auto& [name, value] : reply.headers) head += fmt::format("{}: {}\r\n", name, value);
    return head + fmt::format("Content-Length: {}\r\n\r\n", reply.claimedLength.value_or(reply.body.size()));
}

}  // namespace

std::string HttpRequest::Path() const {
    return target.substr(0, target.find('?'));
}

std::string HttpRequest::Header(std::string_view name) const {
    for (const auto& [key, value] : headers) {
        if (boost::beast::iequals(key, name)) return value;
    }
    return {};
}

Fields HttpRequest::Query() const {
    const size_t mark = target.find('?');
    return mark == target.npos ? Fields() : ParseFields(target.substr(mark + 1));
}

Fields HttpRequest::Form() const {
    return ParseFields(body);
}

// One thread accepts, and each connection has one more: blocking calls keep the faults simple to tell.
class HttpServer::Implementation {
public:
    Implementation(Handler handler, HttpOptions options)
        : _handler(std::move(handler)),
          _options(options),
          _acceptor(_context, {asio::ip::address_v4::loopback(), options.port}),
          _port(_acceptor.local_endpoint().port()) {
        if (options.secure) SetUpTls();
        _accepting = std::jthread([this](std::stop_token stop) { Accept(stop); });
    }

private:
    friend HttpServer;

    struct Connection {
        tcp::socket socket;
        std::atomic<bool> over = false;
        std::jthread thread;
    };

    void SetUpTls() {
        _identity = SelfSigned::Make();
        _tls.emplace(asio::ssl::context::tls_server);
        _tls->use_certificate_chain(asio::buffer(_identity.certificate));
        _tls->use_private_key(asio::buffer(_identity.key), asio::ssl::context::pem);
    }

    void Accept(std::stop_token stop) {
        const std::stop_callback wake(stop, [listener = _acceptor.native_handle()] { shutdown(listener, SHUT_RDWR); });
        std::list<Connection> connections;
        while (!stop.stop_requested()) {
            boost::system::error_code error;
            tcp::socket socket = _acceptor.accept(error);
            connections.remove_if([](const Connection& connection) { return connection.over.load(); });
            if (error) continue;

            ++_connectionCount;
            socket.set_option(tcp::no_delay(true), error);
            Connection& connection = connections.emplace_back(std::move(socket));
            connection.thread = std::jthread([this, &connection](std::stop_token own) { Serve(connection, own); });
        }
    }

    void Serve(Connection& connection, std::stop_token stop) {
        const auto hangUp = [socket = connection.socket.native_handle()] { shutdown(socket, SHUT_RDWR); };
        const std::stop_callback wake(stop, hangUp);
        try {
            if (_tls) {
                asio::ssl::stream<tcp::socket&> stream(connection.socket, *_tls);
                stream.handshake(asio::ssl::stream_base::server);
                Converse(stream, stop);
            } else {
                Converse(connection.socket, stop);
            }
        } catch (const boost::system::system_error&) {
            // The client has gone or talks nonsense: that is how a connection ends.
        }
        hangUp();
        connection.over = true;
    }

    template <class Stream>
    void Converse(Stream& stream, std::stop_token stop) {
        boost::beast::flat_buffer buffer;
        for (bool goesOn = true; goesOn;) {
            http::request_parser<http::string_body> parser;
            parser.body_limit(requestBodyLimit);
            http::read(stream, buffer, parser);
            const HttpReply reply = Answer(ToRequest(parser.get()));
            AwaitTurn(reply, stop);
            if (reply.hangUp || stop.stop_requested()) return;
            goesOn = Send(stream, reply, parser.get().method() != http::verb::head) && parser.keep_alive();
        }
    }

    HttpReply Answer(HttpRequest request) {
        const std::lock_guard turn(_handlerMutex);
        HttpReply reply;
        try {
            reply = _handler(request);
        } catch (const std::exception& exception) {
            reply = {500, exception.what()};
        }
        const std::lock_guard lock(_mutex);
        if (_options.keepsRequests) _requests.push_back(std::move(request));
        return reply;
    }

    void AwaitTurn(const HttpReply& reply, std::stop_token stop) {
        std::unique_lock lock(_mutex);
        if (reply.held) _changed.wait(lock, stop, [this] { return _released; });
        if (reply.delay.count() > 0) _changed.wait_for(lock, stop, reply.delay, [] { return false; });
    }

    // Returns whether the connection can carry another request.
    template <class Stream>
    static bool Send(Stream& stream, const HttpReply& reply, bool withBody) {
        const std::string head = HeadOf(reply);
        const size_t count = withBody ? reply.breakOffAfter.value_or(reply.stallAfter.value_or(SIZE_MAX)) : 0;
        asio::write(stream, std::array{asio::buffer(head), asio::buffer(reply.body, count)});
        for (char ignored[256]; reply.stallAfter;) stream.read_some(asio::buffer(ignored));  // throws at the end
        return !reply.breakOffAfter && !reply.claimedLength;
    }

    std::mutex _handlerMutex;  // guards _handler, and so whatever it uses
    Handler _handler;
    const HttpOptions _options;

    std::mutex _mutex;  // guards _requests and _released
    std::condition_variable_any _changed;
    std::vector<HttpRequest> _requests;
    bool _released = false;
    std::atomic<int> _connectionCount = 0;

    SelfSigned _identity;
    std::optional<asio::ssl::context> _tls;
    asio::io_context _context;
    tcp::acceptor _acceptor;
    const uint16_t _port;
    std::jthread _accepting;  // last, so that it ends first
};

HttpServer::HttpServer(Handler handler, HttpOptions options)
    : _implementation(std::make_unique<Implementation>(std::move(handler), options)) {}

HttpServer::~HttpServer() = default;

uint16_t HttpServer::Port() const {
    return _implementation->_port;
}

std::string HttpServer::Url(std::string_view target) const {
    return fmt::format("{}://127.0.0.1:{}{}", _implementation->_options.secure ? "https" : "http", Port(), target);
}

std::string HttpServer::CertificatePem() const {
    return _implementation->_identity.certificate;
}

void HttpServer::Release() {
    const std::lock_guard lock(_implementation->_mutex);
    _implementation->_released = true;
    _implementation->_changed.notify_all();
}

std::vector<HttpRequest> HttpServer::Requests() const {
    const std::lock_guard lock(_implementation->_mutex);
    return _implementation->_requests;
}

int HttpServer::ConnectionCount() const {
    return _implementation->_connectionCount;
}

}  // namespace loopback
