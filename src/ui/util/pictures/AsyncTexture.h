#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/widgets/pictures/TextureWidget.h"
#include "foundation/Engine.h"
#include "resources/IAsyncResourceRequest.h"
#include "ui/util/pictures/ShownAssets.h"

namespace game {

// Fills a texture widget with a picture of the content without blocking, and releases its own one before. Its owner
// keeps it: when it goes, so do its load and its picture.
class AsyncTexture : public IDisposable {
public:
    using TextureWidget = engine::TextureWidget;

    AsyncTexture() = default;
    ~AsyncTexture() override;
    static Ref<AsyncTexture> Make(TextureWidget* texture, std::string fallbackPath = {}, bool setPixelPerfect = false,
                                  SceneObject* indicator = nullptr, bool disabled = false);
    // The indicator is put under the widget.
    void InitInfo(TextureWidget* texture, std::string fallbackPath, bool setPixelPerfect, SceneObject* indicator,
                  bool disabled);

    // A new one replaces the running load, and an empty one clears the widget. It is empty after a failure.
    const std::string& path() const { return _path; }
    void set_path(std::string path);

    // Clears the widget and forgets it. A running load ends as a failure.
    void Dispose() override;

    TextureWidget* texture() const { return _texture; }
    const std::string& fallbackPath() const { return _fallbackPath; }
    bool disabled() const { return _disabled; }  // the grey look
    void set_disabled(bool disabled);

    bool pixelPerfect = false;    // after each load
    bool isETC1 = false;          // it asks for ETC1TextureInfos
    Weak<SceneObject> indicator;  // is shown during a load
    Event<> onLoadTextureComplete, onLoadTextureFailed;

protected:
    // Where the widget keeps the asset. It may be null.
    virtual engine::EngineObject* AssetGetter(TextureWidget* texture);
    virtual void AssetSetter(TextureWidget* texture, engine::EngineObject* asset);
    virtual void AssetNullSetter(TextureWidget* texture);

    // When an override gives none, the fallback path is asked for.
    virtual Ref<IAsyncResourceRequest> GetRequest(std::string_view path);

    void TryFallback();  // once for each path that a caller has set

private:
    void Load(std::string path, bool isFallback);
    void Arrive(IAsyncResourceRequest& request);
    void DropRequest();
    void DropAsset();

    Weak<TextureWidget> _texture;
    std::string _path, _fallbackPath;
    bool _disabled = false;
    bool _triedFallback = false;
    Ref<IAsyncResourceRequest> _request;
    Ref<AssetUse> _loaded;

    BOOST_DESCRIBE_CLASS(AsyncTexture, (IDisposable),
                         (Make, InitInfo, path, set_path, texture, fallbackPath, disabled, set_disabled, pixelPerfect,
                          isETC1, indicator, onLoadTextureComplete, onLoadTextureFailed),
                         (AssetGetter, AssetSetter, AssetNullSetter, GetRequest), ())
};

// The same for split-alpha pictures. One that Make has made sets isETC1, and takes the fallback path after a failure.
class AsyncEtc1Texture : public AsyncTexture {
public:
    static Ref<AsyncEtc1Texture> Make(TextureWidget* texture, std::string fallbackPath = {},
                                      bool setPixelPerfect = false, SceneObject* indicator = nullptr,
                                      bool disabled = false);

    void Dispose() override;

protected:
    engine::EngineObject* AssetGetter(TextureWidget* texture) override;
    void AssetSetter(TextureWidget* texture, engine::EngineObject* asset) override;
    void AssetNullSetter(TextureWidget* texture) override;
    virtual void OnOnLoadTextureFailed() { TryFallback(); }

private:
    BOOST_DESCRIBE_CLASS(AsyncEtc1Texture, (AsyncTexture), (Make), (AssetGetter, AssetSetter, AssetNullSetter), ())
};

}  // namespace game
