#pragma once

#include "engine/core/types/TypeInfo.h"
#include "engine/notify/Dispatcher.h"
#include "engine/scene/World.h"
#include "foundation/Engine.h"

namespace game {

// The base of a chat component of which there is one: `class Foo : public CM_Singleton<Foo>`. The oldest Foo on an
// active object is the instance. Whoever overrides one of its callbacks calls it too. Main thread only.
template <class T>
class CM_Singleton : public Component {
public:
    // When there is none it is made on an object of its own, named after the class.
    static T& instance() {
        if (!_instance) _instance = engine::World::FindFirst<T>();
        if (!_instance) {
            const std::string name = engine::NameOf(typeid(T));
            SceneObject* host = engine::World::Create(name.substr(name.rfind('.') + 1));
            _instance = host->Add<T>();
        }
        return *_instance;
    }

    // Leaves the search to the first use instead of doing it when a component is created.
    static inline bool LAZY_INIT = false;

protected:
    CM_Singleton() = default;

    void OnCreated() override {
        if (!LAZY_INIT) _instance = engine::World::FindFirst<T>();
    }
    void OnDestroyed() override { _instance = nullptr; }
    void OnQuit() override { _instance = nullptr; }

private:
    static inline Weak<T> _instance;

    BOOST_DESCRIBE_CLASS(CM_Singleton, (Component), (instance), (), ())
};

// One that drops its data when the scripts announce that the game's managers are reset.
template <class T>
class BaseGameSingleton : public CM_Singleton<T> {
public:
    virtual void ClearData() = 0;

protected:
    void OnStarted() override {
        _clearing = engine::Dispatcher::Add("MSG_GAME_MANAGER_CLEAR", [this](const engine::Message&) { ClearData(); });
    }

    void OnDestroyed() override {
        _clearing.End();
        CM_Singleton<T>::OnDestroyed();
    }

private:
    Subscription _clearing;

    BOOST_DESCRIBE_CLASS(BaseGameSingleton, (CM_Singleton<T>), (ClearData), (), ())
};

}  // namespace game
