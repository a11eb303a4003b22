#pragma once

#include "resources/Resource.h"

namespace game {

// An asset of the packaged folder. Every kind of load ends inside the call.
class LocalResource final : public Resource {
public:
    LocalResource(std::string name, ResourceType type) : Resource(std::move(name), type, ResourceStorageType::Local) {}

private:
    void OnLoad() override { OnLoadComplete(Fetch()); }
    void OnLoadAsync() override { OnAsyncLoadComplete(Fetch()); }
    void OnUnload() override;

    engine::EngineObject* Fetch() const;
};

}  // namespace game
