#pragma once

#include "engine/core/Event.h"
#include "engine/widgets/Snapshot.h"
#include "engine/widgets/WidgetRect.h"

namespace engine {

class Batch;
class PanelContent;
class Widget;

BOOST_DEFINE_ENUM_CLASS(Clipping, None, TextureMask, SoftClip, ConstrainButDontClip)

inline constexpr float leastVisibleAlpha = 0.001f;

// Draws the widgets below it, down to the next panel, in as few draw calls as their order allows. Panels are drawn by
// depth, equal ones the older first, and their draw calls get rising render queues. What a panel clips away is clipped
// for the panels below it too, and can't be touched.
//
// Objects below it that are on the default layer are put on its own, so a template needs to name that only once.
class Panel : public WidgetRect {
public:
    static constexpr int firstRenderQueue = 3000;

    Panel();
    ~Panel() override;

    // Its rectangle is the clip region moved by the offset. A region without a size is as large as the screen.
    Rect LocalRect() const override;
    Vector4 FinalClipRegion() const;
    Vector2 ViewSize() const;
    void SetRect(float centreX, float centreY, float width, float height);  // the clip region
    void SetClipOffset(Vector2 offset);                                     // raises onClipMove inside the call

    bool Clips() const { return clipping == Clipping::SoftClip || clipping == Clipping::TextureMask; }
    bool IsVisible(const Widget& widget) const;  // it isn't wholly clipped away
    bool ShowsPoint(Vector3 world) const;        // neither this panel nor one above clips it away

    // Where content rests, in its space: the rectangle without the soft edges.
    Rect RestingArea() const;
    Vector3 OffsetInto(Vector2 min, Vector2 max) const;  // ConstrainRect for that area

    // Brings anchors and draw calls up to date now, as each frame does before it draws.
    void Refresh();
    std::span<const Ref<Batch>> DrawCalls() const;

    bool IsDrawnBefore(const Panel& other) const;

    // For the frame loop.
    static void DrawAll();

    int depth = 0;
    int startingRenderQueue = firstRenderQueue;  // with this one it goes on where the panel before it ended
    std::string sortingLayer = "Default";
    Clipping clipping = Clipping::None;
    Vector4 clipRegion;  // centre x and y, width, height, in the panel's space
    Vector2 clipOffset;
    Vector2 clipSoftness;

    Event<Panel&> onClipMove;  // its rectangle has changed
    Event<> onRenderQueueChanged;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    void Resize(Vector2 size) override;
    void Shift(Vector2 by) override;

private:
    friend class Widget;

    Panel* Outer() const;
    std::optional<Rect> FinalClip() const;  // with those of the panels above, in its own space
    void Regather();                        // a widget or panel has come or gone
    void NoticeClipMove();
    void Prepare();
    int Submit(int nextQueue);

    static inline std::vector<Panel*> _all;

    const std::unique_ptr<PanelContent> _content;
    Snapshot<sizeof(Rect)> _noticedRect;
    int _firstQueue = 0;

    BOOST_DESCRIBE_CLASS(Panel, (WidgetRect),
                         (FinalClipRegion, ViewSize, SetRect, SetClipOffset, Clips, IsVisible, ShowsPoint, OffsetInto,
                          Refresh, depth, startingRenderQueue, sortingLayer, clipping, clipRegion, clipOffset,
                          clipSoftness, onClipMove, onRenderQueueChanged),
                         (), ())
};

}  // namespace engine
