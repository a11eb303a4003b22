#pragma once

#include "ui/lists/effects/KitParticleWidget.h"

namespace game {

// Sorts the renderers that its template lists into its panel's order, and tells them where a soft-clipping panel ends.
// Unlike KitParticleWidget it tells those whose material does not declare "_ClipRange0". They are chosen once.
class EasyParticleGroup : public UIPlaceHolderWidget {
public:
    struct Item {
        Weak<engine::Renderer> renderer;
        int order = 0;  // added to the render queue
        bool clip = true;

        BOOST_DESCRIBE_CLASS(Item, (), (renderer, order, clip), (), ())
    };

    void Reset();  // for the artists' tool: lists all renderers below it

    // Cuts them at this panel instead, as it stands now; without one, at the edges of the UI's camera.
    void SetManualRefreshPanel(engine::Panel* panel);
    void RefreshDepth();

    std::vector<Item> allItems;

protected:
    void OnStarted() override;
    void OnAfterFrame() override;

private:
    void Init();

    bool _inited = false;
    QueueFollower _queue;
    PanelClip _clip;

    BOOST_DESCRIBE_CLASS(EasyParticleGroup, (UIPlaceHolderWidget),
                         (Reset, SetManualRefreshPanel, RefreshDepth, allItems), (), ())
};

// Gives several particle widgets their depths from one base: its own, those on active objects below it, and those of
// `layers`. It adds the ones that are missing, and takes them as they are at its first use.
class EasyParticleLayer : public Component {
public:
    struct Layer {
        Weak<SceneObject> obj;
        int order = 0;  // added to the base

        BOOST_DESCRIBE_CLASS(Layer, (), (obj, order), (), ())
    };

    void set_Depth(int depth);
    void SetManualRefreshPanel(engine::Panel* panel);

    std::vector<Layer> layers;
    Weak<engine::Widget> autoWidget;  // whose depth is the first base

protected:
    void OnCreated() override;

private:
    struct Member {
        Weak<KitParticleWidget> widget;
        int order;
    };

    const std::vector<Member>& Members();

    std::vector<Member> _members;

    BOOST_DESCRIBE_CLASS(EasyParticleLayer, (Component), (set_Depth, SetManualRefreshPanel, layers, autoWidget), (), ())
};

}  // namespace game
