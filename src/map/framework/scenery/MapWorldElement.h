#pragma once

#include "collections/ILDictionary.h"
#include "map/framework/core/MapElement.h"
#include "map/framework/layout/MapUtils.h"
#include "map/framework/scenery/SceneryRecords.h"

namespace game {

// Where the files' scenery goes: into the player's block of the map. A copy, which a worker may use.
struct SceneryPlacement {
    static SceneryPlacement Current();

    Vector3 InWorld(Vector3 inFile) const { return origin.GlobalPosToWorldPos(inFile + offset); }
    Vector3 InPlane(Vector3 inFile) const { return origin.GlobalToPosition(inFile.x + offset.x, inFile.y + offset.y); }

    MapOrigin origin;
    Vector3 offset;  // of the block's first cell
};

// One object, or one group of sprites, shared by the loaded blocks that list it. The map's worker loads and recycles
// it.
class MapWorldElement : public MapElement {
public:
    // What its entities read. Each load makes a new one, and none changes afterwards.
    class Content : public Object {
    public:
        Vector3 entityPosition;
        Quaternion entityOrientation;  // these three of an object
        Vector3 entityScale;
        std::string entityAsset;
        ILDictionary<int, World2DChild> children;  // of a group, by id
        bool isBlock = false;                      // an object

    private:
        BOOST_DESCRIBE_CLASS(Content, (),
                             (entityPosition, entityOrientation, entityScale, entityAsset, children, isBlock), (), ())
    };

    void Load(const World3DElemData& object, const SceneryPlacement& placement, std::string assetPath);
    void Load(const World2DElemData& group, const SceneryPlacement& placement);

    // In between it shows nothing, and its changes wait: the second queues it once, with all in place.
    void BeginLoad();
    void EndLoad();
    void NeedUpdate() override { set_needUpdate(true); }

    // Main thread. A group hides while a node stands on its cell.
    bool IsVisible() const;
    void GetDisplayData(VisibleQueue& queue) override;

    void Reference() { ++referenceCount; }
    void Unreference() { --referenceCount; }

    bool isLoaded() const;
    Ref<Content> content() const;

    std::atomic<int> identity = 0;
    std::atomic<int> referenceCount = 0;  // of blocks

private:
    void OnRecycle() override;
    void Place(const engine::Bounds& box, uint8_t level, const SceneryPlacement& placement);
    void AddRecord(int id);
    void Queue();

    // Under the node lock.
    bool _isLoaded = false;
    Ref<Content> _content;
    std::vector<Ref<MapDisplayData>> _records;

    BOOST_DESCRIBE_CLASS(MapWorldElement, (MapElement),
                         (BeginLoad, EndLoad, IsVisible, Reference, Unreference, isLoaded, content, identity,
                          referenceCount),
                         (), ())
};

}  // namespace game
