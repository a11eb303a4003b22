#include "engine/widgets/WidgetTypes.h"

#include "engine/core/types/TypeOf.h"
#include "engine/widgets/WidgetListener.h"
#include "engine/widgets/WidgetRoot.h"
#include "engine/widgets/controls/Button.h"
#include "engine/widgets/controls/InputField.h"
#include "engine/widgets/controls/KeyNavigation.h"
#include "engine/widgets/controls/Toggle.h"
#include "engine/widgets/layout/Envelope.h"
#include "engine/widgets/layout/Grid.h"
#include "engine/widgets/layout/Table.h"
#include "engine/widgets/layout/WrapContent.h"
#include "engine/widgets/pictures/AtlasHolder.h"
#include "engine/widgets/pictures/TextureWidget.h"
#include "engine/widgets/scrolling/CenterOnChild.h"
#include "engine/widgets/scrolling/ScrollView.h"
#include "engine/widgets/scrolling/Springs.h"
#include "engine/widgets/tweens/WidgetTweens.h"

namespace engine {

void AddWidgetTypes() {
    Types::Add<WidgetRoot, WidgetRect, Side, AnchorUpdate, AnchorPoint, Anchors, Widget, Pivot, KeepAspect, Panel,
               Clipping, WidgetMath>();
    Types::Add<Label, Alignment, FontStyle, TextEffect, SymbolStyle, Overflow, SymbolSource>();
    Types::Add<PictureWidget, SpriteType, SpriteEffect, SpriteFlip, FillDirection, SpriteWidget, TextureWidget,
               SplitAlphaTexture, AtlasHolder>();
    Types::Add<WidgetEvents, WidgetTouch, ControlScheme, WidgetListener, KeyNavigation, WiredCall>();
    Types::Add<Button, ButtonState, Toggle, ProgressBar, BarDirection, Slider, ScrollBar, InputField, CharacterRule>();
    Types::Add<Container, ChildSorting, Grid, GridArrangement, Table, TableDirection, WrapContent, Envelope>();
    Types::Add<ScrollView, Movement, DragEffect, ShowBars, DragScrollView, Spring, SpringPosition, SpringPanel,
               CenterOnChild>();
    Types::Add<WidgetTween, TweenStyle, PositionTween, ScaleTween, RotationTween, AlphaTween, VolumeTween>();
}

}  // namespace engine
