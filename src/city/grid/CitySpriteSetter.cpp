#include "city/grid/CitySpriteSetter.h"

#include "resources/ResourceFacade.h"

namespace game {

Ref<CitySpriteSetter> CitySpriteSetter::Make(Transform* parent, AdvancedEngineSpritePack* spritePack) {
    const auto setter = MakeRef<CitySpriteSetter>();
    setter->_spritePack = spritePack;
    if (setter->_spritePack) spritePack->transform->SetParent(parent, engine::Keep::WorldPose);
    return instance = setter;
}

SingleSpriteInfo* CitySpriteSetter::GetSprite(std::string_view spriteName, std::string_view fallbackName) const {
    if (!_spritePack) return nullptr;
    SingleSpriteInfo* sprite = _spritePack->GetSprite(spriteName);
    return sprite || fallbackName.empty() ? sprite : _spritePack->GetSprite(fallbackName);
}

engine::Material* CitySpriteSetter::GetSpriteMat(std::string_view spriteName) const {
    return _spritePack ? _spritePack->GetSpriteMat(spriteName) : nullptr;
}

void CitySpriteSetter::Dispose() {
    if (const auto pack = std::exchange(_spritePack, nullptr)) ResourceFacade::instance().Unload(pack->sceneObject);
}

}  // namespace game
