#include "engine/web/HttpExchange.h"

#include "engine/text/Text.h"

#include <netdb.h>
#include <openssl/ssl.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <stdexcept>
#include <utility>

namespace engine {
namespace {

constexpr long redirectLimit = 10;
constexpr long receiveBufferSize = 256 << 10;
constexpr long trustedSeconds = 1;
constexpr size_t replyHeaderLimit = 1000;
constexpr float longestTimeout = 1e6f;  // seconds; far from any overflow
constexpr const char* timeoutText = "Request timeout";

std::chrono::milliseconds Milliseconds(float seconds) {
    return std::chrono::milliseconds(seconds > 0 ? long(std::ceil(std::min(seconds, longestTimeout) * 1000)) : 0);
}

// Addresses are put together from file names, and libcurl refuses their blanks.
std::string WithBlanksEscaped(std::string_view url) {
    if (url.find('\0') != url.npos) throw std::invalid_argument("the address holds a zero byte");
    return ReplaceAll(url, " ", "%20");
}

Bytes PeerCertificate(const SSL* session) {
    const X509* certificate = SSL_get0_peer_certificate(session);
    Bytes encoded(certificate ? std::max(i2d_X509(certificate, nullptr), 0) : 0);
    auto* out = reinterpret_cast<unsigned char*>(encoded.data());
    if (!encoded.empty()) i2d_X509(certificate, &out);
    return encoded;
}

std::string NumericText(const curl_sockaddr& address) {
    char text[NI_MAXHOST];
    const int error = getnameinfo(&address.addr, address.addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
    if (error != 0) throw std::runtime_error(gai_strerror(error));
    return text;
}

}  // namespace

template <class T>
void HttpExchange::Set(CURLoption option, T value) {
    const CURLcode code = curl_easy_setopt(_handle.get(), option, value);
    if (code != CURLE_OK) throw std::runtime_error(curl_easy_strerror(code));
}

template <class T>
T HttpExchange::Info(CURLINFO info) const {
    T value{};
    curl_easy_getinfo(_handle.get(), info, &value);
    return value;
}

template <class Result, class Call>
Result HttpExchange::Shielded(void* exchange, Result failed, Call call) {
    auto& self = *static_cast<HttpExchange*>(exchange);
    self._lastSign = Time::clock::now();
    try {
        return call(self);
    } catch (const std::exception& exception) {
        self._transfer->End(exception.what());
        return failed;
    }
}

HttpExchange::HttpExchange(std::shared_ptr<Transfer> transfer, CURLM* set) : _transfer(std::move(transfer)), _set(set) {
    Set(CURLOPT_PRIVATE, this);
    Set(CURLOPT_ERRORBUFFER, _errorText);
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_QUICK_EXIT, 1L);  // whoever gives up, or quits, doesn't wait for the resolver
    Set(CURLOPT_BUFFERSIZE, receiveBufferSize);
    // An older connection may have died with the last network, or lead to the sign-in page of this one, and so may what
    // a name stood for.
    Set(CURLOPT_MAXAGE_CONN, trustedSeconds);
    Set(CURLOPT_DNS_CACHE_TIMEOUT, trustedSeconds);
    Set(CURLOPT_TIMEOUT_MS, long(Milliseconds(_transfer->order.timeout).count()));
    SetAddress();
    SetMessage();
    SetCallbacks();
    const CURLMcode code = curl_multi_add_handle(_set, _handle.get());
    if (code != CURLM_OK) throw std::runtime_error(curl_multi_strerror(code));
    _lane = _transfer->order.lane.get();
    if (!_lane) return;
    ++_lane->running;
    if (_lane->turn > 0) _endOfTurn = Time::clock::now() + Milliseconds(_lane->turn);
}

HttpExchange::~HttpExchange() {
    LeaveLane();
    curl_multi_remove_handle(_set, _handle.get());
}

HttpExchange& HttpExchange::Of(CURL* handle) {
    char* self = nullptr;
    curl_easy_getinfo(handle, CURLINFO_PRIVATE, &self);
    return *reinterpret_cast<HttpExchange*>(self);
}

void HttpExchange::SetAddress() {
    const std::string url = WithBlanksEscaped(_transfer->order.url);
    const bool secure = curl_strnequal(url.c_str(), "https:", 6);
    Set(CURLOPT_URL, url.c_str());
    Set(CURLOPT_PROTOCOLS_STR, "http,https");
    Set(CURLOPT_REDIR_PROTOCOLS_STR, secure ? "https" : "http,https");
    Set(CURLOPT_FOLLOWLOCATION, 1L);
    Set(CURLOPT_MAXREDIRS, redirectLimit);
    const bool isLocal = url.find("://127.0.0.1") == url.find("://");  // no proxy can reach this machine's own
    if (isLocal || _transfer->order.mayReach) Set(CURLOPT_PROXY, "");

    // The platform's way to name other trusted authorities, which libcurl leaves to its caller.
    if (const char* authorities = std::getenv("SSL_CERT_FILE")) Set(CURLOPT_CAINFO, authorities);
}

void HttpExchange::SetMessage() {
    const auto add = [this](const std::string& line) {
        curl_slist* longer = curl_slist_append(_requestHeaders.get(), line.c_str());
        if (!longer) throw std::bad_alloc();
        if (!_requestHeaders) _requestHeaders.reset(longer);
    };
    for (const auto& [name, value] : _transfer->order.headers) add(value.empty() ? name + ";" : name + ": " + value);
    add("Expect:");  // or a long upload waits a second for a go-ahead that few servers give
    Set(CURLOPT_HTTPHEADER, _requestHeaders.get());

    if (const auto& upload = _transfer->order.upload) {
        Set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(upload->size()));
        Set(CURLOPT_POSTFIELDS, upload->empty() ? "" : AsText(*upload).data());
    }
}

