#pragma once

#include "net/http/EngineWebHttp.h"

namespace game::Pylon::Http {

// The download of one picture, shared by the widgets that show it. Main thread only.
//
// Players choose the address of their portraits, and whoever sees one asks for it. So it may not lead into his own
// network, but for the one server there that the deployment names.
class WebTextureHttpRequest : public Object {
public:
    enum class Status { None, Requesting, Finish };  // None also after a failure

    static constexpr float DELAY_TIME = 30;
    static constexpr std::string_view privateServerSetting = "portraits.privateServer";

    WebTextureHttpRequest(std::string address, std::string requestName);
    ~WebTextureHttpRequest() override;

    Event<WebTextureHttpRequest&> successCallback;
    Event<WebTextureHttpRequest&> failedCallback;  // also for a reply that is no picture
    Event<WebTextureHttpRequest&> abortCallback;

    std::string name;
    std::string uri;
    Status status = Status::None;
    Weak<engine::Texture2D> texture2D;  // ends with Dispose

    // Replaces a download that is under way. It takes its turn in the lane, if there is one.
    void Send(std::shared_ptr<engine::WebLane> lane = nullptr);

    // The number of users. Setting it to 0 disposes.
    int referanceCount() const { return _referanceCount; }
    void SetReferanceCount(int count);

    // Aborts the download, unloads the texture and drops all callbacks.
    void Dispose();

private:
    bool AbortDownload();
    void OnBytes(const Bytes& bytes);
    void OnFailure();

    int _referanceCount = 0;
    Ref<EngineWebHttp> _download;
};

}  // namespace game::Pylon::Http
