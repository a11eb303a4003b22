#pragma once

#include "platform/android/AndroidCall.h"
#include "platform/video/JovVideoPlayer.h"

namespace game::Plugins::JovVideoPlayer {

// What the Android side's player can call.
struct JovGameCallFun {
    void onPlayVideoFinish(const std::string& skip) const;

    Ref<JovVideoPlayerAPI> videoPlayerApi;  // may be null
};

// The object through which the Android side calls back, on its own thread: callVoidFun or callStringFun, each with the
// name of a function and at most one text. Only the exported functions can be reached; any other name is logged.
class NativeCallbackProxyImpl {
public:
    static constexpr std::string_view interfaceName = "com.nirl.video.comm.RezareFunCall";

    static android::Handle Make(Ref<JovVideoPlayerAPI> api);
};

}  // namespace game::Plugins::JovVideoPlayer
