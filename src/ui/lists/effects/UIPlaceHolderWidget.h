#pragma once

// How renderers, which the kit doesn't draw, take a place among a panel's widgets and end at its edges.

#include "engine/render/renderers/Renderer.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"
#include "foundation/Engine.h"

namespace game {

// Draws nothing, but gets a draw call of its own: a place in its panel's order for what others draw.
class UIPlaceHolderWidget : public engine::Widget {
public:
    bool isPlaceHolder() const { return IsPlaceHolder(); }
    bool IsPlaceHolder() const override { return true; }

    BOOST_DESCRIBE_CLASS(UIPlaceHolderWidget, (engine::Widget), (isPlaceHolder), (), ())
};

// Notices when a widget's draw call gets another render queue.
class QueueFollower {
public:
    // None without a draw call and, unless forced, while the queue is the one that it gave last.
    std::optional<int> NewQueue(const engine::Widget& widget, bool force = false);
    std::optional<int> Forget() { return std::exchange(_queue, std::nullopt); }

    // Its sorting order becomes the sum. A missing renderer is passed over.
    static void Sort(engine::Renderer* renderer, int queue, int order);

private:
    std::optional<int> _queue;
};

// Tells renderers by "_ClipRange0" where to end: at a widget's soft-clipping panel, or at a fixed rectangle.
class PanelClip {
public:
    static bool Knows(const engine::Material& material);  // its shader declares the parameter

    void Add(engine::Renderer& renderer) { _renderers.emplace_back(&renderer); }

    // For each frame. The panel's rectangle is written when it has moved, a fixed one every time.
    void Follow(const engine::Widget& widget);

    // At that panel as it stands now; without one, at the edges of the UI's camera.
    void Fix(const engine::Widget& widget, const engine::Panel* panel);
    void Unfix();

private:
    void Write(engine::Rect area) const;

    std::vector<Weak<engine::Renderer>> _renderers;
    std::optional<engine::Rect> _fixed;
    engine::Rect _written;
};

}  // namespace game
