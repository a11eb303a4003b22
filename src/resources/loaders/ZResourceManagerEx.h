#pragma once

#include "collections/Singleton.h"
#include "engine/device/Application.h"
#include "foundation/Engine.h"

namespace engine {
class Sprite;
class SpriteRenderer;
class SpriteWidget;
class TextAsset;
class Texture2D;
}  // namespace engine

namespace game {

// Turns what lies at a packaged path into a sprite or a texture; a text asset's bytes are decoded as a picture. Null
// where that can't be done. What is made here belongs to the asset store until it is released.
class ZResourceManagerEx : public SingletonNew<ZResourceManagerEx>, public Object {
public:
    // The name by which the releases know a texture that was decoded here, and a sprite that was made here.
    static constexpr std::string_view runTimeName = "__qel_dyn";

    // A sprite asset is given as it is; any other sprite is new, and shows its whole texture.
    engine::Sprite* LoadImageOrRaw(std::string_view filePath, Vector4 border = {});
    engine::Sprite* LoadImageOrRaw(const engine::TextAsset& textAsset, Vector4 border = {});
    engine::Texture2D* LoadTexFromRaw(std::string_view filePath);

    void ReleaseTex(engine::Texture2D* texture);
    void DestroyRawSpriteTexture(engine::SpriteRenderer* renderer);  // clears its sprite in any case
    void DestroyRawImageTexture(engine::SpriteWidget* widget);       // destroys the widget itself

    void SetReadOnlyPath(std::string path);  // throws std::invalid_argument for an empty one
    const std::string& ReadOnlyPath() const { return _readOnlyPath; }
    std::string ReadWritePath() const { return {}; }
    void Shutdown() {}

    float RetryTime = 30;
    engine::Reachability InternetReachability = engine::Reachability::NotReachable;

private:
    std::string _readOnlyPath;

    BOOST_DESCRIBE_CLASS(ZResourceManagerEx, (SingletonNew<ZResourceManagerEx>),
                         ((engine::Sprite * (std::string_view, Vector4)) LoadImageOrRaw,
                          (engine::Sprite * (const engine::TextAsset&, Vector4)) LoadImageOrRaw, LoadTexFromRaw,
                          ReleaseTex, DestroyRawSpriteTexture, DestroyRawImageTexture, SetReadOnlyPath, ReadOnlyPath,
                          ReadWritePath, Shutdown, RetryTime, InternetReachability),
                         (), ())
};

}  // namespace game
