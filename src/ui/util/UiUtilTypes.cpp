#include "engine/canvas/RectTransform.h"
#include "engine/core/types/TypeOf.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "engine/widgets/WidgetRoot.h"
#include "engine/widgets/controls/Button.h"
#include "engine/widgets/controls/Toggle.h"
#include "engine/widgets/layout/Table.h"
#include "engine/widgets/scrolling/ScrollView.h"
#include "ui/UiTypes.h"
#include "ui/util/CompentTool.h"
#include "ui/util/ExKitMath.h"
#include "ui/util/FitWidget.h"
#include "ui/util/LayoutComponents.h"
#include "ui/util/TimedComponents.h"
#include "ui/util/UIMask.h"
#include "ui/util/UITools.h"
#include "ui/util/UIUtil.h"
#include "ui/util/UiUtils.h"
#include "ui/util/pictures/AsyncTexture.h"
#include "ui/util/pictures/Backgrounds.h"
#include "ui/util/pictures/ShownAssets.h"
#include "ui/util/pictures/WebTexture.h"

namespace game {

void AddUiUtilTypes() {
    using engine::Types;
    Types::Add<UIUtil, UITools, UiUtils, UIUpdateEventListener, ETC1TextureInfo, ShownAssets>();
    Types::Add<ExKitMath, CompentTool, SkeletonUtils, AsyncTexture, AsyncEtc1Texture, WebTexture, UIMask>();
    Types::Add<FullScreenBackground, CommonBgComponent, BlurBgComponent, BlurType>();
    Types::Add<AutoHide, AutoDestroy, Delete, DelayShow, DelayShowTargetSceneObject>();
    Types::Add<GameDef, FitWidget, WidthTarget, HeightTarget>();
    Types::Add<GridLayoutContent, TableLayoutContent, UpdateParentGridOrTable, EasyWidgetDepthHelper,
               EasyWidgetDepthHelper::WidgetDepth, ReportLayout, UIPanelDepthEdit>();
}

}  // namespace game
