#include "resources/Resource.h"

#include "foundation/log/OutputLogger.h"

namespace game {

std::string_view Resource::GetFileExtension(ResourceType type) {
    switch (type) {
        case ResourceType::Template: return ".template";
        case ResourceType::Material: return ".mat";
        case ResourceType::Shader: return ".shader";
        case ResourceType::Texture: return ".tex";
        case ResourceType::TextAsset: return ".bytes";
        case ResourceType::SpriteAtlas: return ".spriteatlas";
        default: return ".asset";
    }
}

Resource::Resource(std::string name, ResourceType type, ResourceStorageType storage)
    : Name(std::move(name)), ResType(type), StorageType(storage) {}

void Resource::Dispose() {
    if (!std::exchange(_isDisposed, true)) Unload();
}

void Resource::OnLoadComplete(engine::EngineObject* asset) {
    Asset = asset;
    _state = asset ? LoadingState::Loaded : LoadingState::Failed;
}

void Resource::OnAsyncLoadComplete(engine::EngineObject* asset) {
    const Ref<Resource> self(this);
    OnLoadComplete(asset ? asset : Asset.Get());  // a synchronous load may have overtaken this one
    if (!IsLoaded()) OutputLogger::Error("res:" + Name + " load failed");
    if (const Callback notify = std::exchange(_asynNotify, nullptr)) notify(*this);
}

void Resource::Reference() {
    ++_referenceCount;
    OnReference();
}

void Resource::Unreference() {
    --_referenceCount;
    OnUnreference();
}

void Resource::Load() {
    if (IsLoaded()) return;
    _state = LoadingState::Loading;
    OnLoad();
}

void Resource::LoadAsync(Callback notify, bool optimize) {
    _asynNotify = std::move(notify);
    _state = LoadingState::Loading;
    optimize ? OnLoadOptimize() : OnLoadAsync();
}

void Resource::Unload() {
    if (IsLoaded()) OnUnload();
    _state = LoadingState::Unloaded;
    Asset = nullptr;
    OnAfterUnload();
}

}  // namespace game
