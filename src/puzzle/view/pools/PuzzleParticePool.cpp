/*
 * Lends out copies of effect templates by resource path and takes them back for reuse. Get takes
 * an idle copy or clones the template, notes the item in _loans and activates it last, which
 * restarts its particles and, for a positive running time, starts a timer. Recyle, called by the
 * borrower or by that timer, moves the item from _loans to the idle queue of its path. Init sets
 * the root under which templates and idle copies wait inactive, so it belongs before the first
 * Get.
 */
#include "puzzle/view/pools/PuzzleParticePool.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"
#include "foundation/components/BehaviourExt.h"
#include "puzzle/core/elements/ZEraseDefine.h"
#include "resources/ResourceFacade.h"

namespace game {
namespace {

float ParticleSeconds(const SceneObject& effect) {
    const bool loopsCount =
        effect.name.find("totem") == effect.name.npos && effect.name.find("impact") == effect.name.npos;
    float longest = 0;
    for (const engine::ParticleSystem* system : effect.AllBelow<engine::ParticleSystem>()) {
        const auto* renderer = system->sceneObject->Get<engine::ParticleRenderer>();
        // Systems that don't emit or aren't drawn are skipped before the loop test, so a hidden
        // looping one doesn't make the result -1.
        if (!system->emissionEnabled || !renderer || !renderer->Enabled()) continue;
        if (loopsCount && system->loop) return -1;
        // With delay 0.5, duration 2 and lifetime 1, a positive rate gives a life of 2 and a total
        // of 4.5; a rate of 0 gives a life of 1 and a total of 3.5.
        const float life = std::max(system->emissionRate > 0 ? system->duration : 0, system->startLifetime);
        longest = std::max(longest, system->startDelay + life + system->duration);
    }
    return longest;
}

}  // namespace

float PuzzlePoolAutoRecyle::GetParticleTimeLength(const Transform* effect) {
    if (!effect) return 0;
    const SceneObject& object = *effect->sceneObject;
    const float seconds = ParticleSeconds(object);
    if (const auto* player = object.FirstBelow<engine::ClipPlayer>()) {
        return seconds + (player->clip ? player->clip->length : 0);
    }
    const auto* animator = object.FirstBelow<engine::Animator>();
    if (!animator || !animator->controller) return seconds;
    const std::vector<engine::AnimationClip*> clips = animator->controller->Clips();
    return clips.empty() ? seconds : clips.back()->length;
}

void PuzzlePoolAutoRecyle::OnCreated() {
    const int layer = ZEraseDefine::M3_Layer();
    if (sceneObject->layer != layer) {
        for (Transform* part : sceneObject->AllBelow<Transform>(true)) part->sceneObject->layer = layer;
    }
    // The particle systems get the layer even when the root already had it, since the parts below
    // may differ from the root.
    for (engine::ParticleSystem* system : sceneObject->AllBelow<engine::ParticleSystem>()) {
        system->sceneObject->layer = layer;
        particleSystem.emplace_back(system);
    }
    // Measured once per copy; later activations reuse the value, so a change to the effect's
    // durations doesn't alter the timer.
    time = GetParticleTimeLength(transform);
}

void PuzzlePoolAutoRecyle::OnEnabled() {
    for (engine::ParticleSystem* system : particleSystem) {
        if (!system) continue;
        system->Stop(true, true);
        system->Play();
    }
    if (time > 0) BehaviourExt::Delay(*this, time, [this] { ResourceEffectEnd(); });
}

void PuzzlePoolAutoRecyle::ResourceEffectEnd() {
    PuzzleParticePool::UnSpawn(true, PPI);
}

// Destroys no objects. Items still out lose their loan, so a later Recyle destroys them instead of
// shelving them.
void PuzzleParticePool::Init(SceneObject* root) {
    _templates.clear();
    _idle.clear();
    _loans.clear();
    _root = root;
}

Ref<ParticlePoolItem> PuzzleParticePool::Get(const std::string& path, bool offset) {
    Ref<ParticlePoolItem> item = TakeIdle(path);
    if (!item) {
        item = MakeRef<ParticlePoolItem>();
        item->Path = path;
        item->Obj = engine::World::Copy(TemplateOf(path));
        item->transform = item->Obj->transform.Get();
    }
    if (!item->PPA_comp) {
        item->PPA_comp = item->Obj->Add<PuzzlePoolAutoRecyle>();
        // PPI is weak, so item and component don't keep each other alive. It must be set before
        // the activation below, whose timer hands it to UnSpawn.
        item->PPA_comp->PPI = item;
    }
    if (!item->NPW_comp) item->NPW_comp = item->Obj->Add<KitParticleWidget>();
    item->NPW_comp->Offset = offset;
    // The loan holds a Ref, so the item lives on even if the caller drops its own. Recyle files it
    // under the path kept here, not under the public Path field.
    _loans[item.Get()] = {item, path};
    item->Obj->transform->SetLocalScale(Vector3::One());
    item->Obj->SetActive(true);
    return item;
}

Ref<ParticlePoolItem> PuzzleParticePool::GetPoolObject(std::string_view path, Vector3, bool, bool, int, bool, int,
                                                       const Value&, bool offset) {
    return Get(fmt::format("Effects/Prefabs/Puzzle/{}", path), offset);
}

Ref<ParticlePoolItem> PuzzleParticePool::GetPoolTarselObject(std::string_view name, Vector3, bool, int, int) {
    return Get(fmt::format("Prefabs/Tarsel/{}", name), false);
}

Ref<ParticlePoolItem> PuzzleParticePool::TakeIdle(const std::string& path) {
    // Oldest first. Items whose object was destroyed while idle are dropped on the way.
    for (auto& queue = _idle[path]; !queue.empty();) {
        const Ref<ParticlePoolItem> item = queue.front();
        queue.pop_front();
        if (item->Obj) return item;
    }
    return nullptr;
}

SceneObject& PuzzleParticePool::TemplateOf(const std::string& path) {
    if (SceneObject* known = _templates[path]) return *known;
    SceneObject* loaded = ResourceFacade::Instance().LoadTemplate(path);
    if (!loaded) {
        engine::Log::Error("三消战斗特效错误！没有资源 path：" + path);
        loaded = engine::World::Create(path);
    }
    Shelve(*loaded);
    _templates[path] = loaded;
    return *loaded;
}

void PuzzleParticePool::Shelve(SceneObject& object) const {
    object.SetActive(false);
    object.transform->SetParent(_root ? _root->transform.Get() : nullptr, engine::Keep::LocalPose);
}

void PuzzleParticePool::Recyle(ParticlePoolItem* item) {
    if (!item) return;
    // The extracted node keeps the item alive to the end of this method, even if the loan held the
    // last reference.
    const auto loan = _loans.extract(item);
    if (!loan) {
        if (item->PPA_comp) item->PPA_comp->PPI = nullptr;
        item->NPW_comp = nullptr;
        // Clearing Obj matters after a second Recyle: the item still waits in the idle queue, and
        // TakeIdle skips it because its object is null.
        return engine::World::Destroy(std::exchange(item->Obj, nullptr));
    }
    if (!item->Obj) return;
    _idle[loan.mapped().path].push_back(item);
    Shelve(*item->Obj);
}

void PuzzleParticePool::Dispose() {
    // The map is emptied first, so a later Get loads its template afresh.
    for (const auto& [path, loaded] : std::exchange(_templates, {})) ResourceFacade::Instance().Unload(loaded);
}

}  // namespace game
