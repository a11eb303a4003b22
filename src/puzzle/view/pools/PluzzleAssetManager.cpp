#include "puzzle/view/pools/PluzzleAssetManager.h"

#include "engine/core/Log.h"
#include "engine/scene/World.h"
#include "resources/ResourceFacade.h"

namespace game {
namespace {

SceneObject* DictionaryTemplate(const std::string& name) {
    return ResourceFacade::Instance().LoadTemplateWithoutInstantiate("IconObjectDictionary/" + name);
}

bool OpenDictionary(const SceneObject& holder, const std::string& name) {
    auto* dictionary = holder.Get<ObjectDictionary>();
    if (!dictionary) return false;
    dictionary->m_name = name;
    dictionary->Init();
    return true;
}

}  // namespace

void ObjectDictionary::Init() {
    if (!_assets.empty() || Objects.empty()) return;
    for (engine::Asset* asset : Objects) {
        if (asset && !asset->name.empty()) _assets.try_emplace(asset->name, asset);
    }
    Cache::Instance().byName[m_name] = this;
}

engine::EngineObject* ObjectDictionary::opIndex(const std::string& assetName) const {
    const auto found = _assets.find(assetName);
    return found == _assets.end() ? nullptr : found->second.Get();
}

bool ObjectDictionary::IsLoadAtlas(const std::string& dictionary) {
    return Cache::Instance().byName[dictionary].Get() != nullptr;
}

engine::Sprite* ObjectDictionary::GetFromCache(const std::string& dictionary, const std::string& spriteName) {
    const ObjectDictionary* cached = Cache::Instance().byName[dictionary];
    return cached ? dynamic_cast<engine::Sprite*>(cached->opIndex(spriteName)) : nullptr;
}

Transform& Hot_Project::PluzzlePool::transform() {
    if (!_root) {
        SceneObject* root = engine::World::Create("PoolManager");
        root->SetActive(false);
        _root = root->transform.Get();
    }
    return *_root;
}

SceneObject* Hot_Project::PluzzlePool::Spawn(const std::string& path) {
    for (auto& idle = _idle[path]; !idle.empty();) {
        SceneObject* object = idle.back();
        idle.pop_back();
        if (!object) continue;
        _spawned.at(object->Id()).isIdle = false;
        return object;
    }
    AssetLease<SceneObject>& source = _templates[path];
    if (!source) source = AssetLease(ResourceFacade::Instance().LoadTemplateWithoutInstantiate(path));
    if (!source) return nullptr;
    SceneObject* object = engine::World::Copy(*source, &transform());
    _spawned[object->Id()] = {object, path};
    return object;
}

void Hot_Project::PluzzlePool::UnSpawn(SceneObject* object) {
    if (!object) return;
    const auto known = _spawned.find(object->Id());
    if (known == _spawned.end()) return engine::World::Destroy(object);
    if (!std::exchange(known->second.isIdle, true)) _idle[known->second.path].emplace_back(object);
    object->transform->SetParent(&transform(), engine::Keep::LocalPose);
}

void Hot_Project::PluzzlePool::ClearRes() {
    for (const auto& [id, spawned] : std::exchange(_spawned, {})) engine::World::Destroy(spawned.object);
    _templates.clear();
    _idle.clear();
}

engine::Sprite* PluzzleAssetManager::LoadSpriteItem(IconType dictionary, const std::string& name) {
    return LoadSpriteItem(std::string(engine::EnumName(dictionary)), name);
}

engine::Sprite* PluzzleAssetManager::LoadSpriteItem(const std::string& dictionary, const std::string& name) {
    if (!ObjectDictionary::IsLoadAtlas(dictionary)) {
        if (const SceneObject* holder = DictionaryTemplate(dictionary)) OpenDictionary(*holder, dictionary);
    }
    return ObjectDictionary::GetFromCache(dictionary, name);
}

void PluzzleAssetManager::LoadAtlasPrepare(IconType dictionary) {
    const std::string name(engine::EnumName(dictionary));
    if (ObjectDictionary::IsLoadAtlas(name)) return;
    const SceneObject* holder = DictionaryTemplate(name);
    if (!holder) return engine::Log::Error("no IconObjectDictionary: " + name);
    if (!OpenDictionary(*holder, name)) engine::Log::Error("no IconObjectDictionary componemt attached: " + name);
}

SceneObject* PluzzleAssetManager::LoadOneAssetItem(std::string_view path, AssetType type) {
    return type == AssetType::Skeleton ? LoadTemplate(fmt::format("Skeleton/{}", path)) : nullptr;
}

SceneObject* PluzzleAssetManager::LoadOneAssetItemWithPathAndExt(std::string_view path) {
    return ResourceFacade::Instance().LoadTemplate(path);
}

}  // namespace game
