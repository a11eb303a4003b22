#pragma once

#include "engine/scene/SceneObject.h"
#include "map/units/story/StoryListener.h"

// The clips that put text on the screen, by way of StoryScripts.

namespace game {

// What a bubble shows.
struct TimelineDialogContext : Object {
    std::string dialogContent;
    Weak<Transform> followParent;
    Vector3 offsetPos;
};
BOOST_DESCRIBE_STRUCT(TimelineDialogContext, (), (dialogContent, followParent, offsetPos))

// A bubble as a clip states it.
struct AuthoredBubble {
    std::string followObj;  // as the director resolves it
    std::string dialogContent;
    Vector3 offsetPos;
};
BOOST_DESCRIBE_STRUCT(AuthoredBubble, (), (followObj, dialogContent, offsetPos))

// And as a behaviour shows it.
struct ResolvedBubble {
    void ResolveBubble(const AuthoredBubble& authored, const engine::Director& player);

    Weak<SceneObject> followObj;
    Ref<TimelineDialogContext> dialogContext;
};
BOOST_DESCRIBE_STRUCT(ResolvedBubble, (), (followObj, dialogContext))

// ---- Dialogues

struct DialogSettings {
    enum class EndType { NoticeLoop, During };
    BOOST_DESCRIBE_NESTED_ENUM(EndType, NoticeLoop, During)

    int talkGroup = 0;                      // of StoryDialogueMeta
    EndType endType = EndType::NoticeLoop;  // which tells the cycle track these two
    std::string eventParam;
    bool jumpTime = true;
    bool onBubble = false;
    float stepDuringTime = 0;
    bool pauseTimeline = false;  // each line waits for the player, and the guide is told to pause meanwhile
};
BOOST_DESCRIBE_STRUCT(DialogSettings, (),
                      (talkGroup, endType, eventParam, jumpTime, onBubble, stepDuringTime, pauseTimeline))

// Starts its dialogue when the clip is first reached. The scripts end it, whenever; what is still open when the graph
// goes is cleared.
class DialogBehaviour : public engine::Playable, public DialogSettings, public ResolvedBubble {
public:
    void OnBehaviourBegin();
    void ShowDialog(int groupId, std::function<void()> callback);
    void EndDialog();

private:
    void OnPlay() override;
    void OnGraphDestroyed() override;

    bool _begun = false, _dialogShown = false, _bubbleShown = false;
    bool _opening = false, _endedWhileOpening = false;

    BOOST_DESCRIBE_CLASS(DialogBehaviour, (engine::Playable, DialogSettings, ResolvedBubble),
                         (OnBehaviourBegin, ShowDialog, EndDialog), (), ())
};

class DialogClip : public engine::ClipAsset, public DialogSettings, public AuthoredBubble {
    Ref<engine::Playable> CreateBehaviour(engine::Director& director) override;

    BOOST_DESCRIBE_CLASS(DialogClip, (engine::ClipAsset, DialogSettings, AuthoredBubble), (), (), ())
};

class DialogTrack : public engine::Track {
    BOOST_DESCRIBE_CLASS(DialogTrack, (engine::Track), (), (), ())
};

// ---- Bubbles

struct BubbleSettings {
    enum class ExitWay { Normal, InterruptEvent };
    BOOST_DESCRIBE_NESTED_ENUM(ExitWay, Normal, InterruptEvent)

    ExitWay exitWay = ExitWay::Normal;
    std::string eventName;
};
BOOST_DESCRIBE_STRUCT(BubbleSettings, (), (exitWay, eventName))

// Shows its bubble once: until the clip is left, or after that until "CycleFrameEvent" names its event.
class BubbleBehaviour : public StoryListener, public BubbleSettings, public ResolvedBubble {
public:
    BubbleBehaviour() : StoryListener(StoryEvents::cycleFrame) {}

    void OnBehaviourBegin() const;
    void OnBehaviourEnd();

private:
    void OnPlay() override;
    void OnPause(bool stillPlaying) override;
    void Hear(const Value& body) override;

    bool _begun = false, _ended = false;

    BOOST_DESCRIBE_CLASS(BubbleBehaviour, (StoryListener, BubbleSettings, ResolvedBubble),
                         (OnBehaviourBegin, OnBehaviourEnd), (), ())
};

class BubbleClip : public engine::ClipAsset, public BubbleSettings, public AuthoredBubble {
    Ref<engine::Playable> CreateBehaviour(engine::Director& director) override;

    BOOST_DESCRIBE_CLASS(BubbleClip, (engine::ClipAsset, BubbleSettings, AuthoredBubble), (), (), ())
};

class BubbleTrack : public engine::Track {
    BOOST_DESCRIBE_CLASS(BubbleTrack, (engine::Track), (), (), ())
};

// Shows its bubble whenever the clip plays.
class TimelineDialogPlayableBehaviour : public engine::Playable, public ResolvedBubble {
public:
    bool playStart = false;

private:
    void OnPlay() override;
    void OnPause(bool) override;

    BOOST_DESCRIBE_CLASS(TimelineDialogPlayableBehaviour, (engine::Playable, ResolvedBubble), (playStart), (), ())
};

class TimelineDialogAsset : public engine::ClipAsset, public AuthoredBubble {
    Ref<engine::Playable> CreateBehaviour(engine::Director& director) override;

    BOOST_DESCRIBE_CLASS(TimelineDialogAsset, (engine::ClipAsset, AuthoredBubble), (), (), ())
};

}  // namespace game
