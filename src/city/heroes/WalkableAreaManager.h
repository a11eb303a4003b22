#pragma once

#include "collections/ILDictionary.h"
#include "collections/Singleton.h"
#include "foundation/Engine.h"

namespace game {

// The tiles to which idle heroes stroll: those of the unlocked areas that the settings name, less the obstacles that
// scripts report. Main thread only.
class WalkableAreaManager : public Object, public Singleton<WalkableAreaManager> {
public:
    // The square of an area.
    class WalkableBlock : public Object {
    public:
        WalkableBlock(int x, int y, int side);  // throws for one that is larger than the city
        static Ref<WalkableBlock> Make(int x, int y, int size) { return MakeRef<WalkableBlock>(x, y, size); }

        void SetWalkable(int x, int y, bool value);  // also outside the square

        const int startX, startY, size, endX, endY;
        std::vector<int> walkable;  // indices of tiles

        BOOST_DESCRIBE_CLASS(WalkableBlock, (), (Make, SetWalkable, startX, startY, size, endX, endY, walkable), (), ())
    };

    static WalkableAreaManager& instance() { return Instance(); }

    // Only AddObstacle reads the settings and what is unlocked: at its first call, and at the first after a Clear. Then
    // all earlier reports are forgotten.
    void AddObstacle(int startX, int startY, int size);
    void RemoveObstacle(int startX, int startY, int size) { Mark(startX, startY, size, true); }
    void UnlockBlock(std::string_view id);  // one that is unlocked twice is drawn twice as often
    void Clear() { _init = false; }

    // Where there is none, the tile of the hall, or else the free one nearest to the city's centre.
    Vector2Int GetRandomWalkablePosIndex() const;

private:
    friend Singleton;

    WalkableAreaManager() = default;

    void Init();
    void Mark(int startX, int startY, int size, bool walkable);

    bool _init = false;
    ILDictionary<std::string, Ref<WalkableBlock>> _allBlocks;
    std::vector<Ref<WalkableBlock>> _openList;

    BOOST_DESCRIBE_CLASS(WalkableAreaManager, (),
                         (instance, AddObstacle, RemoveObstacle, UnlockBlock, Clear, GetRandomWalkablePosIndex), (), ())
};

}  // namespace game
