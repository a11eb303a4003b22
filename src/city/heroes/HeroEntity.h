#pragma once

#include "city/heroes/HeroElement.h"
#include "map/framework/core/MapEntityPool.h"

namespace game {

class NPCComponent;
struct BubbleConditionMeta;

// Shows a hero, moves him where his tree says, and times what he says by himself. It runs the tree from when the city
// first comes into view until the element is recycled. Places are in the city's local frame. Main thread only.
class HeroEntity : public MapLodEntity, private BlackboardName {
public:
    HeroEntity();
    ~HeroEntity() override;

    std::string id() const { return element ? element->id : std::string(); }

    bool visible() const { return _visible; }
    void Show(bool value);

    // ---- Place and facing

    void InitPosition();  // by his state, or where he is to be born; failures are logged
    void SetNPCPos(Vector3 local);
    void SetNPCWorldPosition(Vector3 world);
    void ResetPivot();  // after the city has moved
    std::optional<MapCell> GetMyTile() const;

    // In a straight line, at so many units a second. He lands exactly on the destination.
    void MoveTo(Vector3 destination, float speed);
    void StopMove() { _moving = false; }

    Quaternion rotation() const { return _rotation; }
    void set_rotation(Quaternion value);
    void LookAt(float degree);  // from the world's y axis
    void SetNPCWorldLookAt(Vector3 direction) { set_rotation(Quaternion::LookRotation(direction, Vector3::Forward())); }

    // ---- What he shows and says

    void PlayAnimation(NpcAnimateType animation);  // the model takes it up whenever it can
    void InitAnimation() { PlayAnimation(NpcAnimateType::Idle); }
    NpcAnimateType animation() const { return _curAnim; }

    void CheckBubble();  // ends his bubble, and starts the timer of the rule for what he does now

    // ---- For his tree and his element

    void UpdateBlackboards();  // turns the plain state Station into that of a farm, iron works or oil plant
    void Unbind();             // stops the tree, and lets go of the element

    Weak<HeroElement> element;
    Vector3 npcLocalPosition;
    std::function<void(Quaternion)> changeRotation;

protected:
    void OnReinitialize(MapDisplayData& record) override;
    void OnRecycle() override;
    void OnUpdate() override;

private:
    Cell PlaceOfWork(const Blackboard& board) const;
    Cell PlaceOfBirth(Blackboard& board, Cell otherwise) const;
    void UpdateMove();
    void UpdateBubble();
    void ArmBubble();
    void Speak(const BubbleConditionMeta& rule, bool first);

    const Ref<NPCComponent> _component;
    Weak<HeroBehaviourTree> _tree;  // the one that it started; its blackboard holds the entity
    std::vector<Subscription> _observing;
    bool _visible = false;

    Vector3 _pivotPos;
    Quaternion _pivotRot;
    Vector3 _destination;
    float _speed = 0.01f;
    bool _moving = false;
    Quaternion _rotation = Quaternion::LookRotation(Vector3::Up(), Vector3::Forward());
    NpcAnimateType _curAnim = NpcAnimateType::Idle;

    const BubbleConditionMeta* _bubbleRule = nullptr;
    double _triggerTime = 0;  // real
    bool _first = true;

    BOOST_DESCRIBE_CLASS(HeroEntity, (MapLodEntity),
                         (id, visible, Show, InitPosition, SetNPCPos, SetNPCWorldPosition, ResetPivot, GetMyTile,
                          MoveTo, StopMove, rotation, set_rotation, LookAt, SetNPCWorldLookAt, PlayAnimation,
                          InitAnimation, animation, CheckBubble, UpdateBlackboards, element, npcLocalPosition,
                          changeRotation),
                         (), ())
};

// Scripts give it to the map for HERO.
class HeroEntityPool : public MapEntityPool {
protected:
    Ref<MapEntity> Create() override { return MakeRef<HeroEntity>(); }
    int defaultCacheCount() const override { return 2; }

    BOOST_DESCRIBE_CLASS(HeroEntityPool, (MapEntityPool), (), (), ())
};

}  // namespace game
