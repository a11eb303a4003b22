#include "map/units/story/StoryScripts.h"

#include "engine/scene/SceneObject.h"
#include "foundation/scripting/HotFixUtilHelper.h"

namespace game {
namespace {

Value EndActionOf(std::function<void()> action) {
    if (!action) return {};
    return engine::Callback([action = std::move(action)](std::span<const Value>) {
        action();
        return Value();
    });
}

}  // namespace

void StoryScripts::StartTalk(int talkGroup, std::function<void()> ended) {
    HotFixUtilHelper::InvokeMethod("DialogHelper", "EasyStart", {talkGroup, EndActionOf(std::move(ended))});
}

void StoryScripts::StartDialogue(const Ref<engine::List>& queue, std::optional<float> stepTime,
                                 std::function<void()> ended) {
    const Value step = stepTime ? Value(*stepTime) : Value(-1);  // the script tells them apart by their kind
    HotFixUtilHelper::InvokeMethod("DialogHelper", "StartAuto", {queue, step, EndActionOf(std::move(ended)), true});
}

void StoryScripts::ClearDialogue() {
    HotFixUtilHelper::InvokeMethod("DialogHelper", "ClearDialog");
}

void StoryScripts::ShowBubble(SceneObject* follow, Object* dialogContext) {
    HotFixUtilHelper::InvokeMethod("TimelineDialogFactory", "ShowDialog", {Value(follow), Value(dialogContext)});
}

void StoryScripts::HideBubble(SceneObject* follow) {
    HotFixUtilHelper::InvokeMethod("TimelineDialogFactory", "HideDialog", {Value(follow)});
}

void StoryScripts::ClearBubbles() {
    HotFixUtilHelper::InvokeMethod("TimelineDialogFactory", "ClearDialog");
}

void StoryScripts::ChangeCityDoor(int state) {
    HotFixUtilHelper::InvokeMethod("CityWallHelper", "CityWallDoorChange", {Value(state)});
}

void StoryScripts::PlayGuides(const Ref<engine::List>& guideIds) {
    HotFixUtilHelper::InvokeMethod("NoviceGuideUtils", "AddTimelineGuideAndPlay", {Value(guideIds)});
}

}  // namespace game
