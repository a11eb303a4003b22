/*
 * Runs a test crowd. ExampleHelper copies guards from templates, places them on the ground and
 * takes random ones away again. Each guard's Loop alternates a wait and a walk, while OnFrame does
 * the actual moving from the start, end and duration that StartMove sets.
 * GPUInstanceRendererExample drives a clip clock directly and returns the pose as three numbers.
 */
#include "map/units/instancing/CrowdDemo.h"

#include "engine/core/Random.h"
#include "engine/device/Application.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Duplicate.h"
#include "engine/time/Clock.h"
#include "foundation/text/Format.h"
#include "foundation/text/Parse.h"
#include "map/units/instancing/GPUInstanceHelper.h"
#include "resources/ResourceFacade.h"

namespace game {

using engine::Random;
using engine::Routine;

// The ranges and the speed are set before the routine starts, because its steps read them.
void Guard::Run(float speed, Vector2 ground, Vector2 stepLengths) {
    moveSpeed = speed;
    moveRange = ground;
    radiusRange = stepLengths;
    StartRoutine(Loop());
}

Routine Guard::Loop() {
    for (;;) {
        co_await StartIdle();
        co_await StartMove();
    }
}

Routine Guard::StartIdle() {
    // The wait of at least 0.1 s keeps Loop from spinning when StartMove returns at once.
    co_await Act(State::Idle, GPUInstanceRendererConst::ANIM_IDLE, Random::Float(0.1f, 3));
}

Routine Guard::StartMove() {
    if (moveSpeed <= 0) co_return;
    _moveStartPosition = transform->LocalPosition();
    _moveEndPosition = GetRandomPosition();
    _moveTimeCost = Distance(_moveStartPosition, _moveEndPosition) / moveSpeed;
    // A goal equal to the start gives no direction to face and would make OnFrame divide by zero.
    // Otherwise a way of 6 at speed 2 takes 3 seconds.
    if (!(_moveTimeCost > 0)) co_return;
    _moveTimer = 0;
    transform->SetForward(_moveEndPosition - _moveStartPosition);
    co_await Act(State::Move, GPUInstanceRendererConst::ANIM_WALK, _moveTimeCost);
}

engine::RoutineHandle Guard::DoAttack() {
    return StartRoutine(ActOnce(State::Attack, GPUInstanceRendererConst::ANIM_ATTACK));
}

engine::RoutineHandle Guard::DoDeath() {
    return StartRoutine(ActOnce(State::Death, GPUInstanceRendererConst::ANIM_DEATH));
}

Routine Guard::ActOnce(State state, std::string_view trigger) {
    co_await Act(state, trigger, 3);
}

// State and trigger change at the call itself; only the returned wait is left for the caller to
// await.
engine::Wait Guard::Act(State state, std::string_view trigger, float seconds) {
    currentState = state;
    smartRenderer->SetAnimTrigger(std::string(trigger));
    return engine::Seconds(seconds);
}

Vector3 Guard::GetRandomPosition() const {
    const Vector3 here = transform->LocalPosition();
    const Vector2 step = Random::InDisc();
    const Vector2 goal = here.XZ() + step * Random::Float(radiusRange.x, radiusRange.y);
    // The goal is held to the ground, which is centred on the origin: a ground of 20 by 10 allows
    // x from -10 to 10 and z from -5 to 5.
    const Vector2 onGround = Max(-moveRange / 2, Min(goal, moveRange / 2));
    return {onGround.x, here.y, onGround.y};
}

void Guard::OnFrame() {
    // An attack or death during a walk changes the state, so the guard stands still until Loop
    // sets the next one.
    if (currentState != State::Move || !(_moveTimeCost > 0)) return;
    _moveTimer += engine::Clock::Delta();
    transform->SetLocalPosition(Lerp(_moveStartPosition, _moveEndPosition, _moveTimer / _moveTimeCost));
}

void ExampleHelper::OnCreated() {
    using namespace std::chrono_literals;
    engine::Application::targetFrameRate = 60;
    RefreshRenderTypeImage();
    Random::Seed(Random::Int(0, 10'000) ^ (engine::Clock::Wall().time_since_epoch() / 1ms % 1000));
    _reduceClicked = btnReduce->onClick.Add([this] { OnBtnReduceClicked(); });
    _countChanged = inputField->onChange.Add([this] { OnGenerateCountValueChanged(); });
    // Called once by hand to take over the text that the field starts with.
    OnGenerateCountValueChanged();
}

void ExampleHelper::OnFrame() {
    ResourceFacade::instance().Update();
    UpdateInfo();
}

void ExampleHelper::UpdateInfo() const {
    lbInfo->text = Format("丧尸数量:{0},FPS:{1:0.0}", generateZombies.size(), 1 / engine::Clock::SmoothDelta());
}

void ExampleHelper::OnBtnReduceClicked() {
    ReduceZombies(generateCount);
    UpdateInfo();
    RefreshRenderTypeImage();
}

void ExampleHelper::OnGenerateCountValueChanged() {
    // Text that is not a number leaves the former count in place.
    generateCount = TryParse<int>(inputField->GetValue()).value_or(generateCount);
}

void ExampleHelper::GenerateZombie(int count) {
    if (count > 10'000) throw std::out_of_range(Format("{0} zombies are too many at once", count));
    // Without templates or a parent node nothing is made, and no error is raised.
    for (int i = 0; i < count && !templates.empty() && zombiesNode; ++i) {
        auto& zombie = dynamic_cast<Guard&>(*engine::Duplicate(*Random::Of(templates)));
        generateZombies.emplace_back(&zombie);
        zombie.transform->SetParent(zombiesNode, engine::Keep::LocalPose);
        zombie.transform->SetLocalPosition(GetRandomGeneratePosition());
        zombie.transform->SetLocalAngles({0, Random::Float(0, 360), 0});
        zombie.Run(Random::Float(moveSpdRange.x, moveSpdRange.y), groundSize, radiusRange);
    }
}

Vector3 ExampleHelper::GetRandomGeneratePosition() const {
    // Halving the whole vector gives the same centred ground that GetRandomPosition keeps to.
    return Vector3{Random::Float(-groundSize.x, groundSize.x), 0, Random::Float(-groundSize.y, groundSize.y)} / 2;
}

void ExampleHelper::ReduceZombies(int count) {
    for (; count > 0 && !generateZombies.empty(); --count) {
        // An entry whose guard is already gone gives null; it leaves the list and still counts as
        // one taken.
        if (const Guard* zombie = RandomReduce()) engine::World::Destroy(zombie->sceneObject);
    }
}

Guard* ExampleHelper::RandomReduce() {
    if (generateZombies.empty()) return nullptr;
    // The last entry fills the gap, so nothing has to shift, but the order changes: taking B from
    // A, B, C, D leaves A, D, C.
    Guard* taken = std::exchange(generateZombies[Random::Int(0, generateZombies.size())], generateZombies.back());
    generateZombies.pop_back();
    return taken;
}

void GPUInstanceRendererExample::Play(std::string_view animationName) {
    isPlaying = true;
    const auto& clips = asset->animationInfos;
    const auto clip = std::ranges::find(clips, animationName, &AnimationInfo::name);
    const AnimationInfo* goal = _clock.HeadsFor(clips);
    // An unknown name leaves the clock alone, though isPlaying is already true by then.
    if (clip == clips.end() || (goal && goal->name == animationName)) return;
    _clock.Trigger(clips, static_cast<int>(clip - clips.begin()), animationName);
    // In a fade the time still belongs to the outgoing clip, so its reset waits for
    // CalculateAnimationStatus.
    if (!_clock.Fades()) _clock.clipTime = 0;
}

void GPUInstanceRendererExample::CalculateAnimationStatus(float timeElapsed, float& uv_vertical_0, float& uv_vertical_1,
                                                          float& uv_lerp) {
    const bool faded = _clock.Fades();
    const BakedPose pose = _clock.HasClip() ? _clock.Advance(asset->animationInfos, timeElapsed) : BakedPose();
    // The fade ended within this Advance, and the clock would carry the old clip's time into the
    // new one.
    if (faded && !_clock.Fades()) _clock.clipTime = 0;
    uv_vertical_0 = pose.vertical0;
    uv_vertical_1 = pose.vertical1;
    uv_lerp = pose.lerp;
}

}  // namespace game
