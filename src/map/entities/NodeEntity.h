#pragma once

#include "map/entities/components/DisplayComponent.h"
#include "map/framework/core/MapEntityPool.h"
#include "map/nodes/MapNodeVO.h"

namespace game {

// What shows a node. Its constructor builds its levels once; from then on its pool binds it to one node after another.
// With a record that has no node of its kind it only takes its place.
//
// What it shows depends on its node and the camera's level alone, not on the way there: whenever one of them changes,
// the components are asked again whether they can show.
//
// The map hears late that a node has gone, so an entity's node may already serve another cell, and another entity.
// Whatever an entity has put on its node or into a map, it therefore takes back by what it remembers.
class NodeEntity : public MapLodEntity {
protected:
    // What else a kind does: nothing, unless it says so.
    struct Habits {
        bool shifted = false;       // stands where scripts move things on its cell
        bool followsNight = false;  // refreshes MAP_EFFECT with the weather
    };

    NodeEntity(std::string className, Habits habits);

    using Components = std::initializer_list<Ref<IMapEntityComponent>>;
    void AddLevel(int lowest, int highest, Components components, Ref<LodEntity::ITransformer> transformer = nullptr);
    void Refresh(uint8_t componentType) { RefreshComponent(componentType, {}); }

    // For Bind; all of it is undone when the entity is recycled.
    void Occupy(std::function<void()>& slot, std::function<void()> reaction);  // a callback of its node
    void RefreshOnChange(std::string_view field);                              // a constant of MapNodeVOField

    virtual MapNodeVO* NodeIn(const MapDisplayData& record) const = 0;
    virtual void Bind() {}    // with a node
    virtual void Unbind() {}  // the same, before the components are recycled
    virtual void OnCameraLevel(int /*lod*/) {}

    Ref<MapNodeVO> _node;
    int _index = 0;  // of its cell

private:
    struct Reaction;

    void OnReinitialize(MapDisplayData& record) final;
    void OnUpdateCameraDistance(float distance, int lod) final;
    void OnRecycle() final;
    void LetGo();

    const Habits _habits;
    std::vector<std::function<void()>*> _slots;  // in _node
    Subscription _changes, _weather;
    int _tmpLastLod = -1;

    BOOST_DESCRIBE_CLASS(NodeEntity, (MapLodEntity), (), (), ())
};

template <class Node>
class EntityOfNode : public NodeEntity {
public:
    Node* content() const { return static_cast<Node*>(_node.Get()); }  // null while it has none

protected:
    using NodeEntity::NodeEntity;

private:
    MapNodeVO* NodeIn(const MapDisplayData& record) const final { return NodeOf<Node>(&record); }
};

}  // namespace game
