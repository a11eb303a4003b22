#pragma once

#include "engine/core/types/TypeArgument.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

namespace game {

// The skin of a template that is built on a canvas: names its parts, and gives a script the callbacks of a component.
class BehaviourSkin : public Component {
public:
    // Templates write ["title", "CanvasText", "box/title:CanvasText", "box/title"], or only Key and Value.
    struct Data {
        void SetComponentValue();  // from `type`; one that a skin doesn't hold is a logged error

        std::string Key;
        std::string type;
        Weak<Component> ComponentValue;
        Weak<SceneObject> Value;

        BOOST_DESCRIBE_CLASS(Data, (), (SetComponentValue, Key, type, ComponentValue, Value), (), ())
    };

    // Of the first record with that key: its component if that is of the class, else its object's. Null without one.
    template <class T>
    T* GetComponentInBehaviourSkin(std::string_view key) const {
        const Data* record = Find(key);
        if (T* stored = record ? dynamic_cast<T*>(record->ComponentValue.Get()) : nullptr) return stored;
        return record && record->Value ? record->Value->Get<T>() : nullptr;
    }
    Component* GetComponentInBehaviourSkin(const engine::TypeArgument& type, std::string_view key) const;
    Component* FindChildComponent(const engine::TypeArgument& type, std::string_view objName) const {
        return GetComponentInBehaviourSkin(type, objName);
    }
    SceneObject* GetSceneObject(std::string_view key) const;
    SceneObject* FindChild(std::string_view key) const { return GetSceneObject(key); }
    void ClearData();

    // For the marks of clips, and whatever else calls by name.
    void MessageReceiver(const std::string& message) const { OnReceiveEngineMessageEvent.Raise(message); }

    // Called from the RunTimer, while the skin is active and enabled. Each removal counts, also of a stranger, and at a
    // count of 0 no listener is called.
    void add_OnUpdateEvent(std::function<void()> listener);
    void remove_OnUpdateEvent(std::function<void()> listener);
    void add_OnFixedUpdateEvent(std::function<void()> listener);
    void remove_OnFixedUpdateEvent(std::function<void()> listener);

    Event<const std::string&> OnReceiveEngineMessageEvent;
    Event<> OnDestoryEvent;

    Value bindData;  // the scripts' own
    std::vector<Data> needChgList;

    // For the artists' tool.
    std::string genFilePath;
    bool isInit = false;

private:
    struct Ticks {
        Event<> event;
        std::vector<std::pair<std::function<void()>, Subscription>> listeners;
        int count = 0;
        std::optional<Subscription> proxy;
    };

    void OnDestroyed() override;

    const Data* Find(std::string_view key) const;
    void Listen(Ticks& ticks, const std::function<void()>& listener);
    void Leave(Ticks& ticks, const std::function<void()>& listener);
    void Count(Ticks& ticks, int change);

    Ticks _frames, _fixedSteps;

    BOOST_DESCRIBE_CLASS(BehaviourSkin, (Component),
                         ((Component * (const engine::TypeArgument&, std::string_view) const)
                              GetComponentInBehaviourSkin,
                          FindChildComponent, GetSceneObject, FindChild, ClearData, MessageReceiver, add_OnUpdateEvent,
                          remove_OnUpdateEvent, add_OnFixedUpdateEvent, remove_OnFixedUpdateEvent,
                          OnReceiveEngineMessageEvent, OnDestoryEvent, bindData, needChgList, genFilePath, isInit),
                         (), ())
};

}  // namespace game
