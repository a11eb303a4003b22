#pragma once

#include "city/zombies/WallZombies.h"

namespace engine {
class AudioClip;
class PositionTween;
}  // namespace engine

namespace game {

// Where along the wall a zombie hits one piece: from the left up to, but not at, the right.
struct WallAttackedInfo {
    float leftRange = 0, rightRange = 0;
    bool xBound = false;  // of its x; else of its y
};
BOOST_DESCRIBE_STRUCT(WallAttackedInfo, (), (leftRange, rightRange, xBound))

// On a wall: makes the zombies that crowd its outside, one every few frames, below a child "[zombies]". Rectangles are
// in the space of that. Main thread only.
class WallSurroundZombieSpwan : public Component {
public:
    virtual void Spawn(std::string model);  // nothing while it has zombies
    virtual void Dispose();                 // they go at once

    // Each call is a frame of making those that WallContent lists for the wall's model.
    void InstantiateAllTemplate();

    // Neither reaches the zombies of the subclass.
    void SetZombieState(int state);  // a WallZombieState; also for those still to come
    void ResetToNewBornPosition() const;

    void ShakePiecesAt(Vector3 zombie) const;

    Vector3 idleZombieLookat{-90, 0, -90};
    int loadFrame = 3;
    bool useSettingCount = true;
    int maxSpawn = 3, minSpawn = 0;  // the first isn't reached
    Vector2 minPos{-0.0641f, -0.0616f}, maxPos{0.0159f, -0.0595f};
    Vector2 minPosAttack{-0.0616f, -0.0641f}, maxPosAttack{0.0159f, -0.0595f};
    Vector2 newBornMinPosAttack{-0.0616f, -0.0641f}, newBornMaxPosAttack{0.0159f, -0.0595f};
    std::vector<Weak<SceneObject>> templates;         // the first is never taken
    std::vector<WallAttackedInfo> wallAttackedInfos;  // one for each of tweenPositions
    float z = 0.0234f;
    Weak<Transform> zombieParent;
    std::vector<Weak<engine::PositionTween>> tweenPositions;  // all below it at its creation
    std::string wallModel;

protected:
    void OnCreated() override;
    void MakeZombieParent();
    void DestroyZombieParent();

private:
    void OnAfterFrame() override;
    bool IsLoadFrame() const { return _curFrame % std::max(1, loadFrame) == 0; }
    void Adopt(SceneObject& zombie);
    std::vector<WallZombieAnimController*> Controllers() const;

    int _animState = static_cast<int>(WallZombieAnimController::WallZombieState::Idle);
    int64_t _curFrame = 0;
    int _spawnCount = 0, _spawnIndex = 0;
    std::vector<Weak<SceneObject>> _spwaned;
    std::vector<Weak<SceneObject>> _instanceZombieList;  // those of them that are the ResourceFacade's

    BOOST_DESCRIBE_CLASS(WallSurroundZombieSpwan, (Component),
                         (Spawn, Dispose, InstantiateAllTemplate, SetZombieState, ResetToNewBornPosition,
                          idleZombieLookat, loadFrame, useSettingCount, maxSpawn, minSpawn, minPos, maxPos,
                          minPosAttack, maxPosAttack, newBornMinPosAttack, newBornMaxPosAttack, templates,
                          wallAttackedInfos, z, zombieParent, tweenPositions, wallModel),
                         (), (_animState))
};

// Makes zombies that may be instanced, all at once; how many depends on whether they are.
class WallSurroundZombieSpwan_NEW : public WallSurroundZombieSpwan {
public:
    void Spawn(std::string model) override;
    void Dispose() override;

    std::vector<Weak<SceneObject>> newTemplate;  // each with a WallZombieAnimController_NEW

private:
    void AddZombie();

    std::vector<Weak<WallZombieAnimController_NEW>> _controllers;

    BOOST_DESCRIBE_CLASS(WallSurroundZombieSpwan_NEW, (WallSurroundZombieSpwan), (newTemplate), (), ())
};

// Plays one of its clips on the sound source beside it, at once and then at each interval.
class WallSurroundZombieAudioPlayer : public Component {
public:
    std::vector<Weak<engine::AudioClip>> clips;
    float playInterval = 15;

private:
    void OnAfterFrame() override;

    double _nextPlayTime = 0;

    BOOST_DESCRIBE_CLASS(WallSurroundZombieAudioPlayer, (Component), (clips, playInterval), (), ())
};

}  // namespace game
