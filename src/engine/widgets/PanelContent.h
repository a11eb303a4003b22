#pragma once

#include "engine/scene/Transform.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Touching is not enough, and a clip area without a size shows nothing.
inline bool ShowsSomeOf(Rect clip, Rect rect) {
    return clip.width > 0 && clip.height > 0 && clip.Overlaps(rect);
}

// What a panel draws: the objects below it as a flat list, and the draw calls made from their widgets.
//
// Each frame compares the list with the scene, and does only the work that a difference asks for. Vertices are kept in
// the panel's space, so scrolling rewrites nothing until a widget enters or leaves the clip area.
class PanelContent {
public:
    explicit PanelContent(Panel& panel) : _panel(panel) {}

    void Invalidate() { _gathered = false; }
    void Clear();

    // Anchors and sizes: the part that may call into the game.
    void Prepare();
    void Build(float alpha, const std::optional<Rect>& clip);

    std::span<const Ref<Batch>> DrawCalls() const { return std::span(_calls).first(_callsUsed); }

private:
    // The panel's object comes first, and a parent before its children. Inactive objects and those of other panels are
    // listed without their children. The Refs keep a new object from being taken for an old one at the same address.
    struct Node {
        Ref<Transform> transform;
        int parent = -1;
        int siblingIndex = 0;
        int childCount = -1;  // -1 where they aren't listed
        float alpha = 1;
        bool moved = true;  // in this frame, against the panel
        Snapshot<40> pose;
        Matrix4 toPanel;
    };

    // In the order of the hierarchy.
    struct Item {
        Ref<Widget> widget;
        int node;
        int depth = 0;
        bool shown = false;
        Rect area;  // in the panel's space; only kept while there is a clip area

        // What its draw call must have, as of its last filling.
        Texture* texture = nullptr;
        Material* material = nullptr;
        bool placeHolder = false;
    };

    void GatherIfChanged();
    bool MatchesScene() const;
    void Gather(Transform& transform, int parent, int siblingIndex);

    void Place(Node& node, bool afresh);
    bool Follow(Item& item, const std::optional<Rect>& clip, bool afresh);
    void Refill(Item& item);

    void WriteCalls();
    bool Joins(const Item& item, const Item& opener, const Batch& call) const;
    Batch& OpenCall(const Item& item);

    Panel& _panel;
    std::vector<Node> _nodes;
    std::vector<Item> _items;
    std::vector<int> _drawOrder;
    std::vector<Ref<Batch>> _calls;  // those that aren't used keep their memory
    size_t _callsUsed = 0;
    int _layer = 0;
    bool _gathered = false;
    bool _afresh = true;  // nothing that the lists remember counts
    bool _clipped = false;
    bool _sorted = false;
    bool _building = false;
};

}  // namespace engine
