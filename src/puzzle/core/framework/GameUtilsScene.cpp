#include "collections/ILDictionary.h"
#include "collections/Singleton.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/Pointer.h"
#include "engine/input/Input.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "engine/scene/World.h"
#include "engine/web/WebRequest.h"
#include "puzzle/core/framework/GameUtils.h"
#include "puzzle/core/framework/ZTimerManager.h"
#include "resources/loaders/ZResourceManager.h"

namespace game::ZGame {
namespace {

// Itself first, then up to its root.
std::vector<Transform*> Ancestry(Transform* transform) {
    std::vector<Transform*> chain;
    for (; transform; transform = transform->Parent()) chain.push_back(transform);
    return chain;
}

engine::ParticleSystem& ParticlesOf(SceneObject& object) {
    auto* particles = object.Get<engine::ParticleSystem>();
    if (!particles) throw std::invalid_argument(object.name + " has no particle system");
    return *particles;
}

struct SpriteDownloads : Singleton<SpriteDownloads> {
    int64_t lastId = 0;
    ILDictionary<int32_t, int64_t> latestByImage;
    ILDictionary<std::string, Ref<engine::Sprite>> cached;
};

engine::Routine DownloadSprite(Weak<engine::CanvasImage> image, std::string url, bool withCache) {
    const int32_t imageId = image->Id();
    const int64_t id = ++SpriteDownloads::Instance().lastId;
    SpriteDownloads::Instance().latestByImage.Set(imageId, id);
    const Ref<engine::WebRequest> request = engine::WebRequest::Get(url);
    request->Send();
    co_await request;

    SpriteDownloads& downloads = SpriteDownloads::Instance();
    if (downloads.latestByImage[imageId] != id) co_return;
    downloads.latestByImage.Remove(imageId);
    engine::Texture2D* picture =
        image && request->Result() == engine::WebResult::Success ? request->Picture() : nullptr;
    if (!picture) co_return;
    const auto sprite =
        MakeRef<engine::Sprite>(picture, engine::Rect{0, 0, float(picture->Width()), float(picture->Height())});
    if (withCache) downloads.cached.Set(url, sprite);
    image->overrideSprite = sprite;
}

}  // namespace

Transform* GameUtils::FindChildRecursive(const Transform& parent, Text name) {
    Transform* found = nullptr;
    for (Transform* child : parent.Children()) {
        if (child->sceneObject->name == name) found = child;
        if (!found) found = FindChildRecursive(*child, name);
    }
    return found;
}

Component* GameUtils::FindChildRecursiveNameAndType(Type type, const Transform& parent, Text name) {
    Component* deeper = nullptr;
    for (Transform* child : parent.Children()) {
        if (Component* own = child->sceneObject->name == name ? child->sceneObject->Get(type) : nullptr) return own;
        if (!deeper) deeper = FindChildRecursiveNameAndType(type, *child, name);
    }
    return deeper;
}

Component* GameUtils::FindChildTypeRecursive(Type type, const Transform& parent) {
    for (Transform* child : parent.Children()) {
        if (Component* found = child->sceneObject->FirstBelow(type, true)) return found;
    }
    return nullptr;
}

engine::List& GameUtils::FindChildTypeRecursive(Type type, const Transform& parent, engine::List& all) {
    for (Transform* child : parent.Children()) {
        if (Component* own = child->sceneObject->Get(type)) all.items.emplace_back(own);
        FindChildTypeRecursive(type, *child, all);
    }
    return all;
}

Component* GameUtils::FindParentType(Type type, const Transform& self) {
    for (const Transform* above = &self; above; above = above->Parent()) {
        if (Component* found = above->sceneObject->Get(type)) return found;
    }
    return nullptr;
}

Component* GameUtils::GetComponentInSelfOrChild(Type type, const Transform& self) {
    Component* own = self.sceneObject->Get(type);
    return own ? own : self.sceneObject->FirstBelow(type);
}

Component* GameUtils::GetOrAddComponent(Type type, SceneObject& object) {
    Component* own = object.Get(type);
    return own ? own : object.Add(type);
}

void GameUtils::RemoveAllChildren(const Transform& parent) {
    for (Transform* child : parent.Children()) engine::World::Destroy(child->sceneObject);
}

void GameUtils::TraverseTransform(Transform& root, const std::function<void(Transform*)>& callback) {
    const std::vector<Transform*> found = root.sceneObject->AllBelow<Transform>(true);
    for (const Weak<Transform>& transform : std::vector<Weak<Transform>>(found.begin(), found.end())) {
        if (transform && callback) callback(transform);
    }
}

void GameUtils::SetLayerRecursive(Transform& root, int layer) {
    TraverseTransform(root, [layer](Transform* each) { each->sceneObject->layer = layer; });
}

void GameUtils::SetRenderLayerAndOrder(SceneObject& root, Text layer, int order) {
    for (engine::Renderer* renderer : root.AllBelow<engine::Renderer>(true)) {
        renderer->sortingLayer = layer;
        renderer->sortingOrder = order;
    }
}

void GameUtils::DisableRaycastTargetRecursive(Transform& root) {
    for (engine::Graphic* graphic : root.sceneObject->AllBelow<engine::Graphic>(true)) {
        if (!graphic->sceneObject->Get<engine::CanvasButton>()) graphic->catchesTouches = false;
    }
}

int GameUtils::CompareHierarchy(Transform& a, Transform& b) {
    std::vector<Transform*> first = Ancestry(&a), second = Ancestry(&b);
    while (!first.empty() && !second.empty() && first.back() == second.back()) {
        first.pop_back();
        second.pop_back();
    }
    if (first.empty() || second.empty()) return int(first.size()) - int(second.size());
    return first.back()->SiblingIndex() - second.back()->SiblingIndex();
}

void GameUtils::GetParents(const Transform& child, engine::List& parents) {
    for (Transform* parent : Ancestry(child.Parent())) parents.items.emplace_back(parent);
}

Vector3 GameUtils::GetMeshCenter(const Transform& self) {
    const auto* mesh = self.sceneObject->Get<engine::MeshRenderer>();
    return mesh ? mesh->WorldBounds().centre : self.Position();
}

Vector3 GameUtils::GetMeshTop(const Transform& self) {
    Vector3 top = GetMeshCenter(self);
    if (const auto* mesh = self.sceneObject->Get<engine::MeshRenderer>()) top.y = mesh->WorldBounds().Max().y;
    return top;
}

engine::Rect GameUtils::GetRelativeBoundRect(const Transform& space, const engine::RectTransform& rect) {
    const std::array<Vector3, 4> corners = rect.WorldCorners();
    const Vector2 first = ConvertToV2(space.ToLocal(corners[0])), third = ConvertToV2(space.ToLocal(corners[2]));
    return engine::Rect::FromMinMax(Min(first, third), Max(first, third));
}

bool GameUtils::IsPointerOverUIObject(const engine::Raycaster* raycaster) {
    return raycaster && !raycaster->Hits({.position = engine::Input::mouse}).empty();
}

void GameUtils::SetNativeSizeWithoutUnitScale(engine::CanvasImage& image) {
    image.UseNaturalSize();
}

void GameUtils::OverrideSpriteByURL(Component* owner, engine::CanvasImage* image, std::string url, bool withCache) {
    if (image) ClearImageMap(*image);
    if (!image || url.empty()) return;
    Ref<engine::Sprite> known = withCache ? SpriteDownloads::Instance().cached[url] : nullptr;
    if (!known) known = ZResourceManager::Instance().CreateSync<engine::Sprite>(url, false);
    if (known) {
        image->overrideSprite = known;
    } else if (owner && owner->ActiveAndEnabled()) {
        owner->StartRoutine(DownloadSprite(image, std::move(url), withCache));
    }
}

void GameUtils::ClearImageMap(const Component& image) {
    SpriteDownloads::Instance().latestByImage.Remove(image.Id());
}

void GameUtils::PlayParticalSystem(SceneObject& object) {
    engine::ParticleSystem& particles = ParticlesOf(object);
    particles.Clear();
    particles.emissionEnabled = true;
    particles.Play();
}

void GameUtils::PauseParticalSystem(SceneObject& object) {
    ParticlesOf(object).Pause();
}

void GameUtils::StopParticalSystem(SceneObject& object) {
    ParticlesOf(object).emissionEnabled = false;
    ParticlesOf(object).Stop(true, true);
}

float GameUtils::ParticleSystemLength(SceneObject& root) {
    float longest = 0;
    for (const engine::ParticleSystem* system : root.AllBelow<engine::ParticleSystem>(true)) {
        if (!system->emissionEnabled) continue;
        if (system->loop) return -1;
        const float emitting = system->emissionRate > 0 ? system->duration : 0;
        longest = std::max(longest, system->startDelay + std::max(emitting, system->startLifetime));
    }
    return longest;
}

QelSDK::LoopedCallback* GameUtils::ScheduleTimedCallback(SceneObject& object, float interval,
                                                         std::function<bool()> action) {
    return QelSDK::ZTimerManager::ScheduleTimedCallback(object, interval, std::move(action));
}

}  // namespace game::ZGame
