#pragma once

#include "foundation/Engine.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/scripting/HotFixFacade.h"
#include "scripting/HotFixBinding.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"
#include "support/Scripts.h"

#include <gmock/gmock.h>

namespace game {

// The game's script domain, set up as the launch does it.
class ScriptingTest : public support::EngineTest {
protected:
    ~ScriptingTest() override {
        EndEngine();
        Singletons::EndAll();
        OutputLogger::Close();
    }

    void Compile(std::string text) {
        HotFixBinding::instance().Init();
        support::CompileScript(domain, std::move(text));
    }

    Value Call(std::string_view name, std::vector<Value> arguments = {}) {
        return support::CallScript(domain, name, std::move(arguments));
    }

    // Text and stack trace of what the function throws.
    std::string FailureOf(std::string_view name) {
        return support::FailureOf([&] { Call(name); });
    }

    template <class T>
    Ref<T> Make(std::string_view className) {
        return engine::RefCast<T>(domain.Make(className));
    }

    engine::Domain& domain = HotFixFacade::Instance().appdomain;
    support::LogCapture log;
};

}  // namespace game
