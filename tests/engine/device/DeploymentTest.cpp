#include "engine/device/Deployment.h"

#include "support/Folders.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using namespace testing;

TEST(Deployment, AnAbsentSettingIsEmptyUnlessRequired) {
    const support::TemporaryFolder folder;
    Deployment::Load(folder.Write("deployment.json", R"({"key": "value"})"));
    EXPECT_EQ(Deployment::Require("key"), "value");

    Deployment::Load(folder / "missing.json");
    EXPECT_EQ(Deployment::Get("key"), "");
    EXPECT_THAT([] { Deployment::Require("key"); },
                ThrowsMessage<DeploymentError>(AllOf(HasSubstr("\"key\""), HasSubstr("deployment.json"))));
}

TEST(Deployment, ADamagedFileIsNamedWithoutItsSecretsAndChangesNothing) {
    const support::TemporaryFolder folder;
    Deployment::Set("key", "old");
    for (const auto& [text, fault] : {std::pair("{\n\"key\": \"hunter2", "line 2"),
                                      {R"({"key": "hunter2", "port": 5})", "\"port\""},
                                      {R"(["hunter2"])", "no object"}}) {
        const auto file = folder.Write("damaged.json", text);
        EXPECT_THAT([&] { Deployment::Load(file); },
                    ThrowsMessage<DeploymentError>(
                        AllOf(HasSubstr("damaged.json"), HasSubstr(fault), Not(HasSubstr("hunter2")))));
        EXPECT_EQ(Deployment::Get("key"), "old");
    }
}

}  // namespace
}  // namespace engine
