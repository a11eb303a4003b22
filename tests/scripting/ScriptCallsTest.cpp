#include "foundation/scripting/ScriptCalls.h"

#include "ScriptingTest.h"

#include <fmt/format.h>

namespace game {
namespace {

using ScriptCallsTest = ScriptingTest;

TEST_F(ScriptCallsTest, CanBeWrittenAsDeclaredAndAreMissedByNameAndNumberOfParameters) {
    std::string text = "namespace AppMain { void OnApplicationQuit(int) {} }\n";
    for (const ScriptMethod& method : scriptMethods) {
        if (method.className == "AppMain" || method.className == "LoginState") continue;
        const std::string_view result = method.declaration.substr(0, method.declaration.find(method.Name()));
        const std::string body = result == "void " ? "" : fmt::format("{} result; return result;", result);
        text += fmt::format("namespace {} {{ {} {{ {} }} }}\n", method.className, method.declaration, body);
    }
    Compile(text);
    EXPECT_EQ(ScriptMethod::Missing(domain),
              "namespace AppMain { void OnApplicationQuit(); }\nnamespace LoginState { void OnGuideAnimFinish(); }\n");
}

}  // namespace
}  // namespace game
