#pragma once

#include "engine/render/Draw.h"

namespace engine {

class Recording;
class SceneObject;
class SortingGroup;

// Puts what one camera sees into the order of drawing. Its memory serves camera after camera. For the folder's own use.
class DrawOrder {
public:
    void Begin(const Camera& camera, Recording& recording);
    void Add(const Renderer& renderer, const SceneObject& object);
    void Add(const Batch& batch);
    void Add(const DrawItem& call, Vector3 centre);
    void End();  // appends the items to the recording

private:
    struct Place {
        uint64_t key;
        uint32_t tie;
        int32_t index;  // of an item; below 0, of a group's list with its bits turned
    };
    struct List {
        const SortingGroup* group = nullptr;
        std::vector<Place> places;
    };

    uint64_t KeyOf(std::string_view sortingLayer, int sortingOrder, int renderQueue, Vector3 position) const;
    void AddUngrouped(const DrawItem& item, uint64_t key);
    std::vector<Place>& PlacesIn(SortingGroup* group);
    void Append(size_t list);

    const Camera* _camera = nullptr;
    Recording* _recording = nullptr;
    Vector3 _eye, _forward;
    std::vector<DrawItem> _items;
    std::vector<List> _lists;  // the first for what is in no group
    size_t _listCount = 0;
};

}  // namespace engine
