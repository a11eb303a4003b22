#pragma once

#include "engine/core/Describe.h"

namespace game {

// The build switches, as the device build has them. Functions, since scripts ask too.
class MacroDefinition {
public:
    static constexpr bool ENGINE_ANDROID() { return true; }
    static constexpr bool ENGINE_IOS() { return false; }
    static constexpr bool ENGINE_EDITOR() { return false; }
    static constexpr bool ENGINE_EDITOR_WIN() { return false; }
    static constexpr bool ENGINE_EDITOR_OSX() { return false; }
    static constexpr bool DOWNLOAD_AB() { return false; }
    static constexpr bool RES_FROM_AB() { return false; }
    static constexpr bool SCRIPT_FROM_AB() { return false; }
    static constexpr bool USE_HOTFIX_DLL() { return false; }

    BOOST_DESCRIBE_CLASS(MacroDefinition, (),
                         (ENGINE_ANDROID, ENGINE_IOS, ENGINE_EDITOR, ENGINE_EDITOR_WIN, ENGINE_EDITOR_OSX, DOWNLOAD_AB,
                          RES_FROM_AB, SCRIPT_FROM_AB, USE_HOTFIX_DLL),
                         (), ())
};

}  // namespace game
