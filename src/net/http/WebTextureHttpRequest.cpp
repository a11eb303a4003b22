#include "net/http/WebTextureHttpRequest.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Texture.h"
#include "engine/core/Log.h"
#include "engine/device/Deployment.h"
#include "net/link/Addresses.h"

namespace game::Pylon::Http {

constexpr size_t longestFile = 16 << 20;

static bool MayReach(const std::string& address) {
    return net::IsPublic(address) || address == engine::Deployment::Get(WebTextureHttpRequest::privateServerSetting);
}

WebTextureHttpRequest::WebTextureHttpRequest(std::string address, std::string requestName)
    : name(std::move(requestName)), uri(std::move(address)) {}

WebTextureHttpRequest::~WebTextureHttpRequest() {
    AbortDownload();
    engine::Assets::Unload(texture2D);
}

// The callbacks can't outlive this object, whose end aborts the download.
void WebTextureHttpRequest::Send(std::shared_ptr<engine::WebLane> lane) {
    AbortDownload();
    _download = EngineWebHttp::CreateHttpRequest(
        uri, [this](const Bytes& bytes) { OnBytes(bytes); },
        [this](int32_t, int64_t, const std::string&) { OnFailure(); });
    _download->bodyLimit = longestFile;
    _download->mayReach = MayReach;
    _download->lane = std::move(lane);
    status = Status::Requesting;
    _download->GetSend();
}

void WebTextureHttpRequest::SetReferanceCount(int count) {
    _referanceCount = count;
    if (count < 0) engine::Log::Error("Referance Count Error");
    if (count == 0) Dispose();
}

void WebTextureHttpRequest::Dispose() {
    const Ref<WebTextureHttpRequest> self(this);
    if (AbortDownload()) abortCallback.Raise(*this);
    status = Status::None;
    engine::Assets::Unload(texture2D);
    successCallback.Clear();
    failedCallback.Clear();
    abortCallback.Clear();
}

bool WebTextureHttpRequest::AbortDownload() {
    if (!_download) return false;
    std::exchange(_download, nullptr)->Abort();
    return true;
}

void WebTextureHttpRequest::OnBytes(const Bytes& bytes) {
    engine::Texture2D* picture = EngineWebHttp::DataAsTexture2D(bytes);
    if (!picture) return OnFailure();

    const Ref<WebTextureHttpRequest> self(this);
    picture->name = uri;
    engine::Assets::Unload(std::exchange(texture2D, picture));
    _download = nullptr;
    status = Status::Finish;
    successCallback.Raise(*this);
}

void WebTextureHttpRequest::OnFailure() {
    const Ref<WebTextureHttpRequest> self(this);
    _download = nullptr;
    status = Status::None;
    engine::Log::Error("WebTexture : Finish Failed : " + name + " " + uri);
    failedCallback.Raise(*this);
}

}  // namespace game::Pylon::Http
