#include "net/http/EngineWebHttp.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Image.h"
#include "engine/assets/Texture.h"
#include "engine/web/WebRequest.h"
#include "foundation/io/codecs/TextEncoding.h"
#include "foundation/threading/RoutineHosts.h"

namespace game::Pylon::Http {

using engine::WebRequest;

constexpr float timeoutSeconds = 15;

EngineWebHttp::EngineWebHttp(std::string url, BytesCallback onSuccess, ErrorCallback onError)
    : _order{.url = std::move(url), .onBytes = std::move(onSuccess), .onError = std::move(onError)} {
    SetStreamContentType();
}

EngineWebHttp::EngineWebHttp(std::string url, TextCallback onSuccess, ErrorCallback onError)
    : _order{.url = std::move(url), .onText = std::move(onSuccess), .onError = std::move(onError)} {}

Ref<EngineWebHttp> EngineWebHttp::CreateHttpRequest(std::string url, BytesCallback onSuccess, ErrorCallback onError) {
    return MakeRef<EngineWebHttp>(std::move(url), std::move(onSuccess), std::move(onError));
}

Ref<EngineWebHttp> EngineWebHttp::CreateHttpRequest(std::string url, TextCallback onSuccess, ErrorCallback onError) {
    return MakeRef<EngineWebHttp>(std::move(url), std::move(onSuccess), std::move(onError));
}

Ref<EngineWebHttp> EngineWebHttp::Make(std::string url, BytesCallback onSuccess, ErrorCallback onError) {
    return CreateHttpRequest(std::move(url), std::move(onSuccess), std::move(onError));
}

Ref<EngineWebHttp> EngineWebHttp::Make(std::string url, TextCallback onSuccess, ErrorCallback onError) {
    return CreateHttpRequest(std::move(url), std::move(onSuccess), std::move(onError));
}

EngineWebHttp::~EngineWebHttp() = default;

void EngineWebHttp::SetHeader(std::string key, std::string value) {
    _order.headers.emplace_back(std::move(key), std::move(value));  // the request keeps the last of a name
}

void EngineWebHttp::SetStreamContentType() {
    SetHeader("Content-Type", "application/octet-stream");
}

void EngineWebHttp::AddField(std::string name, std::string value) {
    _order.form.emplace_back(std::move(name), std::move(value));
}

void EngineWebHttp::AddField(std::string name, int32_t value) {
    _order.form.emplace_back(std::move(name), value);
}

void EngineWebHttp::GetSend() {
    Send(WebRequest::Get(_order.url));
}

void EngineWebHttp::PostSend() {
    Send(_order.form.empty() ? WebRequest::Get(_order.url) : WebRequest::Post(_order.url, _order.form));
}

void EngineWebHttp::ProtobufSend(Bytes body) {
    SetHeader("Content-Type", "application/x-protobuf");
    Send(WebRequest::Post(_order.url, std::move(body)));
}

void EngineWebHttp::Abort() {
    const Ref<EngineWebHttp> self(this);
    _order = {};
    if (_request) std::exchange(_request, nullptr)->Abort();
}

engine::Texture2D* EngineWebHttp::DataAsTexture2D(const Bytes& bytes) try {
    engine::Image picture = engine::Image::Decode(bytes, longestPictureSide);
    const auto texture = MakeRef<engine::Texture2D>(0, 0);
    texture->Replace(picture.width, picture.height, std::move(picture.pixels));
    engine::Assets::Adopt(texture);
    return texture.Get();
} catch (const engine::ImageError&) {
    return nullptr;
}

void EngineWebHttp::Send(Ref<WebRequest> request) {
    request->timeout = timeoutSeconds;
    request->bodyLimit = bodyLimit;
    request->mayReach = std::move(mayReach);
    request->lane = std::move(lane);
    for (const auto& [name, value] : std::exchange(_order.headers, {})) request->SetHeader(name, value);
    _request = std::move(request);
    RoutineProvider::Instance().StartRoutine(AwaitReply(this, _request));
}

engine::Routine EngineWebHttp::AwaitReply(Ref<EngineWebHttp> self, Ref<WebRequest> request) {
    request->Send();
    co_await request;
    if (self->_request == request) self->Complete(*request);
}

void EngineWebHttp::Complete(const WebRequest& request) {
    const Order order = std::exchange(_order, {});
    _request = nullptr;
    if (request.Result() != engine::WebResult::Success) {
        if (order.onError) order.onError(int32_t(request.Result()), request.ResponseCode(), request.Error());
        return;
    }
    if (order.onText) order.onText(DecodeText(request.Body()));
    if (order.onBytes) order.onBytes(engine::ToBytes(request.Body()));
}

}  // namespace game::Pylon::Http
