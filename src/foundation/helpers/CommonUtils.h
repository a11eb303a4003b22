#pragma once

#include "engine/core/EngineObject.h"
#include "foundation/Engine.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace engine {
class Bundle;
class BundleManifest;
class Camera;
class Canvas;
class RectTransform;
class RenderTexture;
class Sprite;
class Texture2D;
struct Hit;
enum class TextureFormat;
}  // namespace engine

namespace game {

// An absolute address taken apart. What it lacks is empty.
struct Uri {
    std::string AbsoluteUri;  // the whole, normalised
    std::string Scheme;
    std::string Host;
    int Port = -1;  // the scheme's usual one when none is written; -1 when there is none
    std::string AbsolutePath;
    std::string Query;  // without the "?"
};
BOOST_DESCRIBE_STRUCT(Uri, (), (AbsoluteUri, Scheme, Host, Port, AbsolutePath, Query))

// Further everyday helpers, beside CommonUtil. Any thread.
class CommonUtils {
public:
    // Every occurrence; nothing for no text. An empty target is a std::invalid_argument.
    static std::optional<std::string> ReplaceStr(std::optional<std::string> str, std::string_view target,
                                                 std::string_view replacement);

    // Throws FormatError for what is no absolute address.
    static Uri GetSystemUri(const std::string& url);

    // Hashes on a pool thread and answers on the main thread in a later frame. Only the digest in lower case matches,
    // and nothing matches a file that can't be read.
    static void CheckFileMD5(std::string filePath, std::string md5, std::function<void(bool)> callBack);

    // The device's clock since the epoch, rounded.
    static int64_t GetTimeStamp(bool isSeconds = true);

    // Milliseconds since the system started; wraps.
    static int GetTickCount();

    // ---- Shortcuts over the engine. Main thread only. An object that is null or destroyed is a std::invalid_argument,
    // unless said otherwise.

    // The asset store owns what these make, until it is destroyed or unloaded.
    static engine::Sprite* CreateSprite(engine::Texture2D* tex, float pivotX, float pivotY);
    static engine::RenderTexture* CreateRenderTexture(int width, int height, int depth, bool useMipMap);
    static engine::RenderTexture* CreateDyanmicAtlasRenderTexture(int width, int height, int depth,
                                                                  engine::TextureFormat format);

    // Samples at each new pixel's lower left corner, not at its centre.
    static engine::Texture2D* ScaleTexture(engine::Texture2D* source, int targetWidth, int targetHeight);

    static engine::BundleManifest* LoadManifest(engine::Bundle* ab);  // null when it has none

    // Binds materials to the shaders that this build has under the same names: a material, that of a split-alpha
    // picture, or those of all renderers and canvas graphics on and below an object, and of its own MaterialPacks.
    static void ReplaceShaders(engine::EngineObject* asset);

    // What lies under the mouse; where nothing does, the distance is -1.
    static engine::Hit MousePhysicsHit(engine::Camera* camera);

    // In the rectangle's or canvas's own units; zero where the point doesn't meet its plane. The first takes the
    // mouse, and a camera that may be null. The others use the canvas's camera: `cam` has no effect.
    static Vector2 ScreenPosToCanvasPosition(engine::RectTransform* trans, engine::Camera* uiCamera);
    static Vector2 ScreenPosToCanvasPosition(engine::Canvas* parentCanvas, Vector2 screenPoint, engine::Camera* cam);
    static Vector2 WorldToCanvasPosition(engine::Canvas* parentCanvas, engine::Camera* worldcamera,
                                         Vector3 worldPosition);

    static void SetQualitySettingsLevel(int level);  // one that the device doesn't list is ignored

    // A drag on the canvas begins after 1 / value of an inch.
    static void SetPixelDragThreshold(float value);
    static void UpdatePixelDragThreshold() { SetPixelDragThreshold(40); }

    template <class... Args>
    static void EngineEvent_RemoveAllListeners(Event<Args...>& evt) {
        evt.Clear();
    }

    static void CollectGarbage();         // of the scripts, cycles included; at this frame's end
    [[noreturn]] static void QuitGame();  // at once, without shutdown

    BOOST_DESCRIBE_CLASS(CommonUtils, (),
                         (ReplaceStr, GetSystemUri, CheckFileMD5, GetTimeStamp, GetTickCount, CreateSprite,
                          CreateRenderTexture, CreateDyanmicAtlasRenderTexture, ScaleTexture, LoadManifest,
                          ReplaceShaders, MousePhysicsHit,
                          (Vector2(engine::RectTransform*, engine::Camera*))ScreenPosToCanvasPosition,
                          (Vector2(engine::Canvas*, Vector2, engine::Camera*))ScreenPosToCanvasPosition,
                          WorldToCanvasPosition, SetQualitySettingsLevel, SetPixelDragThreshold,
                          UpdatePixelDragThreshold, CollectGarbage, QuitGame),
                         (), ())
};

}  // namespace game
