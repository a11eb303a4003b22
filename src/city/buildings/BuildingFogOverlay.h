#pragma once

#include "engine/render/renderers/SpriteRenderer.h"
#include "map/framework/pools/SpritePacks.h"

namespace game {

class MapLandVO;

// A copy of a building's sprite with the fog's material, which lies over it while its area is locked.
class BuildingFogOverlay {
public:
    static bool IsInFog(const MapLandVO& land);

    // By how many areas the land's own comes after the one unlocked last; 1 where the tables don't say.
    static float StrengthAt(const MapLandVO* land);

    // Makes the copy where there is none, as a child of the building.
    void Show(const engine::SpriteRenderer& building, const SingleSpriteInfo& look);
    void Hide() const;
    void Unload();

    void SetStrength(float strength);  // nothing until an area has been unlocked
    float alpha() const { return _alpha; }
    void set_alpha(float alpha);

    engine::SpriteRenderer* renderer() const { return _renderer; }

private:
    void Make(const engine::SpriteRenderer& building);
    void FollowCity();

    Weak<engine::SpriteRenderer> _renderer;
    Ref<engine::Material> _material;
    float _alpha = 0;

    // As they were written last.
    std::optional<float> _strength;
    std::optional<Vector2> _cityOffset;
};

}  // namespace game
