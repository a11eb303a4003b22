#include "engine/canvas/RectTransform.h"
#include "engine/core/TypeOf.h"
#include "engine/render/ParticleSystem.h"
#include "engine/widgets/WidgetRoot.h"
#include "engine/widgets/controls/Button.h"
#include "engine/widgets/controls/Toggle.h"
#include "engine/widgets/layout/Table.h"
#include "engine/widgets/scrolling/ScrollView.h"
#include "ui/UiTypes.h"
#include "ui/util/FitWidget.h"
#include "ui/util/LayoutComponents.h"
#include "ui/util/UITools.h"
#include "ui/util/UIUtil.h"
#include "ui/util/UiUtils.h"

namespace game {

void AddUiUtilTypes() {
    using engine::Types;
    Types::Add<UIUtil, UITools, UiUtils, UIUpdateEventListener, ETC1TextureInfo>();
    Types::Add<GameDef, FitWidget, WidthTarget, HeightTarget>();
    Types::Add<GridLayoutContent, TableLayoutContent, UpdateParentGridOrTable, EasyWidgetDepthHelper,
               EasyWidgetDepthHelper::WidgetDepth, ReportLayout, UIPanelDepthEdit>();
}

}  // namespace game
