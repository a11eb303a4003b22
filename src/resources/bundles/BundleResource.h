#pragma once

#include "resources/Resource.h"

namespace game {

// The main asset of a bundle. Its references count on that bundle and on all that it needs.
//
// A synchronous load of a name with "AllShaders" in it warms up the bundle's shaders instead, and never ends as loaded.
class BundleResource final : public Resource {
public:
    static constexpr std::string_view PROJECT_DYNAMIC_RESOURCE_ROOT = "Assets/BundleResources/Bundle_A/";

    BundleResource(std::string name, ResourceType type);

    // The bundle's id: the name's last part with the kind's extension. A name that leaves the root is kept whole, so
    // that it finds no bundle.
    const std::string& GetPathID() const { return _pathId; }

    void LoadAllShader() const;

private:
    void OnReference() override;
    void OnUnreference() override;
    void OnLoad() override;
    void OnLoadAsync() override;
    void OnLoadOptimize() override;
    void OnAfterUnload() override;

    engine::EngineObject* Checked(engine::EngineObject* asset) const;

    const std::string _pathId;
    Subscription _assetRequest;
};

}  // namespace game
