#pragma once

#include "collections/Singleton.h"
#include "engine/scene/routines/Routine.h"
#include "foundation/Engine.h"

namespace engine {
class WebRequest;
}

namespace game {

// The outcome of a WWWRequest's last attempt.
class WWWResponse : public Object {
public:
    class WWWTool : public Object {
    public:
        Bytes bytes;

        // The bytes as UTF-8, decoded on the first call.
        const std::string& text();

    private:
        std::optional<std::string> _text;

        BOOST_DESCRIBE_CLASS(WWWTool, (), (bytes, text), (), ())
    };

    std::string url;
    Ref<WWWTool> www;    // also that of a failure; null once the completion callback has returned
    std::string error;   // quotes the reply, which may hold secrets: for the caller only
    std::string reason;  // the same in short and without the reply, for logs and analytics
    bool IsSuccess = false;
    bool isFile = false;   // a success whose body may be stored as the file that was asked for
    int64_t sendTime = 0;  // both by RealTimer, in milliseconds
    int64_t responseTime = 0;

    void Dispose() { www = nullptr; }

    BOOST_DESCRIBE_CLASS(WWWResponse, (), (url, www, error, IsSuccess, sendTime, responseTime, Dispose), (), ())
};

// The HTTP client for whole replies. Main thread only.
//
// An attempt fails on an HTTP or network error, or when nothing arrives for the stall time-out; up to `tryCount` more
// follow, a second of real time apart. The time in which the application was paused doesn't count. The completion is
// called once, in a later frame. Callbacks may be empty.
//
// Whoever stops the routine ends the request, and hears no more of it.
class WWWRequest : public Object {
public:
    using Completion = std::function<void(WWWResponse&)>;
    using Progress = std::function<void(float)>;  // 0 to 1; only while a reply that tells its length is under way
    using Fields = std::vector<std::pair<std::string, std::string>>;

    // Stalls after 5 s.
    static engine::RoutineHandle Get(std::string_view path, Completion onComplete, Progress onProgress = {},
                                     int tryCount = 0);

    // Stalls after 15 s, and asks caches to stay out.
    static engine::RoutineHandle Request(std::string_view path, Completion onComplete, Progress onProgress = {},
                                         int tryCount = 0);

    // Retried three times, so the server may see it more than once. Without fields it is sent as a GET.
    static engine::RoutineHandle Post(std::string_view path, Completion onComplete, Fields form, Fields headers,
                                      float timeoutSeconds);

    // Never raised: a stall is reported like any other failure.
    static inline Event<const std::string&> TimeOutCallback;

    ~WWWRequest() override;

    bool isFinish() const { return _isFinish; }

private:
    WWWRequest(std::string_view url, Completion onComplete, Progress onProgress, int tryCount);

    void Register();
    engine::RoutineHandle Start();
    static engine::Routine RequestAsync(Ref<WWWRequest> self);
    engine::Routine Attempt();
    void Send();
    void ReportProgress(uint64_t received) const;
    bool Succeeded() const;
    std::string FailureText() const;
    void Deliver() const;

    std::string _url;
    Completion _onComplete;
    Progress _onProgress;
    int _tryCount;
    float _timeout = 5;
    Fields _postParams;
    Fields _headerParams;

    Ref<engine::WebRequest> _webRequest;  // of the latest attempt
    int64_t _sendTime = 0;
    bool _timedOut = false;
    bool _isFinish = false;

    BOOST_DESCRIBE_CLASS(WWWRequest, (), (Get, Request, Post), (), ())
};

// Knows the requests of Request and Post that haven't ended.
class WWWRequestManager : public Singleton<WWWRequestManager> {
public:
    static WWWRequestManager& instance() { return Instance(); }

    void Add(Ref<WWWRequest> request) { _list.push_back(std::move(request)); }
    size_t Count() const { return _list.size(); }

    // Once per frame.
    void Update();
    void OnQuit() { _list.clear(); }

private:
    std::vector<Ref<WWWRequest>> _list;
};

}  // namespace game
