#pragma once

#include "engine/scene/Component.h"
#include "foundation/Engine.h"

#include <map>

namespace engine {
class Bundle;
class Texture2D;
}  // namespace engine

namespace game::Pylon::CM {

BOOST_DEFINE_ENUM_CLASS(AssetType, FirstLoad, ExcelDataBytesFile, IconDictionary, HeroPicture, MonsterPicture,
                        SummonPicture, ArtifactAnimation, UITemplate, BattleScreen, BattleEffect, UIEffect,
                        SkeletalAnimation, Music, Sound)

// Where the assets of one category lie.
struct AssetTypeInfoAttribute {
    static AssetTypeInfoAttribute Of(AssetType type);

    std::string AssetPath;  // with {0} for the asset's name
    std::string Extension;
};

// Loads bundles and their assets straight from the engine: no counts, no dependencies, no records.
//
// Each asynchronous load is a routine of this component, whose number the call returns; a stopped one never calls back.
class AssetLoadController : public Component {
public:
    using OnCallBackSObject = std::function<void(const std::string& path, engine::EngineObject*)>;
    using OnCallBackSTexture2D = std::function<void(const std::string& path, engine::Texture2D*)>;

    static constexpr std::string_view BasePath = "Assets/WorkAssets/";

    // Null while no scene object carries one.
    static AssetLoadController* Instance() { return _instance; }

    void OnResCallBackAction(OnCallBackSObject callback) { _onResCallBack = std::move(callback); }
    void OnABCallBackAction(OnCallBackSObject callback) { _onABCallBack = std::move(callback); }
    void OnABAssetCallBackAction(OnCallBackSObject callback) { _onABAssetCallBack = std::move(callback); }

    // Nothing is stored under BasePath, so these give null: at once, and a frame later.
    engine::EngineObject* LoadResSync(std::string_view /*path*/, std::string_view /*type*/ = {}) { return nullptr; }
    int LoadResourceAsync(std::string filePath, std::string_view type = {});

    engine::Bundle* LoadAssetBundleSync(std::string_view assetBundlePath);
    int LoadAssetBundleAsync(std::string assetBundlePath);
    int LoadAssetBundleAsyncWithCallBack(std::string assetBundlePath, OnCallBackSObject callback);
    int PreLoadAssetBundleAsync(std::string assetBundlePath, OnCallBackSObject callback);

    // Without a bundle the second logs an error, and never calls back.
    engine::EngineObject* OnLoadAssetSync(engine::Bundle& assetBundle, std::string_view assetName);
    int LoadAssetAsync(engine::Bundle* assetBundle, std::string assetName, std::string assetPath);

    // The callback owns the texture, which is null when the address gave no picture.
    int ReadPersistentDataPathTexture(std::string path, OnCallBackSTexture2D callback);

    void StopRoutineByIndex(int index);
    void OnStopAllRoutines();
    void Clear();  // also drops the three callbacks

    // Nothing to do: the store keeps an asset until it is unloaded by name or with its bundle.
    void UnloadUnusedAssets() {}

protected:
    void OnCreated() override { _instance = this; }

private:
    int Start(engine::Routine routine);

    static inline Weak<AssetLoadController> _instance;

    OnCallBackSObject _onResCallBack;
    OnCallBackSObject _onABCallBack;
    OnCallBackSObject _onABAssetCallBack;
    int _idIndex = 0;
    std::map<int, engine::RoutineHandle> _routines;

    BOOST_DESCRIBE_CLASS(AssetLoadController, (Component),
                         (Instance, OnResCallBackAction, OnABCallBackAction, OnABAssetCallBackAction, LoadResSync,
                          LoadResourceAsync, LoadAssetBundleSync, LoadAssetBundleAsync,
                          LoadAssetBundleAsyncWithCallBack, PreLoadAssetBundleAsync, OnLoadAssetSync, LoadAssetAsync,
                          ReadPersistentDataPathTexture, StopRoutineByIndex, OnStopAllRoutines, Clear,
                          UnloadUnusedAssets),
                         (), ())
};

}  // namespace game::Pylon::CM
