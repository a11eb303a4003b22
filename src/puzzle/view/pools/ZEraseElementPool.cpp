/*
 * Creates, lends and shelves the board's objects through four caches keyed by template name. A Get
 * method pops from its cache, which calls Instantiate when it has to make an object, and TakeOut
 * then places and activates the result. A Put method pushes the object back, and Park hides it.
 * The caches share the set of missing paths and the count of created objects. WeedOut trims the
 * idle objects, while Clear empties the caches and lets missing paths be tried again.
 */
#include "puzzle/view/pools/ZEraseElementPool.h"

#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "engine/scene/World.h"
#include "puzzle/view/board/ZEraseGroundMesh.h"

namespace game {
namespace {

// Lets the templates below treat a bare scene object and a component alike.
template <class T>
SceneObject& ObjectOf(T& pooled) {
    if constexpr (std::is_same_v<T, SceneObject>) {
        return pooled;
    } else {
        return *pooled.sceneObject;
    }
}

template <class T>
T* TakeOut(T* pooled, Transform* parent) {
    if (!pooled) return nullptr;
    Transform& transform = *pooled->transform;
    // Park left the object far away, and the last user may have turned or scaled it, so the whole
    // local pose is reset. Activation comes last, so that components wake in their final place.
    transform.SetParent(parent, engine::Keep::LocalPose);
    transform.SetLocalPosition({});
    transform.SetLocalRotation({});
    transform.SetLocalScale(Vector3::One());
    ObjectOf(*pooled).SetActive(true);
    return pooled;
}

}  // namespace

template <class T>
T* ZEraseElementPool::Instantiate(std::string_view folder, std::string_view name, bool isExpected) {
    constexpr bool isObject = std::is_same_v<T, SceneObject>;
    const std::string path = fmt::format("{}{}", folder, name);
    // A path that failed once is refused without another load or log entry, until Clear.
    if (_missing.contains(path)) return nullptr;

    const SceneObject* source = engine::Assets::Load<SceneObject>(path);
    // A bare object has no component T to look for, so the test then asks only for the base
    // Component.
    if (!source || !source->template Get<std::conditional_t<isObject, Component, T>>()) {
        _missing.insert(path);
        if (isExpected) engine::Log::Error(fmt::format("The template {} is missing, or lacks its component", path));
        return nullptr;
    }
    SceneObject* made = engine::World::Copy(*source);
    const int layer = ZEraseDefine::M3_Layer();
    for (Transform* part : made->AllBelow<Transform>(true)) part->sceneObject->layer = layer;
    made->SetActive(true);
    if constexpr (isObject) {
        return made;
    } else {
        return made->template Get<T>();
    }
}

template <class T>
LRUPool<std::string, T> ZEraseElementPool::MakeCache(uint16_t capacity, std::string_view folder, bool isExpected) {
    // The folder is captured as a view, so it must outlive the cache; the constants passed in do.
    // The lambda also uses _missing and _createdCount, which are declared after the caches, so
    // nothing may be popped before the constructor is done.
    const auto create = [this, folder, isExpected](const std::string& name) {
        T* made = Instantiate<T>(folder, name, isExpected);
        // Adds 1 for a made object and 0 for a failure.
        _createdCount += made != nullptr;
        return made;
    };
    return LRUPool<std::string, T>(
        capacity, create, [this](T* idle) { Park(ObjectOf(*idle)); }, {},
        [](T* idle) { engine::World::Destroy(&ObjectOf(*idle)); });
}

// Only the frame animations pass false: a missing one is reported through the caller's `fail`, not
// in the log.
ZEraseElementPool::ZEraseElementPool()
    : _elementCache(MakeCache<ZEraseElementView>(ElementPoolCapacity, ELEMENT_PATH)),
      _fxCache(MakeCache<SceneObject>(FxPoolCapacity, FX_PATH)),
      _frameWindAnimCache(MakeCache<FrameAnim::WindAnimPlayer>(FrameWindAnimPoolCapacity, FrameAnim_PATH)),
      _frameAnimCache(MakeCache<FrameAnim::FrameAnimation>(FrameAnimPoolCapacity, FrameAnim_PATH, false)) {}

void ZEraseElementPool::Park(SceneObject& object) {
    object.SetActive(false);
    // While the pool itself is inactive, the object stays under its old parent, hidden and moved
    // away, and goes if that parent is destroyed.
    if (sceneObject->ActiveInHierarchy()) object.transform->SetParent(transform, engine::Keep::LocalPose);
    object.transform->SetLocalPosition({9999, 9999, 9999});
}

ZEraseElementView* ZEraseElementPool::GetElement(const std::string& key, Transform* parent) {
    ZEraseElementView* view = _elementCache.Pop(key);
    if (!view) return nullptr;
    view->_templateKey = key;
    view->_isIdle = false;
    return TakeOut(view, parent);
}

void ZEraseElementPool::PutElement(ZEraseElementView* view, const std::string& key) {
    // The exchange marks the view idle and tells whether it already was, so a second put can't
    // enter it in the cache twice. GetElement clears the mark.
    if (!view || view->Destroyed() || std::exchange(view->_isIdle, true)) return;
    if (view->body()) view->body()->Reset();
    view->Reset();
    _elementCache.Push(key, view);
}

SceneObject* ZEraseElementPool::GetFx(const std::string& name, Transform* parent, bool reGet) {
    // A copy made with `reGet` bypasses the cache and createdCount, but PutFx accepts it, and it
    // then joins the idle ones.
    return TakeOut(reGet ? Instantiate<SceneObject>(FX_PATH, name) : _fxCache.Pop(name), parent);
}

void ZEraseElementPool::PutFx(const std::string& name, SceneObject* effect) {
    // Only a particle system on the effect's own object is looked up here.
    if (auto* particles = effect ? effect->Get<engine::ParticleSystem>() : nullptr) particles->Stop();
    _fxCache.Push(name, effect);
}

FrameAnim::WindAnimPlayer* ZEraseElementPool::GetFrameWindAnimTemplate(const std::string& name, Transform* parent) {
    return TakeOut(_frameWindAnimCache.Pop(name), parent);
}

void ZEraseElementPool::PutFrameWindAnimTemplate(const std::string& name, FrameAnim::WindAnimPlayer* player) {
    _frameWindAnimCache.Push(name, player);
}

void ZEraseElementPool::GetFrameAnimTemplate(const std::string& name, Transform* parent, std::function<void()> complete,
                                             FrameAction finish, FrameAction success, std::function<void()> fail,
                                             float duration) {
    const Weak<FrameAnim::FrameAnimation> animation = TakeOut(_frameAnimCache.Pop(name), parent);
    if (!animation) return fail ? fail() : void();

    if (complete) animation->CompleteEvent.Add(std::move(complete)).Keep();
    // Runs on finish: `finish` still sees the animation in place, and only then is it parked. Both
    // pointers are weak, as pool or animation may be gone by then.
    const auto giveBack = [self = Weak<ZEraseElementPool>(this), animation, name, finish] {
        if (finish) finish(animation);
        if (self) self->PutFrameAnimTemplate(name, animation);
    };
    animation->FinishEvent.Add(giveBack).Keep();
    // The listeners are added before Init and `success`, so an animation that ends during either
    // still comes back.
    animation->Init(duration);
    if (success) success(animation);
}

void ZEraseElementPool::PutFrameAnimTemplate(const std::string& name, FrameAnim::FrameAnimation* animation) {
    if (!animation) return;
    _frameAnimCache.Push(name, animation);
    // Without this, the next borrower's run would also call the previous borrower's callbacks.
    animation->CompleteEvent.Clear();
    animation->FinishEvent.Clear();
}

ZEraseSpliceElementLayer* ZEraseElementPool::GetElementGroundLayer(const std::string& name, Transform* parent) {
    return TakeOut(Instantiate<ZEraseSpliceElementLayer>("Match3/Prefabs/Layer/", name), parent);
}

SceneObject* ZEraseElementPool::CreateMarker(std::string_view name, Transform* parent) {
    return TakeOut(Instantiate<SceneObject>(ELEMENT_PATH, name), parent);
}

void ZEraseElementPool::Preload() {
    // Popping makes a copy if none is idle, and putting it back parks it for the first real use.
    // The loop runs over a copy of the list, so a change to it meanwhile does no harm.
    for (const std::string& name : std::vector(preloadFxList)) PutFx(name, _fxCache.Pop(name));
}

void ZEraseElementPool::WeedOut() {
    _elementCache.WeedOut();
    _fxCache.WeedOut();
    _frameWindAnimCache.WeedOut();
    _frameAnimCache.WeedOut();
}

void ZEraseElementPool::Clear() {
    _elementCache.Clear();
    _fxCache.Clear();
    _frameWindAnimCache.Clear();
    _frameAnimCache.Clear();
    // createdCount is left as it is, since it counts over the pool's whole life.
    _missing.clear();
}

}  // namespace game
