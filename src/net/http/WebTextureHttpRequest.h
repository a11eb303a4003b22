#pragma once

#include "net/http/EngineWebHttp.h"

namespace game::Pylon::Http {

// The download of one picture, shared by the widgets that show it. Main thread only.
class WebTextureHttpRequest : public Object {
public:
    enum class Status { None, Requesting, Finish };  // None also after a failure

    static constexpr float DELAY_TIME = 30;

    WebTextureHttpRequest(std::string address, std::string requestName);
    ~WebTextureHttpRequest() override;

    Event<WebTextureHttpRequest&> successCallback;
    Event<WebTextureHttpRequest&> failedCallback;  // also for a reply that is no picture
    Event<WebTextureHttpRequest&> abortCallback;

    std::string name;
    std::string uri;
    Status status = Status::None;
    Weak<engine::Texture2D> texture2D;  // ends with Dispose

    // Replaces a download that is under way.
    void Send();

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
