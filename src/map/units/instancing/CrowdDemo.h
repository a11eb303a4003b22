#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/widgets/controls/InputField.h"
#include "map/units/instancing/SmartZombieRenderer.h"

// The parts of a test bed for instanced crowds. Its ground is the XZ plane.

namespace game {

// A zombie that idles and walks by turns.
class Guard : public Component {
public:
    enum class State { Idle, Move, Attack, Death };
    BOOST_DESCRIBE_NESTED_ENUM(State, Idle, Move, Attack, Death)

    // On a ground of that size around its parent's origin, in steps of at most a length between the two.
    void Run(float speed, Vector2 ground, Vector2 stepLengths);
    Vector3 GetRandomPosition() const;

    engine::Routine Loop();
    engine::Routine StartIdle();
    engine::Routine StartMove();
    engine::RoutineHandle DoAttack();
    engine::RoutineHandle DoDeath();

    Weak<SmartZombieRenderer> smartRenderer;
    State currentState = State::Idle;
    float moveSpeed = 0;
    Vector2 moveRange, radiusRange;

private:
    void OnFrame() override;
    engine::Routine ActOnce(State state, std::string_view trigger);
    engine::Wait Act(State state, std::string_view trigger, float seconds);

    Vector3 _moveStartPosition, _moveEndPosition;
    float _moveTimer = 0, _moveTimeCost = 0;

    BOOST_DESCRIBE_CLASS(Guard, (Component),
                         (Run, GetRandomPosition, DoAttack, DoDeath, smartRenderer, currentState, moveSpeed, moveRange,
                          radiusRange),
                         (), ())
};

// The scene's controller. Of its buttons only the one that takes zombies away does anything.
class ExampleHelper : public Component {
public:
    ZombieRendererType RendererType() const { return ZombieRendererType::GPUInstancing; }

    void GenerateZombie(int count);  // more than 10,000 at once throw
    Vector3 GetRandomGeneratePosition() const;
    void ReduceZombies(int count);
    Guard* RandomReduce();  // takes one off the list

    void UpdateInfo() const;
    void RefreshRenderTypeImage() const { imgRendererType->colour = {0, 1, 0, 1}; }

    void OnBtnAddClicked() {}
    void OnBtnGpuAddClicked() {}
    void OnBtnSkeletonAddClicked() {}
    void OnBtnReduceClicked();
    void OnGenerateCountValueChanged();

    int generateCount = 0;
    std::vector<Weak<Guard>> templates;
    Weak<Transform> zombiesNode;
    Vector2 groundSize, moveSpdRange, radiusRange;
    Weak<engine::CanvasButton> btnAutoAdd, btnReduce, btnGpuAdd, btnSkeletonAdd;
    Weak<engine::CanvasImage> imgRendererType;
    Weak<engine::CanvasText> lbInfo;
    Weak<engine::InputField> inputField;
    std::vector<Weak<Guard>> generateZombies;

protected:
    void OnCreated() override;

private:
    void OnFrame() override;

    Subscription _reduceClicked, _countChanged;

    BOOST_DESCRIBE_CLASS(ExampleHelper, (Component),
                         (RendererType, GenerateZombie, GetRandomGeneratePosition, ReduceZombies, RandomReduce,
                          UpdateInfo, RefreshRenderTypeImage, OnBtnAddClicked, OnBtnGpuAddClicked,
                          OnBtnSkeletonAddClicked, OnBtnReduceClicked, OnGenerateCountValueChanged, generateCount,
                          templates, zombiesNode, groundSize, moveSpdRange, radiusRange, btnAutoAdd, btnReduce,
                          btnGpuAdd, btnSkeletonAdd, imgRendererType, lbInfo, inputField, generateZombies),
                         (), ())
};

// Works out the pose of one figure, by hand and without a group. Unlike a group's figures it begins each clip at 0.
class GPUInstanceRendererExample : public Component {
public:
    void Play(std::string_view animationName);  // by its exact name
    void CalculateAnimationStatus(float timeElapsed, float& uv_vertical_0, float& uv_vertical_1, float& uv_lerp);

    Weak<GPUInstanceRendererAsset> asset;
    bool isPlaying = false;

private:
    BakedClipClock _clock;

    BOOST_DESCRIBE_CLASS(GPUInstanceRendererExample, (Component), (Play, CalculateAnimationStatus, asset, isPlaying),
                         (), ())
};

}  // namespace game
