#pragma once

// How the scripts of the puzzle and the small games get icons and pooled templates.

#include "collections/Singleton.h"
#include "engine/assets/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"
#include "puzzle/view/pools/IconType.h"
#include "resources/AssetLease.h"

#include <map>

namespace game {

BOOST_DEFINE_ENUM_CLASS(AssetType, FirstLoad, ExcelDataBytesFile, IconObjectDictionary, HeroPic, MonsterPic,
                        SummonAddPic, ArtifactSkeleton, GameUI, BattleScreen, ParticleForBattle, ParticleForUI,
                        Skeleton, Music, Sound)

// The assets of a template "IconObjectDictionary/…", by their names. Of two with one name the first counts.
class ObjectDictionary : public Component {
public:
    void Init();  // enters it in the cache under m_name, unless it is empty
    void Destory() {}
    engine::EngineObject* opIndex(const std::string& assetName) const;

    static bool IsLoadAtlas(const std::string& dictionary);
    static engine::Sprite* GetFromCache(const std::string& dictionary, const std::string& spriteName);

    std::vector<Weak<engine::Asset>> Objects;
    Weak<engine::Asset> AssetObj;
    std::string m_name;

private:
    struct Cache : Singleton<Cache> {
        std::map<std::string, Weak<ObjectDictionary>> byName;
    };

    std::map<std::string, Weak<engine::Asset>> _assets;

    BOOST_DESCRIBE_CLASS(ObjectDictionary, (Component),
                         (Init, Destory, opIndex, IsLoadAtlas, GetFromCache, Objects, AssetObj, m_name), (), ())
};

namespace Hot_Project {

// Instances of templates, by path. They come, and are kept, below an inactive root.
class PluzzlePool : public Object, public Singleton<PluzzlePool> {
public:
    static PluzzlePool& instance() { return Instance(); }
    static PluzzlePool& SingleTon() { return Instance(); }

    SceneObject* Spawn(const std::string& path);  // null for a missing template
    void UnSpawn(SceneObject* object);            // one that came from elsewhere is destroyed
    void ClearRes();                              // destroys all, also those in use

    Transform& transform();

private:
    struct Spawned {
        Weak<SceneObject> object;
        std::string path;
        bool isIdle = false;
    };

    Weak<Transform> _root;
    std::map<std::string, AssetLease<SceneObject>> _templates;
    std::map<std::string, std::vector<Weak<SceneObject>>> _idle;
    std::map<int32_t, Spawned> _spawned;  // by id

    BOOST_DESCRIBE_CLASS(PluzzlePool, (), (instance, SingleTon, Spawn, UnSpawn, ClearRes, transform), (), ())
};

}  // namespace Hot_Project

// What can't be loaded is null.
class PluzzleAssetManager : public Object, public Singleton<PluzzleAssetManager> {
public:
    engine::Sprite* LoadSpriteItem(IconType dictionary, const std::string& name);
    engine::Sprite* LoadSpriteItem(const std::string& dictionary, const std::string& name);
    void LoadAtlasPrepare(IconType dictionary);  // logs a failure

    SceneObject* LoadTemplate(const std::string& path) { return Hot_Project::PluzzlePool::Instance().Spawn(path); }
    void UnLoadTemplate(SceneObject* object) { Hot_Project::PluzzlePool::Instance().UnSpawn(object); }
    void PoolTemplate(std::string_view) {}

    // Both give only scene objects: a pooled one of "Skeleton/" for that kind of asset, and a new one.
    SceneObject* LoadOneAssetItem(std::string_view path, AssetType type);
    SceneObject* LoadOneAssetItemWithPathAndExt(std::string_view path);
    SceneObject* LoadOneAssetItemWithPathAndExt(std::string_view, std::string_view /*extension*/) { return nullptr; }

    BOOST_DESCRIBE_CLASS(PluzzleAssetManager, (),
                         (Instance, (engine::Sprite * (IconType, const std::string&)) LoadSpriteItem,
                          (engine::Sprite * (const std::string&, const std::string&)) LoadSpriteItem, LoadAtlasPrepare,
                          LoadTemplate, UnLoadTemplate, PoolTemplate, LoadOneAssetItem,
                          (SceneObject * (std::string_view)) LoadOneAssetItemWithPathAndExt,
                          (SceneObject * (std::string_view, std::string_view)) LoadOneAssetItemWithPathAndExt),
                         (), ())
};

}  // namespace game
