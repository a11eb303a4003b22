#include "engine/web/WebRequest.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Texture.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/core/io/Files.h"
#include "engine/device/Application.h"
#include "engine/text/Text.h"
#include "engine/web/WebThread.h"

#include <fmt/format.h>

namespace engine {
namespace {

constexpr int64_t firstErrorCode = 300;  // a redirection that is left over has led nowhere

template <class Headers>
auto FindHeader(Headers& headers, std::string_view name) {
    return std::ranges::find_if(headers, [name](const auto& header) { return EqualsIgnoringCase(header.first, name); });
}

// Nothing for an address on the network. Throws for a plain path that leaves the packaged folder.
std::optional<std::filesystem::path> FileOf(std::string_view url) {
    constexpr std::string_view fileScheme = "file://";
    if (url.starts_with(fileScheme)) return url.substr(fileScheme.size());
    if (url.starts_with('/')) return url;
    if (url.find("://") != url.npos) return std::nullopt;
    return SafeJoin(Assets::PackagedFolder(), url);
}

std::string FormOf(const WebRequest::Fields& fields) {
    std::string form;
    for (const auto& [name, value] : fields) {
        const Bytes* bytes = value.If<Bytes>();
        const std::string text = bytes ? std::string(AsText(*bytes)) : value.IsNone() ? "" : value.ToText();
        form +=
            fmt::format("{}{}={}", form.empty() ? "" : "&", Application::EscapeUrl(name), Application::EscapeUrl(text));
    }
    return form;
}

}  // namespace

WebRequest::WebRequest(std::string_view url) : _url(url) {}

WebRequest::~WebRequest() {
    if (_transfer) Abort();
}

Ref<WebRequest> WebRequest::Get(std::string_view url) {
    return Ref<WebRequest>::Adopt(new WebRequest(url));
}

Ref<WebRequest> WebRequest::Post(std::string_view url, const Fields& fields) {
    const Ref<WebRequest> request = Post(url, ToBytes(FormOf(fields)));
    request->SetHeader("Content-Type", "application/x-www-form-urlencoded");
    return request;
}

Ref<WebRequest> WebRequest::Post(std::string_view url, Bytes body) {
    const Ref<WebRequest> request = Get(url);
    request->_upload = std::move(body);
    request->SetHeader("Content-Type", "application/octet-stream");
    return request;
}

void WebRequest::SetHeader(std::string_view name, std::string_view value) {
    const auto fitsName = [](uint8_t c) { return c > ' ' && c < 0x7F && c != ':' && c != ';'; };
    const auto endsLine = [](char c) { return c == '\r' || c == '\n' || c == '\0'; };
    if (name.empty() || !std::ranges::all_of(name, fitsName) || std::ranges::any_of(value, endsLine)) {
        throw std::invalid_argument(fmt::format("the header \"{}\" can't be sent", name));
    }
    const auto known = FindHeader(_headers, name);
    (known == _headers.end() ? _headers.emplace_back(name, "") : *known).second = value;
}

void WebRequest::Send(std::function<void(WebRequest&)> done) {
    Begin([self = Weak<WebRequest>(this)] { MainThread::Post([self] { OnAnnounced(self); }); });
    _done = std::move(done);
}

void WebRequest::Begin(std::function<void()> announce) {
    if (_transfer) throw std::logic_error("the request has already been sent or aborted");

    TransferOrder order{_url,          {},        std::move(_upload), _headers, timeout,  stallTimeout,
                        bool(onChunk), validator, mayReach,           lane,     bodyLimit};
    std::string error;
    try {
        order.file = FileOf(_url);
    } catch (const FileError& refusal) {
        error = refusal.what();
    }

    _transfer = std::make_shared<Transfer>(std::move(order), std::move(announce));
    if (!error.empty()) return _transfer->End(error);
    WebThread::Add(_transfer);
}

void WebRequest::Abort() {
    if (!_transfer) _transfer = std::make_shared<Transfer>(TransferOrder(), nullptr);
    if (!Done()) Cancel("Request aborted");
    const auto dropped = std::exchange(_done, {});  // last, since it may hold the last Ref
}

void WebRequest::Wait() {
    if (_inChunk) throw std::logic_error("a request can't be waited for inside its own onChunk");
    if (!_transfer) Begin([] {});  // the main thread mustn't look at what may be another's
    const Ref<WebRequest> self(this);
    while (!Done()) {
        _transfer->AwaitChunkOrEnd();
        HandOverChunk();
    }
}

bool WebRequest::HasBegun() const {
    return Status().begun;
}

WebResult WebRequest::Result() const {
    const Transfer::Status status = Status();
    if (_refused) return WebResult::Refused;
    if (!status.drained || (_inChunk && status.error.empty())) return WebResult::Running;
    if (!status.error.empty()) return WebResult::NetworkError;
    return status.code >= firstErrorCode ? WebResult::HttpError : WebResult::Success;
}

std::string WebRequest::Error() const {
    const WebResult result = Result();
    if (result == WebResult::HttpError) return fmt::format("HTTP {}", ResponseCode());
    return result == WebResult::Running ? "" : Status().error;
}

bool WebRequest::CarriesFile() const {
    const int64_t code = ResponseCode();
    return code == 200 || code == 206;
}

int64_t WebRequest::ResponseCode() const {
    return Status().code;
}

uint64_t WebRequest::ReceivedBytes() const {
    return Status().received;
}

float WebRequest::Progress() const {
    const Transfer::Status status = Status();
    if (status.over && status.error.empty()) return 1;
    return status.expected > 0u ? Clamp01(float(status.received) / float(*status.expected)) : 0;
}

std::string WebRequest::Header(std::string_view name) const {
    const WebHeaders headers = Headers();
    const auto found = FindHeader(headers, name);
    return found == headers.end() ? "" : found->second;
}

WebHeaders WebRequest::Headers() const {
    return _transfer ? _transfer->Headers() : WebHeaders();
}

ByteSpan WebRequest::Body() const {
    return _transfer ? _transfer->Body() : ByteSpan();
}

std::string WebRequest::Text() const {
    return std::string(AsText(Body()));
}

Texture2D* WebRequest::Picture() const {
    if (_picture) return _picture;
    const auto texture = MakeRef<Texture2D>(0, 0);
    if (!DecodeImage(*texture, Body())) return nullptr;
    Assets::Adopt(texture);
    return _picture = texture;
}

Transfer::Status WebRequest::Status() const {
    return _transfer ? _transfer->GetStatus() : Transfer::Status();
}

// Takes only the chunks that wait now, so that a fast server can't hold up the frame: later ones are announced anew.
// No Ref is held from one call to the next, since each may drop the last.
void WebRequest::OnAnnounced(const Weak<WebRequest>& self) {
    for (size_t count = self ? self->_transfer->Announced() : 0; count > 0 && self; --count) {
        self.Lock()->HandOverChunk();
    }
    const Ref<WebRequest> request = self.Lock();
    if (request && request->Done() && request->_done) std::exchange(request->_done, {})(*request);
}

void WebRequest::HandOverChunk() {
    std::optional<Bytes> chunk = _transfer->TakeChunk();
    if (!chunk) return;
    WebThread::Wake();

    bool accepted = false;
    _inChunk = true;
    Guarded([&, receiver = onChunk] { accepted = receiver(*chunk); });
    _inChunk = false;
    if (WebLane* lane = _transfer->order.lane.get()) lane->GiveSpare(std::move(*chunk));
    if (accepted) return;
    _refused = true;
    Cancel("The received data was refused");
}

void WebRequest::Cancel(std::string error) {
    _transfer->Cancel(std::move(error));
    WebThread::Wake();
}

}  // namespace engine
