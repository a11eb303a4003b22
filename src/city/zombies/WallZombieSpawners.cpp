/*
 * Fills the outside of a city wall with zombies and removes them again. In the first spawner,
 * Spawn draws a number and enables the component, whose frame hook then copies one template every
 * loadFrame frames until the number is reached and it disables itself. Adopt puts each zombie
 * below the shared parent and starts its controller. The newer spawner makes its zombies within
 * Spawn and keeps their controllers instead. In both, Dispose has to empty the list before Spawn
 * makes another crowd. A separate component plays sounds at intervals.
 */
#include "city/zombies/WallZombieSpawners.h"

#include "city/areas/CityWallVO.h"
#include "config/tables/settings/Settings.h"
#include "engine/core/Random.h"
#include "engine/media/AudioSource.h"
#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "engine/widgets/tweens/WidgetTweens.h"
#include "map/units/instancing/GPUInstanceGlobalRenderer.h"
#include "map/units/instancing/GPUInstanceHelper.h"
#include "resources/ResourceFacade.h"

#include <fmt/format.h>

namespace game {

using engine::Random;
using engine::World;

void WallSurroundZombieSpwan::OnCreated() {
    // The order found here is the one ShakePiecesAt pairs with wallAttackedInfos by index.
    const auto tweens = sceneObject->AllBelow<engine::PositionTween>(true);
    tweenPositions.assign(tweens.begin(), tweens.end());
}

void WallSurroundZombieSpwan::Spawn(std::string model) {
    if (!_spwaned.empty()) return;
    SetEnabled(true);
    wallModel = std::move(model);
    loadFrame = std::max(1, loadFrame);
    MakeZombieParent();
    // The parent carries the depth, so the zombies below it are placed at z 0.
    zombieParent->SetLocalPosition({0, 0, z});
    if (useSettingCount) {
        minSpawn = Settings::Current().wallZombieRandomRange_csr.x;
        maxSpawn = Settings::Current().wallZombieRandomRange_csr.y;
    }
    // The upper bound is excluded: a range of 0 to 3 gives 0, 1 or 2 zombies.
    _spawnCount = Random::Int(minSpawn, maxSpawn);
}

// One that is still there, from a Spawn that has made no zombie yet, serves again.
void WallSurroundZombieSpwan::MakeZombieParent() {
    if (zombieParent) return;
    Transform* wall = &*transform;
    zombieParent = World::Create("[zombies]")->transform.Get();
    zombieParent->SetParent(wall, engine::Keep::LocalPose);
}

void WallSurroundZombieSpwan::DestroyZombieParent() {
    if (const Transform* parent = std::exchange(zombieParent, nullptr)) World::DestroyNow(parent->sceneObject);
}

void WallSurroundZombieSpwan::OnAfterFrame() {
    if (_spawnIndex >= _spawnCount || templates.empty()) return SetEnabled(false);
    if (IsLoadFrame()) {
        const int drawn = Random::Int(0, templates.size());
        // Returns before _curFrame moves on, so the next frame is still a load frame, and the draw
        // doesn't count as a zombie.
        if (drawn == 0) return;  // the next frame draws again
        // Counted before the template is checked, so one that is gone uses up its turn instead of
        // being drawn for without end.
        ++_spawnIndex;
        if (const SceneObject* source = templates[drawn]) Adopt(*World::Copy(*source));
    }
    ++_curFrame;
}

// The length of _instanceZombieList doubles as the index of the next name: with two entries, the
// third name is loaded next. The frame count is the one OnAfterFrame uses.
void WallSurroundZombieSpwan::InstantiateAllTemplate() {
    const auto* names = WallContent::WallZombieInfo.Find(wallModel);
    if (!names || _instanceZombieList.size() >= names->size()) return;
    if (IsLoadFrame()) {
        SceneObject* zombie = ResourceFacade::Instance().LoadTemplate(
            fmt::format(WallContent::WallZombieInfo_PreSTR, (*names)[_instanceZombieList.size()]));
        _instanceZombieList.emplace_back(zombie);  // also none, or a missing model would hold up the rest
        if (zombie) Adopt(*zombie);
    }
    ++_curFrame;
}

void WallSurroundZombieSpwan::Adopt(SceneObject& zombie) {
    // Listed before the controller is looked for, so a zombie without one is still removed by
    // Dispose.
    _spwaned.emplace_back(&zombie);
    zombie.transform->SetParent(zombieParent, engine::Keep::LocalPose);
    auto* controller = zombie.Get<WallZombieAnimController>();
    if (!controller) return;
    controller->spawner = this;
    controller->standRot = idleZombieLookat;
    // Needs the spawner and standRot set first: StartAnim reads the spawner's birth rectangle. The
    // state has to follow, because StartAnim sets it to Idle.
    controller->StartAnim();
    controller->state = static_cast<WallZombieAnimController::WallZombieState>(_animState);
}

// Leaves out zombies that are gone and those without this controller, so callers needn't check for
// null.
std::vector<WallZombieAnimController*> WallSurroundZombieSpwan::Controllers() const {
    std::vector<WallZombieAnimController*> controllers;
    for (const SceneObject* zombie : _spwaned) {
        if (auto* found = zombie ? zombie->Get<WallZombieAnimController>() : nullptr) controllers.push_back(found);
    }
    return controllers;
}

void WallSurroundZombieSpwan::SetZombieState(int state) {
    _animState = state;
    for (auto* zombie : Controllers()) zombie->state = static_cast<WallZombieAnimController::WallZombieState>(state);
}

void WallSurroundZombieSpwan::ResetToNewBornPosition() const {
    for (auto* zombie : Controllers()) zombie->ResetToNewBornPosition();
}

void WallSurroundZombieSpwan::ShakePiecesAt(Vector3 zombie) const {
    for (size_t i = 0; i < std::min(tweenPositions.size(), wallAttackedInfos.size()); ++i) {
        const WallAttackedInfo& span = wallAttackedInfos[i];
        const float along = span.xBound ? zombie.x : zombie.y;
        // The right end is excluded so that pieces that meet don't both shake: with ranges 0 to 1
        // and 1 to 2, a hit at 1 moves only the second.
        if (!tweenPositions[i] || !(span.leftRange <= along && along < span.rightRange)) continue;
        tweenPositions[i]->ResetToBeginning();
        tweenPositions[i]->Play();
    }
}

void WallSurroundZombieSpwan::Dispose() {
    _spawnCount = _spawnIndex = 0;
    if (!_spwaned.empty()) GPUInstanceHelper::OnWallZombiesDisposed(_spwaned.size());
    // Loaded zombies are in both lists; they go through ResourceFacade before the rest go through
    // World. Each list is emptied before its loop starts.
    for (SceneObject* loaded : std::exchange(_instanceZombieList, {})) ResourceFacade::Destroy(loaded);
    for (SceneObject* zombie : std::exchange(_spwaned, {})) World::DestroyNow(zombie);
    DestroyZombieParent();
}

// ---- The newer spawner

void WallSurroundZombieSpwan_NEW::Spawn(std::string) {
    if (newTemplate.empty() || !_controllers.empty()) return;
    MakeZombieParent();
    const RendererSupportStatus status = GPUInstanceGlobalRenderer::SupportStatus();
    if (status == RendererSupportStatus::Exception) return;

    const Vector2Int range = status == RendererSupportStatus::Support ? Settings::Current().wallZombieRandomRange_gir
                                                                      : Settings::Current().wallZombieRandomRange_csr;
    // AddZombie may add nothing, so the number reported below is that of the controllers, not the
    // number drawn.
    for (int left = Random::Int(range.x, range.y); left > 0; --left) AddZombie();
    GPUInstanceHelper::OnWallZombiesAdded(_controllers.size());
}

void WallSurroundZombieSpwan_NEW::AddZombie() {
    const SceneObject* source = Random::Of(newTemplate);
    // Checked on the source before copying, so that the copy's controller can be used below
    // without a test.
    if (!source || !source->Get<WallZombieAnimController_NEW>()) return;
    const Weak zombie = World::Copy(*source, zombieParent)->Get<WallZombieAnimController_NEW>();
    _controllers.push_back(zombie);
    zombie->standRot = idleZombieLookat;
    zombie->minPos = minPos;
    zombie->maxPos = maxPos;
    zombie->z = z;
    // Comes last, because it places the zombie within minPos and maxPos at depth z, all copied
    // just above.
    zombie->StartAnim();
}

void WallSurroundZombieSpwan_NEW::Dispose() {
    if (!_controllers.empty()) GPUInstanceHelper::OnWallZombiesDisposed(_controllers.size());
    // Only the controllers are passed to Destroy; their objects hang below the parent, which goes
    // next.
    for (Component* controller : std::exchange(_controllers, {})) World::Destroy(controller);
    DestroyZombieParent();
}

void WallSurroundZombieAudioPlayer::OnAfterFrame() {
    if (clips.empty() || !(engine::Clock::Now() > _nextPlayTime)) return;
    auto* source = sceneObject->Get<engine::AudioSource>();
    if (!source) return;
    // Set only once there is a source, so a missing one is looked for again next frame. A clip
    // that is gone still costs a whole interval.
    _nextPlayTime = engine::Clock::Now() + playInterval;
    if (engine::AudioClip* clip = Random::Of(clips)) source->PlayOnce(clip);
}

}  // namespace game
