#pragma once

#include "collections/ResetAtEnd.h"
#include "engine/scene/Component.h"
#include "map/units/instancing/GPUInstanceRendererAsset.h"

namespace game {

BOOST_DEFINE_ENUM_CLASS(RendererSupportStatus, Support, NotSupport, Disable, Exception)

// Knows the instanced models by name, loads each on first use and draws their figures after the frame's updates. There
// is one, kept across scenes; make it once the tables are loaded. Main thread only.
class GPUInstanceGlobalRenderer : public Component {
public:
    static GPUInstanceGlobalRenderer* Instance() { return _instance; }
    static bool DebugMode() { return _instance && _instance->debugMode; }

    // With any other than Support nothing is drawn, and no empty group goes.
    static RendererSupportStatus SupportStatus() { return _supportStatus; }
    static void set_SupportStatus(RendererSupportStatus status);

    // Once, at its start: LoadMeta and the device's status in meta mode, and Setup.
    void Init();
    bool LoadMeta();  // false, with the status Exception, when one of its two tables is empty

    // A later path replaces that of the same name, in any case. Setup makes them known.
    void RegisterInstanceAssets(std::string key, std::string bundlePath);
    void Setup();

    // By its exact name. Null also when its path holds no such asset.
    GPUInstanceRendererAsset* TryGetRendererAssetByName(std::string_view assetName);

    void Reset();  // disposes of all groups, and unloads their assets

    static void OutputLog(std::string_view text);
    static void OutputError(std::string_view text);
    std::string Description() const;

    bool debugMode = false;
    bool metaMode = true;

protected:
    void OnCreated() override;
    void OnStarted() override { Init(); }
    void OnDestroyed() override { Reset(); }

private:
    struct RendererAssetItem : Object {
        void StartLoadAsset();
        void Unload();

        std::string assetName, bundleName;
        Weak<GPUInstanceRendererAsset> asset;
        Weak<engine::EngineObject> obj;
    };

    void OnAfterFrame() override;
    RendererAssetItem* ItemNamed(std::string_view assetName) const;

    static inline RendererSupportStatus _supportStatus = RendererSupportStatus::Support;
    static inline Weak<GPUInstanceGlobalRenderer> _instance;
    static inline const ResetAtEnd _reset{_supportStatus};

    bool _inited = false;
    std::vector<std::pair<std::string, std::string>> _registered;  // names and paths
    std::vector<Ref<RendererAssetItem>> _rendererAssets;

    BOOST_DESCRIBE_CLASS(GPUInstanceGlobalRenderer, (Component),
                         (Instance, DebugMode, SupportStatus, set_SupportStatus, Init, LoadMeta, RegisterInstanceAssets,
                          Setup, TryGetRendererAssetByName, Reset, OutputLog, OutputError, Description, debugMode,
                          metaMode),
                         (), ())
};

}  // namespace game
