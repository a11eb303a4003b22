#pragma once

#include "engine/behaviour/Blackboard.h"
#include "map/entities/components/DisplayComponent.h"
#include "map/nodes/MapComponentType.h"

namespace game {

class BubbleVo;
class NPCBubble;

// Shows one bubble at a time, which follows a point of the component's level.
class BubbleComponent : public DisplayComponent {
public:
    ~BubbleComponent() override;

    void OnReinitialize(LodEntity& level) override;
    void OnAppear() override;
    void OnDisappear() override;
    void OnRecycle(LodEntity& level) override;

    void ShowBubble(Ref<BubbleVo> vo);
    void HideBubble();

    NPCBubble* bubble() const { return _bubble.Get(); }

protected:
    explicit BubbleComponent(bool overArmy);

    std::vector<Subscription> _listening;  // until it is recycled

private:
    const bool _overArmy;
    Weak<SceneObject> _followTarget;
    Ref<NPCBubble> _bubble;

    BOOST_DESCRIBE_CLASS(BubbleComponent, (DisplayComponent), (ShowBubble, HideBubble, bubble), (), ())
};

// What a bubble knows of a hero of the city, which is built on top of the map.
class IBubbleHero : public virtual Object {
public:
    virtual engine::behaviour::Blackboard* HeroBlackboard() const = 0;  // may be null
};

// Shows what a hero's blackboard has under "bubbleVo", and passes "claerLandProgress" on to that bubble.
class NPCBubbleComponent : public BubbleComponent {
public:
    NPCBubbleComponent() : BubbleComponent(false) {}

    uint8_t type() const override { return MapEntityComponentType::NPC_BUBBLE; }
    bool canShow() const override;
    void OnReinitialize(LodEntity& level) override;

private:
    engine::behaviour::Blackboard* Board() const;

    BOOST_DESCRIBE_CLASS(NPCBubbleComponent, (BubbleComponent), (), (), ())
};

}  // namespace game
