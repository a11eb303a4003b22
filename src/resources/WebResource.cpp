#include "resources/WebResource.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Texture.h"
#include "engine/scene/World.h"

namespace game {

namespace {

constexpr float stallSeconds = 15;

}  // namespace

void WebResource::OnLoadAsync() {
    if (_request) return;
    if (!Name.starts_with("http://") && !Name.starts_with("https://")) return OnAsyncLoadComplete(nullptr);

    _request = engine::WebRequest::Get(Name);
    _request->stallTimeout = stallSeconds;
    _request->Send([self = Weak<WebResource>(this)](engine::WebRequest&) {
        if (!self) return;
        const auto reply = std::exchange(self->_request, nullptr);
        self->OnAsyncLoadComplete(self->Decode(*reply));
    });
}

void WebResource::OnUnload() {
    engine::World::Destroy(Asset);
}

engine::EngineObject* WebResource::Decode(const engine::WebRequest& reply) const {
    if (reply.Result() != engine::WebResult::Success) return nullptr;
    if (ResType == ResourceType::TextAsset)
        return engine::Assets::Make<engine::TextAsset>(engine::ToBytes(reply.Body()));
    return ResType == ResourceType::Texture ? reply.Picture() : nullptr;
}

}  // namespace game
