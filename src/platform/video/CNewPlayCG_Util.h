#pragma once

#include "platform/video/JovVideoPlayer.h"

namespace game {

// Plays the opening video with the Android side's player. Main thread only, except for onPlayVideoFinish.
class CNewPlayCG_Util : public Plugins::JovVideoPlayer::JovVideoPlayerAPI {
public:
    // A failure of the Android side reaches the caller.
    static void NewPlayCG_Start();

    // From another thread it waits for the main one.
    void onPlayVideoFinish(const std::string& skip) override;

    static void NewPlayCG_EndCallBack();
    static void BI_CallBackAtion(std::string_view skip, float playTime);

    // Called when the application pauses and resumes; there is nothing for them to do.
    static void OnPause() {}
    static void OnResume() {}

private:
    static inline float _startTime = 0;

    BOOST_DESCRIBE_CLASS(CNewPlayCG_Util, (Plugins::JovVideoPlayer::JovVideoPlayerAPI),
                         (NewPlayCG_Start, NewPlayCG_EndCallBack, BI_CallBackAtion, OnPause, OnResume), (), ())
};

}  // namespace game
