#pragma once

#include "collections/ILDictionary.h"
#include "engine/scene/Transform.h"
#include "foundation/Engine.h"

namespace game {

enum class FogObjectType {
    Invalid = -1,
    FullAndOpaque,
    SingleBorder,
    Revealed,
    RevealingFog,
    RevealDisplay,
    AreaTransparentDisplay,
    Preserve1,
    Preserve2,
    Preserve3,
    Preserve4,
    Preserve5,
    Preserve6,
    Preserve7,
};
BOOST_DESCRIBE_ENUM(FogObjectType, Invalid, FullAndOpaque, SingleBorder, Revealed, RevealingFog, RevealDisplay,
                    AreaTransparentDisplay, Preserve1, Preserve2, Preserve3, Preserve4, Preserve5, Preserve6, Preserve7)

// Which fog to show, and where.
class FogConfigVO : public Object {
public:
    static Ref<FogConfigVO> GetFogConfigs() { return MakeRef<FogConfigVO>(); }

    // They reset; the second also empties the list.
    static void Recycle(FogConfigVO* config);
    static void Recycle(std::vector<Ref<FogConfigVO>>& configs);

    void Reset();  // as new, but invalid, and the border's style stays

    // On that tile, under the container of a city.
    void PlaceInCity(int tileX, int tileY);

    Quaternion localRotation() const { return Quaternion::Euler(localRot); }
    void set_localRotation(Quaternion rotation) { localRot = rotation.Angles(); }

    FogObjectType fogObjectType = FogObjectType::FullAndOpaque;
    std::string areaID;

    Weak<Transform> parent;
    Vector3 localPosition, localRot, localScale = Vector3::One();
    Vector4 tiling;
    float revealDuration = 0;

    // A revealed area has one for each edge, by side; null while the edge has no style.
    ILDictionary<int, Ref<FogConfigVO>> borders;
    int8_t borderStyle = 0;
    int borderIndex = 0;

private:
    // clang-format off
    BOOST_DESCRIBE_CLASS(FogConfigVO, (),
                         (GetFogConfigs, (void (FogConfigVO*)) Recycle, (void (std::vector<Ref<FogConfigVO>>&)) Recycle,
                          Reset, localRotation, set_localRotation, fogObjectType, areaID, parent, localPosition,
                          localRot, localScale, tiling, revealDuration, borders, borderStyle, borderIndex),
                         (), ())
    // clang-format on
};

}  // namespace game
