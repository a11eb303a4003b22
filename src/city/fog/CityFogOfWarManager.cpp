/*
 * Hands out the fog's shared meshes and materials and makes fog objects by type. The pack is
 * loaded at the first request for a mesh or material, and its entries are found by the position of
 * the enumerator. Making a fog object doesn't touch the pack. Dispose unloads it and clears the
 * flag, after which the next request loads it again.
 */
#include "city/fog/CityFogOfWarManager.h"

#include "city/fog/FogObjects.h"
#include "city/grid/LocalProjectAssetPath.h"
#include "engine/core/Log.h"
#include "resources/ResourceFacade.h"

namespace game {
namespace {

// The enumerator's value is the index, so the enum and the pack's lists must keep the same order:
// TransparentFogEdge is 1 and takes the second material. An index past the end gives null.
template <class T>
T* PackEntry(const std::vector<Weak<T>>& entries, auto type) {
    const auto index = static_cast<size_t>(type);
    return index < entries.size() ? entries[index].Get() : nullptr;
}

}  // namespace

void CityFogOfWarManager::Initialize() {
    // The flag is set before the load, so a failed load is not tried again by later requests; they
    // return null until Dispose clears the flag or LoadMeshAndMaterial is called directly.
    if (!std::exchange(_initialized, true)) LoadMeshAndMaterial();
}

void CityFogOfWarManager::LoadMeshAndMaterial() {
    // An asset of another type leaves the pack null, just as a missing one does.
    _fogMatPack = dynamic_cast<MeshResourceSetPack*>(
        ResourceFacade::instance().LoadObject(LocalProjectAssetPath::Others::CITY_FOG_MAT_PACK, ResourceType::Other));
}

engine::Mesh* CityFogOfWarManager::GetFogSharedMeshByType(FogMeshType meshType) {
    Initialize();
    return _fogMatPack ? PackEntry(_fogMatPack->meshes, meshType) : nullptr;
}

engine::Material* CityFogOfWarManager::GetFogSharedMaterialByType(FogMatType matType) {
    Initialize();
    return _fogMatPack ? PackEntry(_fogMatPack->materials, matType) : nullptr;
}

Ref<IFogObject> CityFogOfWarManager::CreateFogObject(FogObjectType fogType) const {
    using Look = AbstractFogObject::Look;
    // Four types share one class and differ only in their look; Revealed is the one that names no
    // material.
    switch (fogType) {
        case FogObjectType::FullAndOpaque:
            return MakeRef<AbstractFogObject>(Look{fogType, "OpaqueFog", FogMatType::OpaqueFog});
        case FogObjectType::AreaTransparentDisplay:
            return MakeRef<AbstractFogObject>(Look{fogType, "AreaTransparent", FogMatType::AreaTransparentFog});
        case FogObjectType::SingleBorder:
            return MakeRef<AbstractFogObject>(Look{fogType, "BorderFog", FogMatType::TransparentFogEdge});
        case FogObjectType::Revealed:
            return MakeRef<AbstractFogObject>(Look{fogType, "BorderCombinedFog", std::nullopt});
        case FogObjectType::RevealDisplay: return MakeRef<RevealDisplayFog>();
        case FogObjectType::RevealingFog: return MakeRef<AreaRevealingFogObject>();
        default: engine::Log::Error(dictionary_detail::TextOf(fogType)); return nullptr;
    }
}

void CityFogOfWarManager::Dispose() {
    // Meshes and materials handed out earlier belong to the pack that is unloaded here, so their
    // users should be finished with them.
    _initialized = false;
    if (const auto pack = std::exchange(_fogMatPack, nullptr)) ResourceFacade::instance().Unload(pack);
}

}  // namespace game
