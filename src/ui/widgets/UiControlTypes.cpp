#include "engine/core/types/TypeOf.h"
#include "ui/UiTypes.h"
#include "ui/widgets/ArtStandardUtil.h"
#include "ui/widgets/GreyLook.h"
#include "ui/widgets/Indicator.h"
#include "ui/widgets/PinchZoomComponent.h"
#include "ui/widgets/buttons/BaseComButton.h"
#include "ui/widgets/buttons/LabelSpriteComponent.h"
#include "ui/widgets/buttons/SmallControls.h"
#include "ui/widgets/buttons/Tabs.h"
#include "ui/widgets/canvas/ButtonScale1.h"
#include "ui/widgets/canvas/EventTriggerListener.h"
#include "ui/widgets/canvas/GameButton.h"
#include "ui/widgets/canvas/UIButton.h"
#include "ui/widgets/labels/LabelKeys.h"
#include "ui/widgets/labels/TextFitting.h"
#include "ui/widgets/sprites/AtlasMeshes.h"
#include "ui/widgets/sprites/AtlasNameConst.h"
#include "ui/widgets/sprites/MultipleAtlasSpriteWrapper.h"
#include "ui/widgets/sprites/UIStarSprite.h"

namespace game {

void AddUiControlTypes() {
    using engine::Types;
    Types::Add<ArtStandardUtil, ButtonColor, ButtonLayoutSetting, EasyGray, EasyGray::Node, PinchZoomComponent>();
    Types::Add<Indicator, IndicatorView, IndicatorCircle, IndicatorVO, INDICATOR_POS>();

    Types::Add<BaseComButton, ComButtonStyle, ComButtonColor, LabelSpriteComponent, ScaledLabelSpriteComponent,
               ScaledFollowEffect, ButtonScale, UIButtonClick, CheckBox, ToggleVisibilityAssistant, ToggleRenderer>();
    Types::Add<TabComponent, BaseTabNewBehaviour, BaseTabNew, BaseTabNewItem, BaseTabNewData, BaseTabNewAndInt,
               BaseTitle>();
    Types::Add<Pylon::UGUIEX::UIButton, GameButton, EventTriggerListener, ButtonScale1>();

    Types::Add<UIStringBuilderNoWrapLabel, UIStringBuilderNoWrapLabel::Modifier, LabelSpriteCentering,
               UpdateAnchorsWhenTextChange, PvpPlayerInfoAutoSize>();
    Types::Add<LabelLanguage, LabelKeySetter, GuideLanguageLabels, GuideLanguageLabels::GuideLabelParam,
               LanguageInEditor, SelectLanguageComponent>();
    Types::Add<PropertyLabel, Property2ValLabel, PropertyProgressLabel, IconPropertyLabel, IconProperty2ValLabel,
               ProgressComponent, IconProgressComponent, ProgressWithSBLabelComponent, RedPoint>();

    Types::Add<AtlasNameConst, UIAtlasSpriteInfoCollector, MultipleAtlasSpriteWrapper, SingleUISpriteRenderer,
               UIAtlasWithMeshRenderer, UIStarSprite>();
}

}  // namespace game
