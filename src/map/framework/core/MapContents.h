#pragma once

#include "collections/Singleton.h"
#include "map/framework/core/MapElement.h"

namespace game::ZIV::Framework::Map {

// A provider of elements, which keeps them in step with the view.
class IMapContent : public virtual Object {
public:
    // Before each query, so also again with the same values. The viewport is in global cells.
    virtual void UpdateViewport(engine::RectInt viewport, float distance, int lod) = 0;
    virtual void Clear() = 0;

    BOOST_DESCRIBE_CLASS(IMapContent, (), (UpdateViewport, Clear), (), ())
};

// The providers, in the order of adding, and the query for what they have put into the tree. Main thread only.
class MapContents : public Object, public Singleton<MapContents> {
public:
    static MapContents& instance() { return Instance(); }

    void AddContents(IMapContent& provider) { _contents.emplace_back(&provider); }
    void UpdateViewport(engine::RectInt viewport, float distance, int lod);
    void Clear();  // the providers stay

    // Replaces the queue's content by the records of the elements within `bounds`, a rectangle of the plane. When the
    // tree is busy it returns false: the queue then has nothing waiting, but still contains the last set.
    bool QueryDisplayData(engine::Rect bounds, int lod, VisibleQueue& visibilities);

    int currentLod = 0;

private:
    friend Singleton;

    MapContents() = default;

    std::vector<Ref<IMapContent>> _contents;

    BOOST_DESCRIBE_CLASS(MapContents, (), (instance, AddContents, UpdateViewport, Clear, QueryDisplayData, currentLod),
                         (), ())
};

}  // namespace game::ZIV::Framework::Map
