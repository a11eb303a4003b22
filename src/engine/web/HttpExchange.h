#pragma once

#include "engine/web/Transfer.h"

#include <curl/curl.h>
#include <chrono>
#include <memory>

namespace engine {

// One transfer as libcurl carries it. Lives on the web thread, and is in the given set of transfers while it does.
class HttpExchange {
public:
    using Time = std::chrono::steady_clock::time_point;

    // Throws when the order can't be given to libcurl.
    HttpExchange(std::shared_ptr<Transfer> transfer, CURLM* set);
    HttpExchange(const HttpExchange&) = delete;
    ~HttpExchange();

    static HttpExchange& Of(CURL* handle);

    // Goes on when the request has made room again, gives up its turn after a silence, and ends after a longer one.
    // False when this is needed no more.
    bool Tend(Time now);
    Time NextDeadline() const;

    void End(CURLcode code);

private:
    template <class T>
    void Set(CURLoption option, T value);
    template <class T>
    T Info(CURLINFO info) const;
    void SetAddress();
    void SetMessage();
    void SetCallbacks();

    // What libcurl calls may not throw: an exception becomes the transfer's error, and the call's result `failed`.
    template <class Result, class Call>
    static Result Shielded(void* exchange, Result failed, Call call);
    std::string RefusalOf(const std::string& address) const;  // empty when the request may go there
    void Validate() const;
    void OnHeaderLine(std::string_view line);
    size_t OnBody(ByteSpan bytes);
    void PassHead();
    Time EndOfSilence() const;
    void LeaveLane();

    const std::shared_ptr<Transfer> _transfer;
    CURLM* const _set;
    std::unique_ptr<curl_slist, void (*)(curl_slist*)> _requestHeaders{nullptr, curl_slist_free_all};
    char _errorText[CURL_ERROR_SIZE] = {};
    std::unique_ptr<CURL, void (*)(CURL*)> _handle{curl_easy_init(), curl_easy_cleanup};

    WebLane* _lane = nullptr;  // while it is its turn there
    Time _endOfTurn = Time::max();
    WebHeaders _replyHeaders;
    std::string _refusal;  // of the address that was tried last
    bool _headPassed = false;
    bool _paused = false;
    curl_off_t _uploaded = 0;
    Time _lastSign = Time::clock::now();  // of life
};

}  // namespace engine
