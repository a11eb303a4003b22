#pragma once

#include "engine/scene/routines/Routine.h"
#include "engine/web/Transfer.h"
#include "foundation/Engine.h"

namespace engine {
class Texture2D;
class WebRequest;
}  // namespace engine

namespace game::Pylon::Http {

// One web request without retries, limited to 15 s. Main thread only.
//
// It serves one send. From then on it keeps itself alive until its one callback has run or it is aborted; after that
// it holds nothing.
class EngineWebHttp : public Object {
public:
    using BytesCallback = std::function<void(const Bytes&)>;
    using TextCallback = std::function<void(const std::string&)>;
    using ErrorCallback = std::function<void(int32_t webResult, int64_t responseCode, const std::string& error)>;

    // The form for bytes also calls SetStreamContentType.
    EngineWebHttp(std::string url, BytesCallback onSuccess, ErrorCallback onError);
    EngineWebHttp(std::string url, TextCallback onSuccess, ErrorCallback onError);
    static Ref<EngineWebHttp> CreateHttpRequest(std::string url, BytesCallback onSuccess, ErrorCallback onError);
    static Ref<EngineWebHttp> CreateHttpRequest(std::string url, TextCallback onSuccess, ErrorCallback onError);
    static Ref<EngineWebHttp> Make(std::string url, BytesCallback onSuccess, ErrorCallback onError);
    static Ref<EngineWebHttp> Make(std::string url, TextCallback onSuccess, ErrorCallback onError);
    ~EngineWebHttp() override;

    void SetHeader(std::string key, std::string value);
    void SetStreamContentType();
    void AddField(std::string name, std::string value);
    void AddField(std::string name, int32_t value);

    void GetSend();
    void PostSend();  // a GET when no field was added
    void ProtobufSend(Bytes body);

    // No callback follows.
    void Abort();

    // As the request has them. Read by the send.
    size_t bodyLimit = engine::TransferOrder::longestBody;
    engine::AddressFilter mayReach;
    std::shared_ptr<engine::WebLane> lane;

    // The address may be another player's choice, as that of his portrait is.
    static constexpr int longestPictureSide = 2048;

    // A texture of the asset store, which the caller unloads; null when the bytes are no picture, or a larger one.
    static engine::Texture2D* DataAsTexture2D(const Bytes& bytes);

private:
    // All that is forgotten after the send.
    struct Order {
        std::string url;
        BytesCallback onBytes = {};
        TextCallback onText = {};
        ErrorCallback onError = {};
        std::vector<std::pair<std::string, Value>> form = {};
        std::vector<std::pair<std::string, std::string>> headers = {};
    };

    void Send(Ref<engine::WebRequest> request);
    static engine::Routine AwaitReply(Ref<EngineWebHttp> self, Ref<engine::WebRequest> request);
    void Complete(const engine::WebRequest& request);

    Order _order;
    Ref<engine::WebRequest> _request;

    // clang-format off
    BOOST_DESCRIBE_CLASS(EngineWebHttp, (),
                         ((Ref<EngineWebHttp> (std::string, BytesCallback, ErrorCallback)) Make,
                          (Ref<EngineWebHttp> (std::string, TextCallback, ErrorCallback)) Make,
                          (Ref<EngineWebHttp> (std::string, BytesCallback, ErrorCallback)) CreateHttpRequest,
                          (Ref<EngineWebHttp> (std::string, TextCallback, ErrorCallback)) CreateHttpRequest,
                          SetHeader, SetStreamContentType, (void (std::string, std::string)) AddField,
                          (void (std::string, int32_t)) AddField, GetSend, PostSend, Abort, DataAsTexture2D),
                         (), ())
    // clang-format on
};

}  // namespace game::Pylon::Http
