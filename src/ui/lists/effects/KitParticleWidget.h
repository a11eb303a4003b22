#pragma once

#include "ui/lists/effects/UIPlaceHolderWidget.h"

namespace game {

// Sorts the renderers below it into its panel's order, each with its own order as an offset, and has those whose
// material knows "_ClipRange0" cut where a soft-clipping panel ends. It takes those that are there at its start, but
// not what lies below another place-holder.
class KitParticleWidget : public UIPlaceHolderWidget {
public:
    // Cuts them at this panel instead, as it stands now; without one, at the edges of the UI's camera.
    void SetManualRefreshPanel(engine::Panel* panel);
    void DisableManualClipRegion() { _clip.Unfix(); }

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
    };

    void FindRenderers();

    std::vector<Member> _members;
    bool _searched = false;
    bool _resetSortingOrder = false;
    QueueFollower _queue;
    PanelClip _clip;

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
