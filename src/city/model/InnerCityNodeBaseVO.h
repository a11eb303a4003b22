#pragma once

#include "collections/ILDictionary.h"
#include "map/framework/core/BaseComponentConfig.h"
#include "map/framework/core/MapContents.h"
#include "map/framework/core/changes/MapFieldUpdateVO.h"

#include <deque>

namespace game::ZIV::Framework::Map {

// Something that stands on the tiles of a city: a land, an area, a wall. Scripts fill it, then call
// RectifyCoorinateInfo and UpdateQuadTreePosAndDisplayData; from then on it gets an entity while it is in view.
class InnerCityNodeBaseVO : public MapFieldUpdateVO {
public:
    static constexpr int NoTile = std::numeric_limits<int>::min();

    // Its lowest tile. Setting it updates nothing else.
    int x() const { return _x; }
    int y() const { return _y; }
    void set_x(int value) { _x = value; }
    void set_y(int value) { _y = value; }

    int gridSize() const { return _gridSize; }  // the side of its square, in tiles
    void set_gridSize(int value);

    virtual void RectifyCoorinateInfo();         // centre, index and both world positions
    void SetCityPosition(int cityX, int cityY);  // both world positions; the centre tile stays
    virtual void UpdateQuadTreePosition();
    void OnUpdateDisplayData();
    void UpdateQuadTreePosAndDisplayData();

    MapDisplayData& displayData() const { return *_display; }
    void GetDisplayData(VisibleQueue& queue) override { queue.Add(*_display); }

    // When the components of its entity show. Of two for one type of component the first stays.
    void AddCondition(BaseComponentConfig* config, bool logDuplicated = false);
    void RemoveCondition(uint8_t compType) { compConfigs.Remove(compType); }
    BaseComponentConfig* GetCondition(uint8_t compType) const { return compConfigs[compType].Get(); }
    bool IsCompConditionComplete(uint8_t compType, bool resultIfNoCondition) const;
    void ClearCondition() { compConfigs.Clear(); }

    bool disposed = false;  // once, and for good
    int64_t identity = 0;   // of its entity
    uint8_t displayType = 0;
    std::string metaId, assetPath, fallBackPath;

    bool isSelf = false;  // the city is the player's
    std::string cityId;
    int64_t cityLongId = 0;
    int cityGlobalX = 0, cityGlobalY = 0;

    Vector3 worldPosition, centerWorldPosition;
    int centerX = 0, centerY = 0;

    ILDictionary<uint8_t, Ref<BaseComponentConfig>> compConfigs;
    ILDictionary<std::string, std::vector<uint8_t>> filedUpdateComponents;  // those that a change refreshes

protected:
    void DoDispose() override;

    void FindCentre();
    Vector3 WorldPosOf(int tileX, int tileY) const;
    void PlaceInTreeAt(int tileX, int tileY);

private:
    int _x = NoTile, _y = NoTile;
    int _gridSize = 0;
    const Ref<MapDisplayData> _display = MakeRef<MapDisplayData>();

    BOOST_DESCRIBE_CLASS(InnerCityNodeBaseVO, (MapFieldUpdateVO),
                         (x, y, set_x, set_y, gridSize, set_gridSize, RectifyCoorinateInfo, SetCityPosition,
                          UpdateQuadTreePosition, OnUpdateDisplayData, UpdateQuadTreePosAndDisplayData, displayData,
                          AddCondition, RemoveCondition, GetCondition, IsCompConditionComplete, ClearCondition,
                          disposed, identity, displayType, metaId, assetPath, fallBackPath, isSelf, cityId, cityLongId,
                          cityGlobalX, cityGlobalY, worldPosition, centerWorldPosition, centerX, centerY, compConfigs,
                          filedUpdateComponents),
                         (), ())
};

// Hands out nodes of one kind, the one recycled longest ago first: by then its entity is most likely gone.
template <class T>
class BaseInnerCityContent : public IMapContent {
public:
    Ref<T> Get() {
        if (_caches.empty()) _caches.push_back(Create());
        const Ref<T> node = std::move(_caches.front());
        _caches.pop_front();
        node->Reinitialise();
        return node;
    }

    // One that waits here already is ignored.
    void Recycle(T& element) {
        const Ref<T> node(&element);
        if (std::ranges::find(_caches, node) != _caches.end()) return;
        node->Recycle();
        _caches.push_back(node);
    }

    void UpdateViewport(engine::RectInt, float, int) override {}
    void Clear() override { OnClear(); }

protected:
    virtual Ref<T> Create() = 0;
    virtual void OnClear() {}

private:
    std::deque<Ref<T>> _caches;

    BOOST_DESCRIBE_CLASS(BaseInnerCityContent, (IMapContent), (Get, Recycle), (), ())
};

}  // namespace game::ZIV::Framework::Map
