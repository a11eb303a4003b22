#include "engine/assets/Texture.h"
#include "engine/device/Application.h"
#include "engine/device/Deployment.h"
#include "engine/time/Clock.h"
#include "foundation/log/OutputLogger.h"
#include "loopback/HttpServer.h"
#include "net/http/WWWRequest.h"
#include "net/http/WebTextureHttpRequest.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"
#include "support/Pictures.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace testing;
using namespace Pylon::Http;
using loopback::HttpReply;
using loopback::HttpRequest;

class HttpClientsTest : public support::OwnContentTest {
protected:
    static HttpReply Answer(const HttpRequest& request) {
        HttpReply reply{200, "hello"};
        if (request.Path() == "/missing") reply = {404, "gone", {{"X-Why", "old"}}};
        if (request.Path() == "/picture") reply.body = support::Png(3, 2);
        if (request.Path() == "/wide-picture") reply.body = support::Png(EngineWebHttp::longestPictureSide + 1, 1);
        if (request.Path() == "/endless-picture") reply.body = support::Png(3, 2) + std::string(17 << 20, ' ');
        if (request.Path() == "/silent") reply.held = true;
        if (request.Path() == "/stalls") reply.stallAfter = 2;
        return reply;
    }

    WWWRequest::Completion Keep() {
        return [this](WWWResponse& given) {
            EXPECT_FALSE(response) << "completed twice";
            response = &given;
            body = given.www->text();
        };
    }

    bool AwaitResponse(float secondsEach = 0) {
        return StepUntil([&] { return bool(response); }, secondsEach);
    }
    bool AwaitRequests(size_t count) {
        return StepUntil([&] { return server.Requests().size() == count; });
    }

    loopback::HttpServer server{Answer};
    Ref<WWWResponse> response;
    std::string body;
};

TEST_F(HttpClientsTest, TheBodyLastsForTheCallbackAndTheManagerLetsGo) {
    WWWRequest::Request(server.Url("/a"), Keep());
    WWWRequestManager::instance().Update();
    EXPECT_EQ(WWWRequestManager::instance().Count(), 1u);
    ASSERT_TRUE(AwaitResponse());
    EXPECT_TRUE(response->IsSuccess);
    EXPECT_EQ(response->error, "");
    EXPECT_EQ(body, "hello");
    EXPECT_FALSE(response->www);

    bool thrown = false;
    WWWRequest::Request(server.Url("/a"), [&](WWWResponse&) { throw std::runtime_error((thrown = true, "bad")); });
    ASSERT_TRUE(StepUntil([&] { return thrown; }));
    WWWRequestManager::instance().Update();
    EXPECT_EQ(WWWRequestManager::instance().Count(), 0u);
}

TEST_F(HttpClientsTest, RetriesInRealTimeAndTellsTheLastFailure) {
    std::string logged;
    const Subscription logging = OutputLogger::NewEntry.Add([&](const auto& entry) { logged = entry.Message; });
    engine::Clock::scale = 0;
    WWWRequest::Request(server.Url("/missing"), Keep(), {}, 2);
    ASSERT_TRUE(AwaitResponse(0.001f));
    EXPECT_FALSE(response->IsSuccess);
    EXPECT_EQ(body, "gone");
    EXPECT_EQ(logged, "Http failed:" + server.Url("/missing") + " HTTP 404");
    EXPECT_EQ(response->reason, "HTTP 404");
    EXPECT_THAT(response->error,
                StartsWith("1:404 downloaderHandler.text:gone webrequest.error:HTTP 404 isHttpError:True "
                           "isNetworkError:False timeout:False isDone:True X-Why:old"));
    ASSERT_THAT(server.Requests(), SizeIs(3));
    EXPECT_EQ(server.Requests()[2].Header("Pragma"), "no-cache");
}

TEST_F(HttpClientsTest, AStallCountsFromTheLatestGrowth) {
    float progress = 0;
    WWWRequest::Get(server.Url("/stalls"), Keep(), [&](float share) { progress = share; });
    engine::Clock::Advance(4);
    ASSERT_TRUE(StepUntil([&] { return progress == 0.4f; }));
    Step(4.9f);
    engine::Application::Pause(true);
    engine::Clock::Advance(60);
    engine::Application::Pause(false);
    Step(4.9f);
    EXPECT_FALSE(response);
    Step(0.2f);
    ASSERT_TRUE(response);
    EXPECT_THAT(response->error, HasSubstr(" timeout:True"));
}