void HttpExchange::SetCallbacks() {
    if (_transfer->order.mayReach) {
        Set(CURLOPT_OPENSOCKETDATA, this);
        Set<curl_opensocket_callback>(CURLOPT_OPENSOCKETFUNCTION, [](void* exchange, curlsocktype, curl_sockaddr* to) {
            return Shielded(exchange, CURL_SOCKET_BAD, [to](HttpExchange& self) {
                self._refusal = self.RefusalOf(NumericText(*to));  // the name may have other addresses
                return self._refusal.empty() ? socket(to->family, to->socktype, to->protocol) : CURL_SOCKET_BAD;
            });
        });
    }
    // Runs before each request is written, also on a connection that another has opened.
    Set(CURLOPT_PREREQDATA, this);
    Set<curl_prereq_callback>(CURLOPT_PREREQFUNCTION, [](void* exchange, char* address, char*, int, int) {
        return Shielded(exchange, CURL_PREREQFUNC_ABORT, [&](HttpExchange& self) {
            if (const std::string refusal = self.RefusalOf(address); !refusal.empty())
                throw std::runtime_error(refusal);
            self.Validate();
            return CURL_PREREQFUNC_OK;
        });
    });
    Set(CURLOPT_HEADERDATA, this);
    Set<curl_write_callback>(CURLOPT_HEADERFUNCTION, [](char* data, size_t, size_t size, void* exchange) {
        return Shielded<size_t>(exchange, CURL_WRITEFUNC_ERROR, [&](HttpExchange& self) {
            self.OnHeaderLine({data, size});
            return size;
        });
    });
    Set(CURLOPT_WRITEDATA, this);
    Set<curl_write_callback>(CURLOPT_WRITEFUNCTION, [](char* data, size_t, size_t size, void* exchange) {
        return Shielded<size_t>(exchange, CURL_WRITEFUNC_ERROR, [&](HttpExchange& self) {
            return self.OnBody(AsBytes({data, size}));
        });
    });
}

std::string HttpExchange::RefusalOf(const std::string& address) const {
    const AddressFilter& mayReach = _transfer->order.mayReach;
    return !mayReach || mayReach(address) ? "" : "The request may not go to " + address;
}

void HttpExchange::Validate() const {
    const CertificateValidator& validator = _transfer->order.validator;
    if (!validator || !curl_strequal(Info<const char*>(CURLINFO_SCHEME), "https")) return;

    const auto* tls = Info<curl_tlssessioninfo*>(CURLINFO_TLS_SSL_PTR);
    const bool readable = tls && tls->backend == CURLSSLBACKEND_OPENSSL && tls->internals;
    if (!readable ||
        !validator(Info<const char*>(CURLINFO_EFFECTIVE_URL), PeerCertificate(static_cast<SSL*>(tls->internals)))) {
        throw std::runtime_error("The server's certificate was refused");
    }
}

void HttpExchange::OnHeaderLine(std::string_view line) {
    if (line.starts_with("HTTP/")) return _replyHeaders.clear();  // those before were a redirection's
    const size_t colon = line.find(':');
    if (colon == line.npos) return;
    if (_replyHeaders.size() == replyHeaderLimit) throw std::length_error("the reply has too many headers");
    _replyHeaders.emplace_back(Trim(line.substr(0, colon)), Trim(line.substr(colon + 1)));
}

size_t HttpExchange::OnBody(ByteSpan bytes) {
    PassHead();
    _paused = _transfer->IsFull();
    if (_paused) return CURL_WRITEFUNC_PAUSE;
    _transfer->Put(bytes);
    return bytes.size();
}

void HttpExchange::PassHead() {
    if (std::exchange(_headPassed, true)) return;
    const auto length = Info<curl_off_t>(CURLINFO_CONTENT_LENGTH_DOWNLOAD_T);
    _transfer->PutHead(Info<long>(CURLINFO_RESPONSE_CODE), std::move(_replyHeaders),
                       length < 0 ? std::nullopt : std::optional<uint64_t>(length));
}

bool HttpExchange::Tend(Time now) {
    if (_paused && !_transfer->IsFull()) {
        _paused = false;
        _lastSign = now;
        const CURLcode code = curl_easy_pause(_handle.get(), CURLPAUSE_CONT);
        if (code != CURLE_OK) End(code);
    }
    if (_transfer->order.upload) {
        const auto uploaded = Info<curl_off_t>(CURLINFO_SIZE_UPLOAD_T);
        if (std::exchange(_uploaded, uploaded) != uploaded) _lastSign = now;
    }
    if (now >= EndOfSilence()) End(CURLE_OPERATION_TIMEDOUT);
    if (now >= _endOfTurn) LeaveLane();
    return !_transfer->GetStatus().over;
}

HttpExchange::Time HttpExchange::NextDeadline() const {
    return std::min(EndOfSilence(), _endOfTurn);
}

HttpExchange::Time HttpExchange::EndOfSilence() const {
    const auto patience = Milliseconds(_transfer->order.stallTimeout);
    return _paused || patience.count() == 0 ? Time::max() : _lastSign + patience;
}

void HttpExchange::LeaveLane() {
    _endOfTurn = Time::max();
    if (WebLane* lane = std::exchange(_lane, nullptr)) --lane->running;
}

void HttpExchange::End(CURLcode code) {
    PassHead();
    if (code == CURLE_OK) return _transfer->End({});
    if (code == CURLE_OPERATION_TIMEDOUT) return _transfer->End(timeoutText);
    if (code == CURLE_COULDNT_CONNECT && !_refusal.empty()) return _transfer->End(_refusal);
    _transfer->End(_errorText[0] ? _errorText : curl_easy_strerror(code));
}

}  // namespace engine
