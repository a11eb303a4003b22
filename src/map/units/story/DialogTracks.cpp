/*
 * Shows dialogues and speech bubbles at moments of the time line, by way of StoryScripts. Making a
 * behaviour resolves the object to follow and fills the bubble's context; playing it opens the
 * dialogue or bubble. A dialogue ends through the callback given to the scripts, a bubble through
 * a pause or an event. Flags record what has begun and what is still open, so that repeated calls
 * do no harm and a destroyed graph can clear up.
 */
#include "map/units/story/DialogTracks.h"

#include "config/tables/story/DialogueTables.h"
#include "engine/timeline/Director.h"
#include "map/units/story/BehaviourOf.h"
#include "map/units/story/StoryScripts.h"

namespace game {

// Without an object to follow, the context still gets its text and offset, but no followParent.
void ResolvedBubble::ResolveBubble(const AuthoredBubble& authored, const engine::Director& player) {
    followObj = player.Resolve(authored.followObj);
    dialogContext = MakeRef<TimelineDialogContext>();
    dialogContext->dialogContent = authored.dialogContent;
    dialogContext->offsetPos = authored.offsetPos;
    if (followObj) dialogContext->followParent = followObj->transform.Get();
}

// ---- Dialogues

Ref<engine::Playable> DialogClip::CreateBehaviour(engine::Director& director) {
    const auto behaviour = BehaviourOf<DialogBehaviour, DialogSettings>(*this);
    if (onBubble) behaviour->ResolveBubble(*this, director);
    return behaviour;
}

void DialogBehaviour::OnPlay() {
    // The exchange returns the old value, so only the first OnPlay begins the dialogue.
    if (!std::exchange(_begun, true)) OnBehaviourBegin();
}

void DialogBehaviour::OnBehaviourBegin() {
    constexpr int opensTheDoor = 9100001, onlyShutsTheDoor = 9100003;
    const Ref<DialogBehaviour> self(this);
    // This group returns before any dialogue, bubble or pause, so there is no end to wait for
    // either. The other special group changes the door and then goes on as usual.
    if (talkGroup == onlyShutsTheDoor) return StoryScripts::ChangeCityDoor(0);
    if (talkGroup == opensTheDoor) StoryScripts::ChangeCityDoor(1);

    // An end that comes inside the call waits for the rest: else the guide would stay paused, and the bubble open.
    _opening = true;
    // The callback's reference keeps the behaviour alive until the scripts let go of it. If it
    // runs inside this call, it only sets _endedWhileOpening; the bubble is then shown, and
    // EndDialog below hides it and resumes the guide.
    ShowDialog(talkGroup, [self] {
        if (!self->_opening) return self->EndDialog();
        self->_endedWhileOpening = true;
    });
    _opening = false;
    if (onBubble) {
        _bubbleShown = true;
        StoryScripts::ShowBubble(followObj, dialogContext.Get());
    }
    if (std::exchange(_endedWhileOpening, false)) EndDialog();
}

void DialogBehaviour::ShowDialog(int groupId, std::function<void()> callback) {
    const auto queue = MakeRef<engine::List>();
    if (const auto lines = StoryDialogueMeta::GetGroupList(groupId); lines && !lines->empty()) {
        queue->items.emplace_back(MakeRef<engine::List>(std::vector<Value>(lines->begin(), lines->end())));
    }
    _dialogShown = true;
    // A step time is passed only when the time line runs on; a dialogue that pauses it gets none.
    StoryScripts::StartDialogue(queue, pauseTimeline ? std::nullopt : std::optional(stepDuringTime),
                                std::move(callback));
    if (pauseTimeline) StoryEvents::Send(StoryEvents::pauseGuide);
}

// Each flag falls before the calls that follow it, so if one of them destroys the graph,
// OnGraphDestroyed doesn't clear the same thing again. The local reference keeps this object alive
// until the guide is resumed.
void DialogBehaviour::EndDialog() {
    const Ref<DialogBehaviour> self(this);
    _dialogShown = false;
    if (endType == EndType::NoticeLoop) {
        StoryEvents::Send(StoryEvents::loop, MakeRef<engine::List>(std::vector<Value>{eventParam, jumpTime, self}));
    }
    if (onBubble) {
        _bubbleShown = false;
        StoryScripts::HideBubble(followObj);
    }
    if (pauseTimeline) StoryEvents::Send(StoryEvents::resumeGuide);
}

// Clears only what this behaviour still has open; after a regular end both flags are false, and a
// dialogue opened since by another stays.
void DialogBehaviour::OnGraphDestroyed() {
    if (_dialogShown) StoryScripts::ClearDialogue();
    if (_bubbleShown) StoryScripts::ClearBubbles();
}

// ---- Bubbles

Ref<engine::Playable> BubbleClip::CreateBehaviour(engine::Director& director) {
    const auto behaviour = BehaviourOf<BubbleBehaviour, BubbleSettings>(*this);
    behaviour->ResolveBubble(*this, director);
    return behaviour;
}

void BubbleBehaviour::OnPlay() {
    if (!std::exchange(_begun, true)) OnBehaviourBegin();
}

void BubbleBehaviour::OnBehaviourBegin() const {
    StoryScripts::ShowBubble(followObj, dialogContext.Get());
}

void BubbleBehaviour::OnPause(bool stillPlaying) {
    // A pause before the first play, or one with stillPlaying set, leaves the bubble alone; the
    // first real end counts, and later ones are ignored.
    if (_begun && !stillPlaying && !std::exchange(_ended, true)) OnBehaviourEnd();
}

// Normal hides the bubble at once, InterruptEvent leaves it up and starts listening; with another
// value it simply stays.
void BubbleBehaviour::OnBehaviourEnd() {
    if (exitWay == ExitWay::Normal) StoryScripts::HideBubble(followObj);
    if (exitWay == ExitWay::InterruptEvent) Listen();
}

// Any body other than eventName leaves the bubble up.
void BubbleBehaviour::Hear(const Value& body) {
    if (body == Value(eventName)) StoryScripts::HideBubble(followObj);
}

Ref<engine::Playable> TimelineDialogAsset::CreateBehaviour(engine::Director& director) {
    const auto behaviour = MakeRef<TimelineDialogPlayableBehaviour>();
    behaviour->ResolveBubble(*this, director);
    return behaviour;
}

// Has no guard for a single run, unlike BubbleBehaviour: each play shows the bubble again.
void TimelineDialogPlayableBehaviour::OnPlay() {
    playStart = true;
    StoryScripts::ShowBubble(followObj, dialogContext.Get());
}

// Hides on every kind of pause. playStart is never reset, so it only holds back pauses that come
// before the first play.
void TimelineDialogPlayableBehaviour::OnPause(bool) {
    if (playStart) StoryScripts::HideBubble(followObj);
}

}  // namespace game