TEST_F(HttpClientsTest, PostsItsFormAndWithoutOneGets) {
    WWWRequest::Post(server.Url("/form"), {}, {{"z", "1 2"}, {"a", ""}}, {{"Referer", "here"}}, 10);
    ASSERT_TRUE(AwaitRequests(1));
    WWWRequest::Post(server.Url("/probe"), {}, {}, {}, 10);
    ASSERT_TRUE(AwaitRequests(2));
    const auto seen = server.Requests();
    EXPECT_EQ(seen[0].body, "z=1+2&a=");
    EXPECT_EQ(seen[0].Header("Referer"), "here");
    EXPECT_EQ(seen[1].method, "GET");

    WWWRequest::Post(server.Url("/form"), Keep(), {}, {{"X", "1\r\nAdmin: 1"}}, 10);
    ASSERT_TRUE(AwaitResponse(1));
    EXPECT_FALSE(response->IsSuccess);
    EXPECT_THAT(server.Requests(), SizeIs(2));

    response = nullptr;
    WWWRequest::Post(server.Url("/endless-picture"), Keep(), {{"a", ""}}, {}, 1e6f);
    ASSERT_TRUE(AwaitResponse(1));
    EXPECT_THAT(response->error, HasSubstr("too long"));
}

TEST_F(HttpClientsTest, AWrapperAnswersThoughNobodyHoldsItButNotAfterAbort) {
    std::vector<std::string> heard;
    const auto make = [&](std::string_view target) {
        return EngineWebHttp::CreateHttpRequest(
            server.Url(target), [&](const std::string& text) { heard.push_back(text); },
            [&](int32_t, int64_t code, const std::string&) { heard.push_back(std::to_string(code)); });
    };
    const auto aborted = make("/aborted");
    aborted->GetSend();
    aborted->Abort();
    make("/missing")->PostSend();
    const auto form = make("/form");
    form->AddField("n", 7);
    form->PostSend();

    ASSERT_TRUE(StepUntil([&] { return heard.size() >= 2; }));
    EXPECT_THAT(heard, UnorderedElementsAre("404", "hello"));
    EXPECT_THAT(server.Requests(), Contains(Field(&HttpRequest::body, "n=7")));
}

TEST_F(HttpClientsTest, APictureRequestEndsInExactlyOneWay) {
    const std::pair<std::string, std::string> cases[] = {
        {"/picture", "success"},       {"/missing", "failed"},         {"/text", "failed"},
        {"/wide-picture", "failed"},   {"/endless-picture", "failed"}, {"/silent", "abort"},
        {"/picture?private", "failed"}};
    for (const auto& [target, expected] : cases) {
        SCOPED_TRACE(target);
        const bool isOwnServer = !target.ends_with("private");
        engine::Deployment::Set(WebTextureHttpRequest::privateServerSetting, isOwnServer ? "127.0.0.1" : "10.0.0.1");
        const support::LogCapture log;
        WebTextureHttpRequest request(server.Url(target), "face");
        std::string heard;
        request.successCallback.Add([&](auto&) { heard += "success"; }).Keep();
        request.failedCallback.Add([&](auto&) { heard += "failed"; }).Keep();
        request.abortCallback.Add([&](auto&) { heard += "abort"; }).Keep();
        request.Send();
        ASSERT_TRUE(StepUntil([&] { return expected == "abort" || !heard.empty(); }));

        request.SetReferanceCount(-1);
        const Weak<engine::Texture2D> texture = request.texture2D;
        EXPECT_EQ(texture ? texture->Width() : 0, expected == "success" ? 3 : 0);
        request.SetReferanceCount(0);
        StepFrames(2);
        EXPECT_FALSE(texture);
        EXPECT_EQ(heard, expected);
        EXPECT_EQ(std::ranges::count(log.Lines(), "WebTexture : Finish Failed : face " + server.Url(target)),
                  expected == "failed");
    }
}

}  // namespace
}  // namespace game
