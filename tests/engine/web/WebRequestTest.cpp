#include "engine/web/WebRequest.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Texture.h"
#include "engine/core/MainThread.h"
#include "engine/scene/World.h"
#include "loopback/HttpServer.h"
#include "support/EngineTest.h"
#include "support/OddHosts.h"
#include "support/Pictures.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <thread>

namespace engine {
namespace {

using namespace testing;
using loopback::HttpReply;
using loopback::HttpRequest;
using loopback::HttpServer;

using WebRequestThreads = support::OwnContentTest;

HttpServer Serve(HttpReply reply, loopback::HttpOptions options = {}) {
    return HttpServer([reply](const HttpRequest&) { return reply; }, options);
}

Ref<WebRequest> Fetch(const std::string& url) {
    const auto request = WebRequest::Get(url);
    request->Wait();
    return request;
}

TEST_F(WebRequestThreads, WorksWithoutFramesButCompletesOnceInOne) {
    const HttpServer server = Serve({200, "hello", {{"X-B", "2"}, {"X-A", " 1"}}});
    int completions = 0;
    const auto request = WebRequest::Get(server.Url("/a b"));
    request->Send([&](WebRequest&) { completions += MainThread::IsCurrent(); });
    request->Wait();

    EXPECT_EQ(request->Result(), WebResult::Success);
    EXPECT_EQ(request->Text(), "hello");
    EXPECT_EQ(request->Progress(), 1);
    EXPECT_EQ(request->Header("x-a"), "1");
    EXPECT_THAT(request->Headers(),
                ElementsAre(testing::Key("X-B"), testing::Key("X-A"), testing::Key("Content-Length")));
    EXPECT_EQ(completions, 0);
    StepFrames(2);
    EXPECT_EQ(completions, 1);
    EXPECT_THROW(request->Send(), std::logic_error);

    Fetch(server.Url("/again"));
    EXPECT_EQ(server.ConnectionCount(), 1);
}

// It may lead into a network that the player has left.
TEST_F(WebRequestThreads, AConnectionThatHasRestedIsNotUsedAgain) {
    const HttpServer server = Serve({});
    const HttpServer slow = Serve({.delay = std::chrono::milliseconds(2100)});
    for (const HttpServer* each : {&server, &slow, &server}) EXPECT_EQ(Fetch(each->Url("/"))->Error(), "");
    EXPECT_EQ(server.ConnectionCount(), 2);
}

TEST_F(WebRequestThreads, SendsFieldsAndHeadersInOrder) {
    const HttpServer server = Serve({});
    const auto form = WebRequest::Post(server.Url("/pay"), {{"z", "a b&c=ü"}, {"a", 12}, {"none", {}}});
    form->SetHeader("X-Z", "old");
    form->SetHeader("X-A", "");
    form->SetHeader("x-z", "new");
    EXPECT_THROW(form->SetHeader("X-Evil", "1\r\nX-Admin: 1"), std::invalid_argument);
    form->Wait();
    WebRequest::Post(server.Url("/raw"), Bytes(2'000'000))->Wait();
    WebRequest::Post(server.Url("/empty"), Bytes())->Wait();

    const auto seen = server.Requests();
    ASSERT_THAT(seen, AllOf(SizeIs(3), Each(Field(&HttpRequest::method, "POST"))));
    EXPECT_EQ(seen[0].body, "z=a+b%26c%3d%c3%bc&a=12&none=");
    EXPECT_EQ(seen[0].Form()[0].second, "a b&c=ü");
    EXPECT_EQ(*++std::ranges::find(seen[0].headers, std::pair<std::string, std::string>("X-Z", "new")),
              (std::pair<std::string, std::string>("X-A", "")));
    EXPECT_EQ(seen[1].body.size(), 2'000'000);
}

TEST_F(WebRequestThreads, ABadServerIsNeverASuccess) {
    const struct {
        HttpReply reply;
        WebResult result;
        float timeout = 0, stallTimeout = 0;
    } cases[] = {
        {{.status = 404, .body = "gone"}, WebResult::HttpError},
        {{.status = 300, .body = "gone"}, WebResult::HttpError},
        {{.hangUp = true}, WebResult::NetworkError},
        {{.body = "whole", .breakOffAfter = 2}, WebResult::NetworkError},
        {{.body = "short", .claimedLength = uint64_t(1) << 60}, WebResult::NetworkError},
        {{.held = true}, WebResult::NetworkError, 0.01f},
        {{.body = "whole", .stallAfter = 2}, WebResult::NetworkError, 0, 0.3f},  // libcurl wakes by itself before that
        {{.status = 302, .headers = {{"Location", "/"}}}, WebResult::NetworkError},
        {{.status = 302, .headers = {{"Location", "file:///etc/passwd"}}}, WebResult::NetworkError},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(&one - cases);
        const HttpServer server = Serve(one.reply);
        const auto request = WebRequest::Get(server.Url("/"));
        request->timeout = one.timeout;
        request->stallTimeout = one.stallTimeout;
        request->Wait();
        EXPECT_EQ(request->Result(), one.result);
        EXPECT_NE(request->Error(), "");
        EXPECT_TRUE(one.result != WebResult::HttpError || request->Text() == "gone");
    }
}

TEST_F(WebRequestThreads, FollowsARedirection) {
    const HttpServer target = Serve({200, "there"});
    const HttpServer first = Serve({302, "moved", {{"Location", target.Url("/")}}});
    const auto request = Fetch(first.Url("/"));
    EXPECT_EQ(request->Text(), "there");
    EXPECT_EQ(request->ResponseCode(), 200);
    EXPECT_EQ(request->Header("Location"), "");
}

TEST_F(WebRequestThreads, StreamsInChunksAndWaitsForASlowReader) {
    std::string body(20'000'003, 0);
    for (size_t i = 0; i < body.size(); i += 1009) body[i] = char(i);
    const HttpServer server = Serve({206, body});

    std::string received;
    bool done = false;
    const auto request = WebRequest::Get(server.Url("/"));
    request->onChunk = [&](ByteSpan chunk) {
        EXPECT_TRUE(MainThread::IsCurrent() && chunk.size() <= 1 << 20 && request->ResponseCode() == 206);
        EXPECT_FALSE(request->Done());
        received += AsText(chunk);
        return true;
    };
    request->Send([&](WebRequest&) { done = true; });
    while (request->ReceivedBytes() <= 7 << 20) std::this_thread::yield();
    Fetch(Serve({}).Url("/"));
    EXPECT_LE(request->ReceivedBytes(), 9 << 20);

    ASSERT_TRUE(StepUntil([&] { return done; }));
    EXPECT_EQ(request->Result(), WebResult::Success);
    EXPECT_TRUE(received == body);
    EXPECT_TRUE(request->Body().empty());
}

TEST_F(WebRequestThreads, OnChunkMayRefuseAbortOrDropTheRequest) {
    const HttpServer server = Serve({200, std::string(3'000'000, 'x')});
    Ref<WebRequest> request;
    const struct {
        std::function<bool()> reaction;
        std::optional<WebResult> result;
        int completions;
    } cases[] = {
        {[] { return false; }, WebResult::Refused, 1},
        {[]() -> bool { throw std::runtime_error("the disk is full"); }, WebResult::Refused, 1},
        {[&] { return request->Abort(), true; }, WebResult::NetworkError, 0},
        {[&] { return request = nullptr, true; }, std::nullopt, 0},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(&one - cases);
        int chunks = 0, completions = 0;
        request = WebRequest::Get(server.Url("/"));
        request->onChunk = [&](ByteSpan) { return ++chunks, one.reaction(); };
        request->Send([&](WebRequest&) { ++completions; });
        while (request->ReceivedBytes() < 3'000'000) std::this_thread::yield();
        StepFrames(2);
        EXPECT_EQ(chunks, 1);
        EXPECT_EQ(completions, one.completions);
        EXPECT_EQ(request ? std::optional(request->Result()) : std::nullopt, one.result);
    }
}

TEST_F(WebRequestThreads, NothingFollowsAnAbortTheLastRefOrTheEnginesEnd) {
    const HttpServer quick = Serve({});
    const HttpServer silent = Serve({.held = true});
    const auto send = [](const HttpServer& server) {
        const auto request = WebRequest::Get(server.Url("/"));
        request->Send([](WebRequest&) { ADD_FAILURE(); });
        return request;
    };
    send(quick)->Wait();
    send(silent);
    const auto finished = send(quick), waiting = send(silent), outliving = send(silent);
    finished->Wait();
    finished->Abort();
    waiting->Abort();
    Step();
    RestartEngine();
    Step();

    EXPECT_EQ(finished->Result(), WebResult::Success);
    EXPECT_EQ(waiting->Result(), WebResult::NetworkError);
    EXPECT_EQ(outliving->Result(), WebResult::NetworkError);
    EXPECT_EQ(Fetch(quick.Url("/"))->Result(), WebResult::Success);
}

TEST_F(WebRequestThreads, NobodyWaitsForANameThatWasGivenUp) {
    const HttpServer server = Serve({});
    const auto aborted = WebRequest::Get(std::string("http://") + support::silentHost);
    const auto outliving = WebRequest::Get(aborted->Url());
    for (const auto& request : {aborted, outliving}) request->Send();
    while (support::CountWhoAskForSilentHost() < 2) std::this_thread::yield();
    aborted->Abort();
    EXPECT_EQ(Fetch(server.Url("/"))->Result(), WebResult::Success);
    RestartEngine();
    EXPECT_EQ(support::CountWhoAskForSilentHost(), 2);
}

Routine FetchInto(std::string url, std::string* text) {
    const auto request = WebRequest::Get(url);
    request->Send();
    co_await request;
    *text = request->Text();
}

TEST_F(WebRequestThreads, ManyRoutinesAwaitTheirOwnRepliesSideBySide) {
    HttpServer server([](const HttpRequest& request) { return HttpReply{.body = request.target, .held = true}; });
    std::vector<std::string> texts(50);
    Component* runner = World::Create()->transform;
    for (size_t i = 0; i < texts.size(); ++i) {
        runner->StartRoutine(FetchInto(server.Url("/" + std::to_string(i)), &texts[i]));
    }
    ASSERT_TRUE(StepUntil([&] { return server.Requests().size() == texts.size(); }));
    server.Release();
    ASSERT_TRUE(StepUntil([&] { return std::ranges::count(texts, "") == 0; }));
    for (size_t i = 0; i < texts.size(); ++i) EXPECT_EQ(texts[i], "/" + std::to_string(i));
}

TEST_F(WebRequestThreads, ALaneRunsSoManySideBySideAndNeedsNoFrameForTheNext) {
    HttpServer server([](const HttpRequest& request) { return HttpReply{.body = request.target, .held = true}; });
    const auto lane = std::make_shared<WebLane>(2);
    std::vector<Ref<WebRequest>> requests;
    for (const char* target : {"/0", "/1", "/2", "/3"}) {
        requests.push_back(WebRequest::Get(server.Url(target)));
        requests.back()->lane = lane;
        requests.back()->Send();
    }
    ASSERT_TRUE(StepUntil([&] { return server.Requests().size() == 2; }));
    EXPECT_TRUE(requests[1]->HasBegun());
    EXPECT_FALSE(requests[2]->HasBegun());

    requests[0]->Abort();
    ASSERT_TRUE(StepUntil([&] { return server.Requests().size() == 3; }));
    EXPECT_FALSE(requests[3]->HasBegun());

    server.Release();
    requests[3]->Wait();
    EXPECT_EQ(requests[3]->Text(), "/3");
}

TEST_F(WebRequestThreads, WhoTakesLongLosesItsTurnButNotItsAnswer) {
    constexpr size_t longBody = 32 << 20;  // which waits for whoever takes its chunks
    const HttpServer server([](const HttpRequest& request) {
        return HttpReply{.body = std::string(request.target == "/long" ? longBody : 1, ' ')};
    });
    const auto lane = std::make_shared<WebLane>(1, 0.01f);
    const auto slow = WebRequest::Get(server.Url("/long")), next = WebRequest::Get(server.Url("/next"));
    slow->onChunk = [](ByteSpan) { return true; };
    for (const auto& request : {slow, next}) {
        request->lane = lane;
        request->Send();
    }
    next->Wait();
    EXPECT_FALSE(slow->Done());
    slow->Wait();
    EXPECT_EQ(slow->ReceivedBytes(), longBody);
}

TEST_F(WebRequestThreads, GoesNowhereThatItMayNotReach) {
    const HttpServer target = Serve({});
    const HttpServer first = Serve({302, "", {{"Location", target.Url("/")}}});
    const auto fetch = [](const HttpServer& server, int allowed) {
        const auto request = WebRequest::Get(server.Url("/"));
        request->mayReach = [allowed](const std::string&) mutable { return allowed-- > 0; };
        request->Wait();
        return request->Error();
    };
    const auto isRefused = HasSubstr("may not go to 127.0.0.1");
    EXPECT_THAT(fetch(target, 0), isRefused);
    EXPECT_THAT(fetch(first, 2), isRefused);  // it may connect there and ask, but not follow
    EXPECT_THAT(first.Requests(), SizeIs(1));
    EXPECT_EQ(target.ConnectionCount(), 0);

    Fetch(target.Url("/"));
    EXPECT_THAT(fetch(target, 0), isRefused) << "on the open connection";
    EXPECT_THAT(target.Requests(), SizeIs(1));
}

TEST_F(WebRequestThreads, ReachesAServerByThatOfItsAddressesWhereItMayGo) {
    const HttpServer server = Serve({200, "there"});
    const auto request = WebRequest::Get(fmt::format("http://{}:{}", support::doubleHost, server.Port()));
    request->mayReach = [](const std::string& address) { return address == "127.0.0.1"; };
    request->Wait();
    EXPECT_EQ(request->Text(), "there");
}

TEST_F(WebRequestThreads, ReadsPackagedFiles) {
    temporaryContent.Write("my pictures/a#1.png", support::Png(3, 2));
    for (const std::string& start : {Assets::PackagedUrl() + "/", Assets::PackagedFolder() + "/", std::string()}) {
        const Texture2D* picture = Fetch(start + "my pictures/a#1.png")->Picture();
        EXPECT_TRUE(picture && picture->Width() == 3) << start;
    }
    const auto missing = Fetch("missing.png");
    EXPECT_EQ(missing->ResponseCode(), 404);
    EXPECT_EQ(missing->Picture(), nullptr);
    EXPECT_EQ(Fetch("../outside")->Result(), WebResult::NetworkError);
    EXPECT_EQ(Fetch("ftp://127.0.0.1/file")->Result(), WebResult::NetworkError);
}

TEST_F(WebRequestThreads, AnyThreadMayWaitForItsOwn) {
    temporaryContent.Write("a.txt", "abc");
    std::atomic<int> right = 0;
    const auto read = [&] {
        for (int i = 0; i < 50; ++i) right += Fetch("a.txt")->Text() == "abc";
    };
    const std::jthread one(read), other(read);
    EXPECT_TRUE(StepUntil([&] { return right == 100; }));
}

TEST_F(WebRequestThreads, TheValidatorCanOnlyRefuseMore) {
    const HttpServer plain = Serve({});
    const HttpServer trusted = Serve({}, {.secure = true});
    const HttpServer stranger = Serve({}, {.secure = true});
    const HttpServer downgrading = Serve({302, "", {{"Location", plain.Url("/")}}}, {.secure = true});
    const auto authorities = dataFolder.Write("trusted.pem", trusted.CertificatePem() + downgrading.CertificatePem());
    setenv("SSL_CERT_FILE", authorities.c_str(), true);

    WebRequest::validator = [](std::string_view, ByteSpan certificate) { return !certificate.empty(); };
    EXPECT_EQ(Fetch(trusted.Url("/"))->Error(), "");
    EXPECT_EQ(Fetch(stranger.Url("/"))->Result(), WebResult::NetworkError);
    EXPECT_EQ(Fetch(downgrading.Url("/"))->Result(), WebResult::NetworkError);
    EXPECT_THAT(downgrading.Requests(), SizeIs(1));

    WebRequest::validator = [](std::string_view, ByteSpan) { return false; };
    EXPECT_THAT(Fetch(trusted.Url("/"))->Error(), HasSubstr("refused"));
    EXPECT_THAT(trusted.Requests(), SizeIs(1));
    WebRequest::validator = {};
}

}  // namespace
}  // namespace engine
