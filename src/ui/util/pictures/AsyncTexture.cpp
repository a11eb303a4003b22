#include "ui/util/pictures/AsyncTexture.h"

#include "resources/ResourceFacade.h"
#include "ui/util/Parts.h"
#include "ui/util/UIUtil.h"

namespace game {

using engine::EngineObject;

AsyncTexture::~AsyncTexture() {
    DropRequest();
}

Ref<AsyncTexture> AsyncTexture::Make(TextureWidget* texture, std::string fallbackPath, bool setPixelPerfect,
                                     SceneObject* indicator, bool disabled) {
    const auto made = MakeRef<AsyncTexture>();
    made->InitInfo(texture, std::move(fallbackPath), setPixelPerfect, indicator, disabled);
    return made;
}

void AsyncTexture::InitInfo(TextureWidget* texture, std::string fallbackPath, bool setPixelPerfect,
                            SceneObject* newIndicator, bool disabled) {
    _texture = texture;
    _fallbackPath = std::move(fallbackPath);
    pixelPerfect = setPixelPerfect;
    indicator = newIndicator;
    _disabled = disabled;
    if (indicator && _texture) {
        indicator->transform->SetParent(_texture->transform, engine::Keep::LocalPose);
        indicator->transform->SetLocalPosition({});
    }
    ShowPart(indicator, false);
}

void AsyncTexture::set_path(std::string path) {
    if (path != _path) Load(std::move(path), false);
}

void AsyncTexture::TryFallback() {
    if (!_fallbackPath.empty() && !_triedFallback) Load(_fallbackPath, true);
}

void AsyncTexture::Load(std::string path, bool isFallback) {
    const Ref<AsyncTexture> self(this);
    _path = path;
    _triedFallback = isFallback;
    if (!_texture) return;

    DropRequest();
    ShowPart(indicator, !path.empty());
    if (!path.empty()) _request = GetRequest(path);
    if (!path.empty() && !_request && !_fallbackPath.empty()) {
        _triedFallback = true;
        _request = GetRequest(std::string(_fallbackPath));
    }
    if (!_request) return DropAsset();

    // Through a copy: a request of a script's may answer, and be dropped, inside the call.
    Ref(_request)->set_callback([weak = Weak(this)](IAsyncResourceRequest& request) {
        if (const auto loader = weak.Lock()) loader->Arrive(request);
    });
}

void AsyncTexture::Arrive(IAsyncResourceRequest& request) {
    const Ref<IAsyncResourceRequest> held(&request);
    const auto loaded = MakeRef<AssetUse>(request.asset());
    DropAsset();
    if (loaded->asset && _texture) {
        _loaded = loaded;
        AssetSetter(_texture, loaded->asset);
        if (_texture && pixelPerfect) _texture->MakePixelPerfect();
        set_disabled(_disabled);
    } else {
        _path.clear();
    }
    ShowPart(indicator, false);
    if (_request == held) DropRequest();
    (_path.empty() ? onLoadTextureFailed : onLoadTextureComplete).Raise();
}

// The facade gives back what arrives for a request that nobody holds.
void AsyncTexture::DropRequest() {
    if (const auto request = std::exchange(_request, nullptr)) request->Dispose();
}

// Only what it has loaded itself: the reference on another picture belongs to whoever put that there.
void AsyncTexture::DropAsset() {
    const Ref<AssetUse> own = std::exchange(_loaded, nullptr);
    if (_texture && AssetGetter(_texture)) AssetNullSetter(_texture);
}

void AsyncTexture::Dispose() {
    _path.clear();
    DropAsset();
    _texture = nullptr;
}

void AsyncTexture::set_disabled(bool disabled) {
    _disabled = disabled;
    if (_texture) _texture->SetDisabled(disabled);
}

EngineObject* AsyncTexture::AssetGetter(TextureWidget* texture) {
    return texture ? texture->texture : nullptr;
}

void AsyncTexture::AssetSetter(TextureWidget* texture, EngineObject* asset) {
    if (texture) texture->texture = dynamic_cast<engine::Texture2D*>(asset);
}

void AsyncTexture::AssetNullSetter(TextureWidget* texture) {
    UIUtil::UnloadTexture(texture);
}

Ref<IAsyncResourceRequest> AsyncTexture::GetRequest(std::string_view path) {
    return ResourceFacade::instance().LoadObjectAsync(path, isETC1 ? typeid(ETC1TextureInfo) : typeid(engine::Texture));
}

Ref<AsyncEtc1Texture> AsyncEtc1Texture::Make(TextureWidget* texture, std::string fallbackPath, bool setPixelPerfect,
                                             SceneObject* indicator, bool disabled) {
    const auto made = MakeRef<AsyncEtc1Texture>();
    made->InitInfo(texture, std::move(fallbackPath), setPixelPerfect, indicator, disabled);
    made->onLoadTextureFailed.Add(made.Get(), &AsyncEtc1Texture::OnOnLoadTextureFailed);
    made->isETC1 = true;
    return made;
}

void AsyncEtc1Texture::Dispose() {
    onLoadTextureFailed.Remove(this, &AsyncEtc1Texture::OnOnLoadTextureFailed);
    AsyncTexture::Dispose();
}

EngineObject* AsyncEtc1Texture::AssetGetter(TextureWidget* texture) {
    return texture ? texture->splitAlpha : nullptr;
}

void AsyncEtc1Texture::AssetSetter(TextureWidget* texture, EngineObject* asset) {
    if (texture) texture->splitAlpha = dynamic_cast<ETC1TextureInfo*>(asset);
}

void AsyncEtc1Texture::AssetNullSetter(TextureWidget* texture) {
    if (texture) UIUtil::UnloadETC1Info(*texture);
}

}  // namespace game
