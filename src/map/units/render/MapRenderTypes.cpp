#include "engine/core/types/TypeOf.h"
#include "map/units/MapUnitTypes.h"
#include "map/units/render/GlobalShadow.h"
#include "map/units/render/MaterialComponents.h"
#include "map/units/render/RenderFeatures.h"
#include "map/units/render/SceneSetters.h"
#include "map/units/render/SmallEffects.h"

namespace game {

void AddMapRenderTypes() {
    using engine::Types;
    Types::Add<NormalRendererColorAdjustor, BatchRendererScriptableAdjustColor, ModelMaterialReplaceComponent,
               ModelMaterialReplaceComponent::ModelRendererGroup, MaterialFloatParamDriver, MaterialLOD, Wave, Water,
               SpriteTwinkleComponent, ETC1InfoSetter>();
    Types::Add<LightmapAutoSetter, ModifyLightmapping, RendererLightmapParamSetter, RuntimeObjectCreator,
               RuntimeStaticBatch, TransparentRendererOrderAdjustor, ShadersRef, ShaderAssetReference,
               TreeSpriteReplace>();
    Types::Add<FlyDropResource, ParMove, ShakeEffect, TeleportEffectController, WorkerWorkKit, CustomSmoothFollow,
               Rotato_OBJ, Rotate>();
    Types::Add<GlobalShadow, SceneShadowCamProfile, ShadowLevel, SceneType>();
    Types::Add<RedrawPass, CustomOutlineFeature, CustomOutlineFeature::OutlinePassSetting,
               CustomOutlineFeature::CustomOutlineRenderPass, CustomEveryThingFeature, EveryThingPassSetting,
               CustomEveryThingRenderPass, GrabPassFeature, GrabPassSetting, GrabPass, CustomRadialBlur>();
}

}  // namespace game
