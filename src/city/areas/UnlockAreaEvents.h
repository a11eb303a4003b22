#pragma once

#include "engine/render/renderers/TextMesh.h"
#include "resources/loaders/LocalAsyncTemplate.h"

namespace game {

// A model that an area shows before it is unlocked.
class UnlockAreaEventData : public Object {
public:
    static Ref<UnlockAreaEventData> Allocate() { return MakeRef<UnlockAreaEventData>(); }
    static void Recycle(std::vector<Ref<UnlockAreaEventData>>& events);  // disposes them, and empties the list

    void UpdateFrom(std::string path, Vector3 position);
    void Dispose() { UpdateFrom({}, {}); }

    std::string modelPath;
    Vector3 modelLocalPos;  // under the area's view

private:
    BOOST_DESCRIBE_CLASS(UnlockAreaEventData, (), (Allocate, Recycle, UpdateFrom, Dispose, modelPath, modelLocalPos),
                         (), ())
};

// Loads and places the model of one event.
class UnlockAreaEventProcesser : public Object {
public:
    // Without an event or a path the model goes. The parent counts until then.
    void RefreshEventTemplate(const UnlockAreaEventData* eventData, Transform* entityParent);
    void RemoveModelTemplates();
    void Dispose() { RemoveModelTemplates(); }

private:
    Ref<LocalAsyncTemplate> _eventTpl;

    BOOST_DESCRIBE_CLASS(UnlockAreaEventProcesser, (), (RefreshEventTemplate, RemoveModelTemplates, Dispose), (), ())
};

// A sign that shows the level which an area needs, by the text below it.
class UnlockCityLevelSign : public Component {
public:
    std::string level() const { return _level; }
    void set_level(std::string text);  // throws without a text

private:
    Weak<engine::TextMesh> _text;
    std::string _level;

    BOOST_DESCRIBE_CLASS(UnlockCityLevelSign, (Component), (level, set_level), (), ())
};

}  // namespace game
