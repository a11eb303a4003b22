#pragma once

#include "engine/web/WebRequest.h"
#include "resources/Resource.h"

namespace game {

// A text or a texture at an http or https address. Any other kind or address fails, and so does a synchronous load.
class WebResource final : public Resource {
public:
    WebResource(std::string address, ResourceType type)
        : Resource(std::move(address), type, ResourceStorageType::Web) {}

private:
    void OnLoadAsync() override;
    void OnUnload() override;

    engine::EngineObject* Decode(const engine::WebRequest& reply) const;

    Ref<engine::WebRequest> _request;
};

}  // namespace game
