#pragma once

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"
#include "map/units/tutorial/BattleEnums.h"

namespace game::Guide::Battle {

// A projectile. It flies for as long as the straight way takes, shows its impact, and gives its object back to the
// ParticleAllocator, whatever becomes of its shooter.
class BattleBullet : public Component {
public:
    virtual void InitBullet(Vector3 startPosition, Vector3 targetPosition, BulletFlyType flyType, float bulletSpeed,
                            std::string hitEffect);
    void EnableBullet(bool enable);

    // The steps of a frame in flight, and the one after the arrival.
    virtual void UpdateBullet();
    void FlyLinear();
    void FlyParabola(float g);  // the arc rises along y
    virtual bool CheckHit();
    void _OnHit();
    virtual void OnHit() {}
    void DelayDispose(float delayTime);

    float verticalSpeed = 0;  // at the arc's start

private:
    enum class Phase { Parked, Flying, Arrived, ShowingImpact };

    void OnFrame() override;
    void ShowImpact();

    Phase _phase = Phase::Parked;
    BulletFlyType _flyType = BulletFlyType::Linear;
    Vector3 _targetPosition, _toDir;
    float _bulletSpeed = 0;
    float _flyTime = 0, _needFlyTime = 0;
    std::optional<float> _arcTime;
    std::string _hitEffect;
    Weak<SceneObject> _hitEffectGo;

    BOOST_DESCRIBE_CLASS(BattleBullet, (Component),
                         (InitBullet, EnableBullet, UpdateBullet, FlyLinear, FlyParabola, CheckHit, _OnHit, OnHit,
                          DelayDispose, verticalSpeed),
                         (), ())
};

}  // namespace game::Guide::Battle
