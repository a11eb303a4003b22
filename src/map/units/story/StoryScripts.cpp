/*
 * Passes the stories' requests to the scripts by class and method name. Most calls are sent and
 * forgotten, but a dialogue also takes a callback for its end, since the story waits for it. Start
 * makes sure that this end comes even if the script can't be started.
 */
#include "map/units/story/StoryScripts.h"

#include "engine/scene/SceneObject.h"
#include "foundation/scripting/HotFixUtilHelper.h"

namespace game {
namespace {

// Calls `action` once at most.
Value EndActionOf(std::function<void()> action) {
    if (!action) return {};
    // Copies of the callback share one action through the pointer, so whichever is called first
    // uses it up. It is emptied before the call, so an action that leads back here doesn't run
    // twice.
    return engine::Callback([action = std::make_shared<std::function<void()>>(std::move(action))](auto) {
        if (const auto end = std::exchange(*action, nullptr)) end();
        return Value();
    });
}

// The story waits for the end, so one that fails to start has ended.
void Start(ScriptCall method, std::initializer_list<Value> arguments, const Value& ended) {
    if (HotFixUtilHelper::Tell(method, arguments)) return;
    // Cleared before the end is reported, or a dialogue that the end itself opens would be wiped
    // out. If the script had already called the end before it failed, the second call does
    // nothing.
    StoryScripts::ClearDialogue();
    if (!ended.IsNone()) ended.As<engine::Callback>()({});
}

}  // namespace

void StoryScripts::StartTalk(int talkGroup, std::function<void()> ended) {
    // The script and Start get the same value, which is what keeps the end to a single call.
    const Value end = EndActionOf(std::move(ended));
    Start("DialogHelper::EasyStart", {talkGroup, end}, end);
}

void StoryScripts::StartDialogue(const Ref<engine::List>& queue, std::optional<float> stepTime,
                                 std::function<void()> ended) {
    const Value step = stepTime ? Value(*stepTime) : Value(-1);  // the script tells them apart by their kind
    const Value end = EndActionOf(std::move(ended));
    Start("DialogHelper::StartAuto", {queue, step, end, true}, end);
}

void StoryScripts::ClearDialogue() {
    HotFixUtilHelper::Tell("DialogHelper::ClearDialog");
}

void StoryScripts::ShowBubble(SceneObject* follow, Object* dialogContext) {
    HotFixUtilHelper::Tell("TimelineDialogFactory::ShowDialog", {Value(follow), Value(dialogContext)});
}

void StoryScripts::HideBubble(SceneObject* follow) {
    HotFixUtilHelper::Tell("TimelineDialogFactory::HideDialog", {Value(follow)});
}

void StoryScripts::ClearBubbles() {
    HotFixUtilHelper::Tell("TimelineDialogFactory::ClearDialog");
}

void StoryScripts::ChangeCityDoor(int state) {
    HotFixUtilHelper::Tell("CityWallHelper::CityWallDoorChange", {Value(state)});
}

void StoryScripts::PlayGuides(const Ref<engine::List>& guideIds) {
    HotFixUtilHelper::Tell("NoviceGuideUtils::AddTimelineGuideAndPlay", {Value(guideIds)});
}

}  // namespace game
