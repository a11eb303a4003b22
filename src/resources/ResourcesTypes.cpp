#include "resources/ResourcesTypes.h"

#include "engine/assets/Asset.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/Material.h"
#include "engine/assets/Sprite.h"
#include "engine/assets/Texture.h"
#include "engine/core/types/TypeOf.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "net/http/WWWRequest.h"
#include "resources/ResourceFacade.h"
#include "resources/ResourceManager.h"
#include "resources/bundles/AssetBundleManager.h"
#include "resources/bundles/AssetList.h"
#include "resources/bundles/BundleShaderCollection.h"
#include "resources/caches/RefCacheFacade.h"
#include "resources/caches/ResourceReleaseFacade.h"
#include "resources/download/DownloadTypes.h"
#include "resources/loaders/AssetLoadController.h"
#include "resources/loaders/LocalAsyncTemplate.h"
#include "resources/loaders/MeshResources.h"
#include "resources/loaders/MultipleLoads.h"
#include "resources/loaders/ZResourceManager.h"
#include "resources/loaders/ZResourceManagerEx.h"

namespace game {

void AddResourcesTypes() {
    using engine::Types;
    AddDownloadTypes();
    Types::Add<ResourceType, ResourceStorageType, Resource, ResourceManager, IAsyncResourceRequest, ResProperty,
               ResList, ResourceFacade, ResourceFacadeSelfDriver, WWWResponse>();
    Types::Add<AssetNode, AssetList, AssetConfig, AssetBundleInfo, AssetBundleManager, BundleShaderCollection>();
    Types::Add<EngineObjectType, RefCacheFacade, CacheObjectNode, IResourceUnit, ResourceToken,
               ResourceReleaseFacade>();
    Types::Add<LocalAsyncTemplate, MultipleAsyncResLoadRequest, MultipleAsyncResLoadRequest::LoadResource,
               MultipleAsyncResourceLoadRequest, MultiLoadObjects, Pylon::CM::AssetLoadController, ZResourceManager,
               ZResourceManagerEx>();
    Types::Add<MeshRendererResourceCollector, MeshResourcePack, MeshResourcePackLoader,
               MeshResourcePackLoader::PackGroup, MeshResourceSetPack>();
}

}  // namespace game
