#include "engine/core/types/TypeOf.h"
#include "ui/UiTypes.h"
#include "ui/views/BaseScriptItemRendererView.h"
#include "ui/views/BehaviourSkin.h"
#include "ui/views/SmallComponents.h"

namespace game {

void AddUiViewTypes() {
    using engine::Types;
    Types::Add<ScriptViewSkin, AdvancedScriptViewSkin, ExportType, SkinPropertyBase, SkinSingleProperty,
               SkinMultipleProperty, SkinSingleIntProperty, SkinSingleFloatProperty, SkinSingleBoolProperty,
               SkinSingleStringProperty, SkinSingleColorProperty>();
    Types::Add<SkinHolder, SkinUser, BaseScriptView, BaseScriptItemRendererView, MainGenericItemRendererFactory>();
    Types::Add<BehaviourSkin, BehaviourSkin::Data>();
    Types::Add<CoordinateLabelEventGenerator, ItemUsePost, ParticleAdapter, UIGeneralSpriteName>();
}

}  // namespace game
