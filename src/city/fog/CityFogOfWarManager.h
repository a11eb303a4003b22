#pragma once

#include "city/fog/FogConfigVO.h"
#include "collections/Singleton.h"
#include "resources/loaders/MeshResources.h"

namespace game {

class IFogObject;

// Places in the fog's pack. A border's letters are the turns at its start and at its end: down, none or up.
BOOST_DEFINE_ENUM_CLASS(FogMeshType, MainMesh, BorderMeshDD, BorderMeshND, BorderMeshUD, BorderMeshDN, BorderMeshNN,
                        BorderMeshUN, BorderMeshDU, BorderMeshNU, BorderMeshUU, BorderFourEdged, BorderOutCity,
                        Preserve1, Preserve2, Preserve3, Preserve4, Preserve5, Preserve6, Preserve7)
BOOST_DEFINE_ENUM_CLASS(FogMatType, OpaqueFog, TransparentFogEdge, TransparentFogRevealer, TransparentFogFadeMat,
                        TransparentFogBorderFadeMat, TransparentDisplayFog, AreaTransparentFog, TransparentBuildingFog,
                        Preserve1, Preserve2, Preserve3, Preserve4, Preserve5, Preserve6, Preserve7)

// Makes the city's fog objects, and holds the pack of meshes and materials that they share.
class CityFogOfWarManager : public Object, public Singleton<CityFogOfWarManager> {
public:
    static CityFogOfWarManager& instance() { return Instance(); }

    void Initialize();  // once; the first request does it too
    bool initialized() const { return _initialized; }
    void LoadMeshAndMaterial();

    // Null for what the pack lacks.
    engine::Mesh* GetFogSharedMeshByType(FogMeshType meshType);
    engine::Material* GetFogSharedMaterialByType(FogMatType matType);

    // Null, and a logged error, for a type that shows nothing.
    Ref<IFogObject> CreateFogObject(FogObjectType fogType) const;

    void Dispose();

private:
    friend Singleton;

    CityFogOfWarManager() = default;

    bool _initialized = false;
    Weak<MeshResourceSetPack> _fogMatPack;

    BOOST_DESCRIBE_CLASS(CityFogOfWarManager, (),
                         (instance, Initialize, initialized, LoadMeshAndMaterial, GetFogSharedMeshByType,
                          GetFogSharedMaterialByType, CreateFogObject, Dispose),
                         (), ())
};

}  // namespace game
