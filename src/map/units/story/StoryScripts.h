#pragma once

#include "foundation/Engine.h"

namespace game {

// All that stories ask of the scripts, which have the windows and the guide. What a script throws, or the lack of its
// class, is logged, and the story goes on. Main thread only.
struct StoryScripts {
    // DialogHelper. `queue` holds lists of StoryDialogueMeta rows; without a step time each line waits for the player.
    // `ended` is called once, also for an empty queue, and when the script fails to start.
    static void StartTalk(int talkGroup, std::function<void()> ended);
    static void StartDialogue(const Ref<engine::List>& queue, std::optional<float> stepTime,
                              std::function<void()> ended);
    static void ClearDialogue();

    // TimelineDialogFactory. A bubble may be hidden more than once.
    static void ShowBubble(SceneObject* follow, Object* dialogContext);
    static void HideBubble(SceneObject* follow);
    static void ClearBubbles();

    static void ChangeCityDoor(int state);                      // CityWallHelper
    static void PlayGuides(const Ref<engine::List>& guideIds);  // NoviceGuideUtils
};

}  // namespace game
