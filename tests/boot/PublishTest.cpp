// The publisher's tool, on the default content, whose script package is signed as version 1.

#include "support/Folders.h"
#include "support/Programs.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {

class PublishTest : public testing::Test {
protected:
    int Publish(const std::string& version, const std::string& package) {
        const support::Ended ended = support::RunProgram({support::ContentFolder().parent_path() / "bin/publish",
                                                          version, support::ContentFolder(), package, server.Path()});
        output = ended.output;
        return ended.code;
    }

    support::TemporaryFolder server;
    const std::string package = support::ContentFolder() / "HotFixProjectDll.bytes";
    std::string output;
};

TEST_F(PublishTest, WhatDevicesWouldRefuseLeavesTheServerAsItIs) {
    struct Case {
        std::string version, package, reason;
    };
    const std::string unsignedZip = support::ContentFolder() / "scripts.zip";
    for (const Case& wrong : {Case{"2", package, "is version 1, not 2"}, Case{"1", unsignedZip, "has no signature"},
                              Case{"1", "nowhere", "no file nowhere"}, Case{"1.5", package, "'1.5'"}}) {
        EXPECT_EQ(Publish(wrong.version, wrong.package), 1) << wrong.reason;
        EXPECT_THAT(output, HasSubstr(wrong.reason));
    }
    EXPECT_TRUE(std::filesystem::is_empty(server.Path()));
}

TEST_F(PublishTest, TellsThatALowerVersionReachesNobodyWhoHasTheHigher) {
    EXPECT_EQ(Publish("1", package), 0);
    EXPECT_EQ(output, "");
    server.Write("Config/android_config", R"({"google_play": {"default": {"hotfixDll_version": "7"}}})");
    EXPECT_EQ(Publish("1", package), 0);
    EXPECT_THAT(output, HasSubstr("publish this as 8"));
}

}  // namespace
