#pragma once

#include "map/framework/core/LodEntity.h"
#include "map/framework/pools/InstanceLease.h"

namespace game {

// What a display record shows, if it is of that class.
template <class Node>
Node* NodeOf(const MapDisplayData* display) {
    return display ? display->context().If<Node>() : nullptr;
}

// A component whose data is a display record. It can show one that has a context.
class DisplayComponent : public MapEntityComponent {
public:
    bool canShow() const override { return display() && !display()->context().IsNone(); }
    void OnAdd(LodEntity& level) override { _level = &level; }

protected:
    MapDisplayData* display() const { return data().If<MapDisplayData>(); }  // null for other data

    // An empty scene object that stays with the component, hidden.
    static SceneObject* TakeObject(std::string name);

    // Under the level's object, in the pose of that.
    void PutUnderLevel(SceneObject& object) const;

    Weak<LodEntity> _level;

    BOOST_DESCRIBE_CLASS(DisplayComponent, (MapEntityComponent), (), (), ())
};

// One that shows a single instance of a template, which may arrive at any time.
class InstanceComponent : public DisplayComponent {
public:
    void OnAppear() override { Show(true); }
    void OnDisappear() override { Show(false); }
    void OnRecycle(LodEntity& level) override;

    SceneObject* instance() const { return _lease.Get(); }

protected:
    void Place(SceneObject& arrived) const;

    InstanceLease _lease;

private:
    void Show(bool visible);

    bool _visible = false;

    BOOST_DESCRIBE_CLASS(InstanceComponent, (DisplayComponent), (instance), (), ())
};

}  // namespace game
