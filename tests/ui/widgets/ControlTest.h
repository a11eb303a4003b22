#pragma once

#include "collections/Singleton.h"
#include "platform/android/AndroidStandIn.h"
#include "support/LogCapture.h"
#include "support/WidgetTest.h"
#include "ui/UiTypes.h"

#include <gmock/gmock.h>

namespace game {

// Widgets on a screen, with the game's controls known to templates and a phone that takes what is typed.
class ControlTest : public support::WidgetTest {
protected:
    ControlTest() {
        AddUiTypes();
        InstallAndroidStandIn();
    }
    ~ControlTest() override {
        EndEngine();
        Singletons::EndAll();
    }

    support::LogCapture log;
};

}  // namespace game
