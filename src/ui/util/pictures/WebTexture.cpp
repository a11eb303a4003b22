#include "ui/util/pictures/WebTexture.h"

#include "collections/Singleton.h"
#include "config/Language.h"
#include "engine/core/Log.h"
#include "foundation/scene/Live.h"
#include "net/http/WebTextureHttpRequest.h"
#include "ui/util/Parts.h"
#include "ui/util/UIUtil.h"
#include "ui/widgets/input/ValidationUtil.h"

#include <fmt/format.h>

#include <map>

namespace game {
namespace {

using Pylon::Http::WebTextureHttpRequest;

// How long a slow one holds up the others. Players choose where theirs comes from.
constexpr float turnSeconds = 3;

// The requests that have users. They run one after the other, in the order of asking.
class PictureDownloads : public Singleton<PictureDownloads> {
public:
    using Request = WebTextureHttpRequest;

    ~PictureDownloads() { Clear(); }

    Ref<Request> Join(const std::string& address) {
        Ref<Request>& request = _requests[address];
        if (!request) request = MakeRef<Request>(address, address);
        request->SetReferanceCount(request->referanceCount() + 1);
        if (request->status == Request::Status::None) request->Send(_lane);
        return request;
    }

    void Leave(Request& request) {
        const auto found = _requests.find(request.name);
        if (found == _requests.end() || found->second != &request) return;  // it was cleared
        request.SetReferanceCount(request.referanceCount() - 1);
        if (request.referanceCount() == 0) _requests.erase(found);
    }

    void Clear() {
        for (const auto& [address, request] : std::exchange(_requests, {})) request->Dispose();
    }

private:
    std::map<std::string, Ref<Request>> _requests;
    const std::shared_ptr<engine::WebLane> _lane = std::make_shared<engine::WebLane>(1, turnSeconds);
};

}  // namespace

WebTexture::WebTexture(engine::TextureWidget* texture, engine::Label* loadingLabel)
    : _widget(texture), _loadingLabel(loadingLabel) {
    if (_loadingLabel) _loadingLabel->SetText(Language::GetContent("public207"));
    ShowPart(_loadingLabel, false);
}

// The widgets may be half destroyed, or somebody else's by now.
WebTexture::~WebTexture() {
    _widget = nullptr;
    _loadingLabel = nullptr;
    Reset();
}

void WebTexture::SetTexture(std::string_view folder, std::string_view texName, bool isETC1) {
    // As the default of a download it would be replaced.
    if (!_request && _localName == fmt::format("{}/{}", folder, texName)) return;
    Reset();
    ShowLocal(folder, texName, isETC1);
}

void WebTexture::SetTexture(std::string_view uri, std::string_view defaultFolder, std::string_view defaultTexName,
                            bool defaultIsETC1) {
    if (uri.empty() || (_request && _request->name == uri)) return;
    Reset();
    if (!defaultTexName.empty()) ShowLocal(defaultFolder, defaultTexName, defaultIsETC1);
    if (!ValidationUtil::IsUrl(uri)) return engine::Log::Error(fmt::format("WebTexture : no web address : {}", uri));

    ShowPart(_loadingLabel, true);
    _request = PictureDownloads::Instance().Join(std::string(uri));
    if (_request->status == Request::Status::Finish) return ShowDownload(*_request);
    _request->successCallback.Add(this, &WebTexture::ShowDownload);
}

void WebTexture::SetTexture(engine::Texture2D* texture2D) {
    if (IsMissing(texture2D)) return;
    Reset();
    _widget->texture = texture2D;
}

void WebTexture::ShowLocal(std::string_view folder, std::string_view texName, bool isETC1) {
    _localName = fmt::format("{}/{}", folder, texName);
    (isETC1 ? UIUtil::LoadETC1Info : UIUtil::LoadTexture)(_widget, folder, texName);
}

// Whoever has put it there.
void WebTexture::TakeOff() {
    _localName.clear();
    if (!_widget) return;
    UIUtil::UnloadTexture(_widget);
    UIUtil::UnloadETC1Info(*_widget);
}

void WebTexture::ShowDownload(Request& request) {
    TakeOff();
    if (_widget) _widget->texture = request.texture2D;
    ShowPart(_loadingLabel, false);
}

void WebTexture::Reset() {
    TakeOff();
    if (const Ref<Request> request = std::exchange(_request, nullptr)) {
        request->successCallback.Remove(this, &WebTexture::ShowDownload);
        if (PictureDownloads::HasInstance()) PictureDownloads::Instance().Leave(*request);
    }
    ShowPart(_loadingLabel, false);
}

void WebTexture::Dispose() {
    Reset();
    _widget = nullptr;
    _loadingLabel = nullptr;
}

void WebTexture::Clear() {
    if (PictureDownloads::HasInstance()) PictureDownloads::Instance().Clear();
}

}  // namespace game
