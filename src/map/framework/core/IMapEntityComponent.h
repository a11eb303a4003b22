#pragma once

#include "map/framework/Names.h"

namespace game::ZIV::Framework::Map {

// One part of a level of an entity: a model, a sprite, a bar. The level holds it, so it keeps the level by Weak.
class IMapEntityComponent : public virtual Object {
public:
    virtual uint8_t type() const = 0;  // a level has one of each

    // Set by the level: its display record, or what a refresh brings. Then canShow is asked.
    virtual Value data() const = 0;
    virtual void set_data(const Value& value) = 0;
    virtual bool canShow() const = 0;
    virtual bool refreshOnEntityAppear() const = 0;  // else it waits for a refresh

    // Set by the level: from OnReinitialize to OnRecycle.
    virtual bool initialized() const = 0;
    virtual void set_initialized(bool value) = 0;

    virtual void OnAdd(LodEntity& level) = 0;
    virtual void OnReinitialize(LodEntity& level) = 0;
    virtual void OnUpdateCameraDistance(LodEntity& level, float distance, int lod) = 0;
    virtual void OnAppear() = 0;

    // These two come also where it never appeared.
    virtual void OnDisappear() = 0;
    virtual void OnRecycle(LodEntity& level) = 0;

    BOOST_DESCRIBE_CLASS(IMapEntityComponent, (),
                         (type, data, set_data, canShow, refreshOnEntityAppear, initialized, set_initialized, OnAdd,
                          OnReinitialize, OnUpdateCameraDistance, OnAppear, OnDisappear, OnRecycle),
                         (), ())
};

// What native components start from: it stores what the level sets, shows with the level, and does nothing.
class MapEntityComponent : public IMapEntityComponent {
public:
    Value data() const override { return _data; }
    void set_data(const Value& value) override { _data = value; }
    bool canShow() const override { return true; }
    bool refreshOnEntityAppear() const override { return true; }
    bool initialized() const override { return _initialized; }
    void set_initialized(bool value) override { _initialized = value; }

    void OnAdd(LodEntity&) override {}
    void OnReinitialize(LodEntity&) override {}
    void OnUpdateCameraDistance(LodEntity&, float, int) override {}
    void OnAppear() override {}
    void OnDisappear() override {}
    void OnRecycle(LodEntity&) override {}

private:
    Value _data;
    bool _initialized = false;

    BOOST_DESCRIBE_CLASS(MapEntityComponent, (IMapEntityComponent), (), (), ())
};

}  // namespace game::ZIV::Framework::Map
