#include "net/http/WWWRequest.h"

#include "engine/core/Log.h"
#include "engine/device/Application.h"
#include "engine/web/WebRequest.h"
#include "foundation/io/codecs/TextEncoding.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/text/Format.h"
#include "foundation/text/Parse.h"
#include "foundation/threading/RoutineHosts.h"
#include "foundation/threading/timers/RealTimer.h"

#include <fmt/format.h>

namespace game {

using engine::WebRequest;
using engine::WebResult;

namespace {

constexpr float retryPauseSeconds = 1;
constexpr float uncachedTimeoutSeconds = 15;
constexpr int postRetries = 3;
constexpr size_t longestAnswer = 16 << 20;  // of a service to a form

}  // namespace

const std::string& WWWResponse::WWWTool::text() {
    if (!_text) _text = DecodeText(bytes);
    return *_text;
}

WWWRequest::WWWRequest(std::string_view url, Completion onComplete, Progress onProgress, int tryCount)
    : _url(url), _onComplete(std::move(onComplete)), _onProgress(std::move(onProgress)), _tryCount(tryCount) {}

WWWRequest::~WWWRequest() = default;

engine::RoutineHandle WWWRequest::Get(std::string_view path, Completion onComplete, Progress onProgress, int tryCount) {
    return Ref<WWWRequest>::Adopt(new WWWRequest(path, std::move(onComplete), std::move(onProgress), tryCount))
        ->Start();
}

engine::RoutineHandle WWWRequest::Request(std::string_view path, Completion onComplete, Progress onProgress,
                                          int tryCount) {
    const auto request =
        Ref<WWWRequest>::Adopt(new WWWRequest(path, std::move(onComplete), std::move(onProgress), tryCount));
    request->_timeout = uncachedTimeoutSeconds;
    request->_headerParams = {{"Cache-Control", "max-age=0, no-cache, no-store"}, {"Pragma", "no-cache"}};
    request->Register();
    return request->Start();
}

engine::RoutineHandle WWWRequest::Post(std::string_view path, Completion onComplete, Fields form, Fields headers,
                                       float timeoutSeconds) {
    const auto request = Ref<WWWRequest>::Adopt(new WWWRequest(path, std::move(onComplete), {}, postRetries));
    request->_timeout = timeoutSeconds;
    request->_postParams = std::move(form);
    request->_headerParams = std::move(headers);
    request->Register();
    return request->Start();
}

void WWWRequest::Register() {
    OutputLogger::Log("Request Http:" + _url);
    WWWRequestManager::instance().Add(this);
}

engine::RoutineHandle WWWRequest::Start() {
    return RoutineProvider::Instance().StartRoutine(RequestAsync(this));
}

engine::Routine WWWRequest::RequestAsync(Ref<WWWRequest> self) {
    // Also when a callback throws or the routine is stopped, or the manager would keep the request for good.
    struct Finisher {
        WWWRequest& request;
        ~Finisher() {
            request._webRequest = nullptr;
            request._isFinish = true;
        }
    } const finisher{*self};

    co_await self->Attempt();
    for (int retries = 0; !self->Succeeded() && retries < self->_tryCount; ++retries) {
        co_await engine::RealSeconds(retryPauseSeconds);
        co_await self->Attempt();
    }
    if (self->_onComplete) self->Deliver();
}

engine::Routine WWWRequest::Attempt() {
    Send();
    int64_t lastGrowth = _sendTime;
    uint64_t seen = 0;
    const Subscription resumed = engine::Application::onPause.Add([&lastGrowth](bool paused) {
        if (!paused) lastGrowth = RealTimer::elapsedMilliseconds();
    });
    while (true) {
        co_await engine::NextFrame();
        if (_webRequest->Done()) co_return;

        const int64_t now = RealTimer::elapsedMilliseconds();
        if (const uint64_t received = _webRequest->ReceivedBytes(); received != seen) {
            seen = received;
            lastGrowth = now;
            ReportProgress(seen);
        } else if (double(now - lastGrowth) >= _timeout * 1000.0) {
            _webRequest->Abort();
            _timedOut = true;
            co_return;
        }
    }
}

void WWWRequest::Send() {
    OutputLogger::Log("Http send:" + _url);
    _sendTime = RealTimer::elapsedMilliseconds();
    _timedOut = false;
    _webRequest = _postParams.empty()
                      ? WebRequest::Get(_url)
                      : WebRequest::Post(_url, WebRequest::Fields(_postParams.begin(), _postParams.end()));
    if (!_postParams.empty()) _webRequest->bodyLimit = longestAnswer;
    try {
        for (const auto& [name, value] : _headerParams) _webRequest->SetHeader(name, value);
    } catch (const std::invalid_argument& refusal) {
        engine::Log::Exception(refusal);
        return _webRequest->Abort();
    }
    _webRequest->Send();
}

void WWWRequest::ReportProgress(uint64_t received) const {
    if (!_onProgress) return;
    const float total = TryParse<float>(_webRequest->Header("Content-Length")).value_or(0);
    if (total > 0) _onProgress(std::min(float(received) / total, 1.0f));
}

bool WWWRequest::Succeeded() const {
    return !_timedOut && _webRequest->Result() == WebResult::Success;
}

std::string WWWRequest::FailureText() const {
    const WebRequest& web = *_webRequest;
    std::string text = Format(
        "1:{0} downloaderHandler.text:{1} webrequest.error:{2} isHttpError:{3} isNetworkError:{4} timeout:{5} "
        "isDone:{6}",
        web.ResponseCode(), DecodeText(web.Body()), web.Error(), web.Result() == WebResult::HttpError,
        web.Result() == WebResult::NetworkError, _timedOut, web.Done());
    for (const auto& [name, value] : web.Headers()) text += fmt::format(" {}:{}", name, value);
    return text;
}

void WWWRequest::Deliver() const {
    const auto response = MakeRef<WWWResponse>();
    response->IsSuccess = Succeeded();
    response->isFile = response->IsSuccess && _webRequest->CarriesFile();
    if (response->IsSuccess) {
        OutputLogger::Log("Http complete:" + _url);
    } else {
        response->reason = _timedOut ? fmt::format("nothing came for {} s", _timeout) : _webRequest->Error();
        response->error = FailureText();
        OutputLogger::Log(fmt::format("Http failed:{} {}", _url, response->reason));
    }
    response->www = MakeRef<WWWResponse::WWWTool>();
    response->www->bytes = engine::ToBytes(_webRequest->Body());
    response->url = _url;
    response->sendTime = _sendTime;
    response->responseTime = RealTimer::elapsedMilliseconds();
    _onComplete(*response);
    response->Dispose();
}

void WWWRequestManager::Update() {
    std::erase_if(_list, [](const Ref<WWWRequest>& request) { return request->isFinish(); });
}

}  // namespace game
