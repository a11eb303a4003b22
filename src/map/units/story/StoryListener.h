#pragma once

#include "engine/notify/Notification.h"
#include "engine/timeline/TimelineAsset.h"
#include "foundation/Engine.h"

namespace engine {
class Facade;
}

namespace game {

// What stories and scripts tell each other.
struct StoryEvents {
    static constexpr const char* loop = "TimelineLoopEvent";      // its body names a section: see LoopTracks.h
    static constexpr const char* cycleFrame = "CycleFrameEvent";  // its body is the name of a marker or an event
    static constexpr const char* pauseGuide = "PAUSE_GUIDE_DIALOG";
    static constexpr const char* resumeGuide = "RESUME_GUIDE_DIALOG";
    static constexpr const char* buttonPressed = "WAIT_FOR_TIMELINE_BUTTON_END";

    static void Send(const char* name, const Value& body = {});
};

// A playable that hears one notification, from Listen until its graph is destroyed. Main thread only.
class StoryListener : public engine::Playable {
public:
    ~StoryListener() override { StopListening(); }

    void ExecuteCommand(engine::Notification& note);  // other names are ignored

protected:
    explicit StoryListener(const char* event) : _event(event) {}

    void Listen();
    virtual void Hear(const Value& body) = 0;
    void OnGraphDestroyed() override { StopListening(); }

private:
    void StopListening();

    const char* _event;
    Weak<engine::Facade> _facade;  // while it listens

    BOOST_DESCRIBE_CLASS(StoryListener, (engine::Playable), (ExecuteCommand), (), ())
};

}  // namespace game
