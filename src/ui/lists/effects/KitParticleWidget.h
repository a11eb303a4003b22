#pragma once

#include "engine/render/Renderer.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"
#include "foundation/Engine.h"

namespace game {

// Draws nothing, but gets a draw call of its own: a place in its panel's order for what others draw.
class UIPlaceHolderWidget : public engine::Widget {
public:
    bool IsPlaceHolder() const override { return true; }

    BOOST_DESCRIBE_CLASS(UIPlaceHolderWidget, (engine::Widget), (), (), ())
};

// Sorts the renderers below it into its panel's order, each with its own order as an offset, and has those whose
// material knows "_ClipRange0" cut where a soft-clipping panel ends. It takes those that are there at its start, but
// not what lies below another place-holder.
class KitParticleWidget : public UIPlaceHolderWidget {
public:
    // Cuts them at this panel instead, as it stands now; without one, at the edges of the UI's camera.
    void SetManualRefreshPanel(engine::Panel* panel);
    void DisableManualClipRegion();

    bool ResetSortingOrder() const { return _resetSortingOrder; }
    void set_ResetSortingOrder(bool value);  // either value has the orders written again

    void PlayPointAddEffect();  // plays the particle systems below

    bool orderIsDirty = false;
    bool Offset = false;  // stored only

protected:
    void OnStarted() override;
    void OnAfterFrame() override;
    void OnDisabled() override;

private:
    struct Member {
        Weak<engine::Renderer> renderer;
        int offset;
        bool clipped;
    };

    void FindRenderers();
    void FollowPanelClip();
    void WriteClip(engine::Rect area) const;

    std::vector<Member> _members;
    bool _searched = false;
    bool _anyClipped = false;
    bool _resetSortingOrder = false;
    std::optional<int> _appliedQueue;
    std::optional<engine::Rect> _manualClip;
    engine::Rect _writtenClip;

    BOOST_DESCRIBE_CLASS(KitParticleWidget, (UIPlaceHolderWidget),
                         (SetManualRefreshPanel, DisableManualClipRegion, ResetSortingOrder, set_ResetSortingOrder,
                          PlayPointAddEffect, orderIsDirty, Offset),
                         (), ())
};

// Only carries a setting of the artists' tool.
class KitParticleRenderQueueAdjustor : public Component {
public:
    int depth = 0;

    BOOST_DESCRIBE_CLASS(KitParticleRenderQueueAdjustor, (Component), (depth), (), ())
};

}  // namespace game
