#pragma once

#include "engine/core/EngineObject.h"
#include "foundation/Engine.h"

namespace game {

// Where object templates lie among the resources.
inline constexpr std::string_view TEMPLATE_PATH = "Prefabs/";

BOOST_DEFINE_ENUM_CLASS(ResourceType, Template, Material, Shader, Texture, TextAsset, AudioClip, SpriteAtlas, Other)

// Auto is a wish that the manager resolves; Manual has no factory.
BOOST_DEFINE_ENUM_CLASS(ResourceStorageType, Local, AssetBundle, Web, Auto, Manual)

// The handle on one named asset. ResourceManager makes it, counts its references and says when to load and unload; a
// subclass knows how. Holding a Ref keeps the handle, never the asset: only a reference from the manager does that.
// A handle has one name for life. Main thread only.
class Resource : public Object {
public:
    enum class LoadingState { Unloaded, Loading, Loaded, Failed };
    using Callback = std::function<void(Resource&)>;

    static std::string_view GetFileExtension(ResourceType type);

    Resource(const Resource&) = delete;

    LoadingState State() const { return _state; }
    bool IsLoaded() const { return _state == LoadingState::Loaded; }
    int32_t ReferenceCount() const { return _referenceCount; }
    int32_t Identity() const { return Asset ? Asset->Id() : 0; }

    // Unloads, the first time.
    void Dispose();
    bool IsDisposed() const { return _isDisposed; }

    const std::string Name;  // of a web resource, its address
    const ResourceType ResType;
    const ResourceStorageType StorageType;
    Weak<engine::EngineObject> Asset;
    float UnloadDelayTime = 0;  // scaled seconds since it was parked

protected:
    Resource(std::string name, ResourceType type, ResourceStorageType storage);

    // A subclass reports the end of OnLoad by the first, and that of the two other loads by the second.
    void OnLoadComplete(engine::EngineObject* asset);
    void OnAsyncLoadComplete(engine::EngineObject* asset);

    virtual void OnReference() {}
    virtual void OnUnreference() {}
    virtual void OnLoad() { OnLoadComplete(nullptr); }
    virtual void OnLoadAsync() = 0;  // may come again before the last has reported; then one report serves both
    virtual void OnLoadOptimize() { OnLoadAsync(); }
    virtual void OnUnload() {}  // only of a loaded one
    virtual void OnAfterUnload() {}

private:
    friend class ResourceManager;

    void Reference();
    void Unreference();
    void Load();
    void LoadAsync(Callback notify, bool optimize);
    void Unload();
    bool IsLoadRunning() const { return _asynNotify != nullptr; }

    LoadingState _state = LoadingState::Unloaded;
    int32_t _referenceCount = 0;
    Callback _asynNotify;
    bool _isDisposed = false;

    BOOST_DESCRIBE_CLASS(Resource, (),
                         (GetFileExtension, IsLoaded, ReferenceCount, Identity, Name, ResType, StorageType, Asset), (),
                         ())
};

// Makes the resources of one storage type.
using ResourceFactory = std::function<Ref<Resource>(std::string name, ResourceType type)>;

}  // namespace game
