#pragma once

#include "engine/scene/World.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

#include <map>

namespace engine {

// Writes "object.callback" into a journal, and then does what the test has put in for that line.
class Probe : public Component {
public:
    static inline std::string journal;
    static inline std::map<std::string, std::function<void(Probe&)>> actions;

    static void Write(std::string_view line) { journal += (journal.empty() ? "" : " ") + std::string(line); }

protected:
    void OnCreated() override { Note("created"); }
    void OnEnabled() override { Note("enabled"); }
    void OnStarted() override { Note("started"); }
    void OnFrame() override { Note("frame"); }
    void OnDisabled() override { Note("disabled"); }
    void OnDestroyed() override { Note("destroyed"); }

    void Note(std::string_view callback) {
        const std::string line = (sceneObject ? sceneObject->name : "") + "." + std::string(callback);
        Write(line);
        if (const auto action = actions.find(line); action != actions.end()) action->second(*this);
    }
};

struct ProbeTest : support::OwnContentTest {
    ~ProbeTest() override {
        Probe::actions.clear();
        EndEngine();
        Probe::journal.clear();
    }

    template <class T = Probe>
    static SceneObject* Make(std::string name, SceneObject* parent = nullptr) {
        SceneObject* object = World::Create(std::move(name));
        if (parent) object->transform->SetParent(parent->transform, Keep::LocalPose);
        object->Add<T>();
        return object;
    }

    // What was written since it was last asked for.
    static std::string Journal() { return std::exchange(Probe::journal, {}); }

    support::LogCapture log;
};

}  // namespace engine
