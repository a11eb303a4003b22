#pragma once

#include "engine/scene/Component.h"
#include "foundation/Engine.h"

namespace game {

// The design size of the older screens, and the screen in its units: as high, or else as wide, as the design.
class GameDef {
public:
    static int GetRealScreenWidth();
    static int GetRealScreenHeight();

    static inline int DesignScreenWidth = 1334, DesignScreenHeight = 750;
    static inline int ActiveScreenWidth = 1334, ActiveScreenHeight = 750;
    static inline bool debugModeRuntime = false;

private:
    BOOST_DESCRIBE_CLASS(GameDef, (),
                         (GetRealScreenWidth, GetRealScreenHeight, DesignScreenWidth, DesignScreenHeight,
                          ActiveScreenWidth, ActiveScreenHeight, debugModeRuntime),
                         (), ())
};

// "UIRoot" is the design area, in the middle of the screen.
BOOST_DEFINE_ENUM_CLASS(WidthTarget, LeftScreen, LeftUIRoot, Center, RightScreen, RightUIRoot)
BOOST_DEFINE_ENUM_CLASS(HeightTarget, BottomScreen, Center, TopScreen)

// Ties each edge of the widget beside it to an edge or the middle of the screen, in GameDef's units. The widget has its
// pivot in the middle, and no anchors. What can't be done is a logged error.
class FitWidget : public Component {
public:
    void RefreshUI();  // runs by itself when the component is created

    WidthTarget LeftTarget = WidthTarget::LeftScreen, RightTarget = WidthTarget::LeftScreen;
    HeightTarget BottomTarget = HeightTarget::BottomScreen, TopTarget = HeightTarget::BottomScreen;
    int LeftAdd = 0, RightAdd = 0, BottomAdd = 0, TopAdd = 0;

private:
    void OnCreated() override { RefreshUI(); }

    BOOST_DESCRIBE_CLASS(FitWidget, (Component),
                         (RefreshUI, LeftTarget, RightTarget, BottomTarget, TopTarget, LeftAdd, RightAdd, BottomAdd,
                          TopAdd),
                         (), ())
};

}  // namespace game
