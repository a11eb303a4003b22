#pragma once

#include "map/framework/pools/SpritePacks.h"

namespace game {

// Where all of the city looks its sprites up. Scripts make it, with the pack that they have loaded.
class CitySpriteSetter : public Object {
public:
    // It becomes the instance, and the pack goes under `parent`.
    static Ref<CitySpriteSetter> Make(Transform* parent, AdvancedEngineSpritePack* spritePack);
    static inline Ref<CitySpriteSetter> instance;

    // Null for what the pack lacks, and without a pack.
    SingleSpriteInfo* GetSprite(std::string_view spriteName, std::string_view fallbackName = {}) const;
    engine::Material* GetSpriteMat(std::string_view spriteName) const;

    void Dispose();  // releases the pack

private:
    Weak<AdvancedEngineSpritePack> _spritePack;

    BOOST_DESCRIBE_CLASS(CitySpriteSetter, (), (Make, instance, GetSprite, GetSpriteMat, Dispose), (), ())
};

}  // namespace game
