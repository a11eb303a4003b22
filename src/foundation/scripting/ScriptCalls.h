#pragma once

#include <algorithm>
#include <string>
#include <string_view>

namespace engine {
class Domain;
}

namespace game {

// A static method that native code calls by name, and the scripts have to supply. The launch warns of a missing one.
struct ScriptMethod {
    std::string_view className;
    std::string_view declaration;  // a script may take other kinds, but as many parameters
    std::string_view remark;       // when it is called, and what the declaration doesn't say

    constexpr std::string_view Name() const {
        const size_t end = declaration.find('(');
        const size_t begin = declaration.rfind(' ', end) + 1;
        return declaration.substr(begin, end - begin);
    }

    // All that the compiled scripts lack, a line for each.
    static std::string Missing(const engine::Domain& scripts);

    // All whose names hold the word in any case, as a script writes them.
    static std::string Reference(std::string_view word);
};

// All that native code calls by name, the methods of a class together.
inline constexpr ScriptMethod scriptMethods[] = {
    {"ClientStateManager", "void Start()", "at the end of the launch and of each reload"},
    {"ClientStateManager", "int CurrentState()", "up to 4, the game server may be silent for any time"},
    {"AppMain", "void OnApplicationQuit()", "before any service stops"},
    {"LoginState", "void OnGuideAnimFinish()", "the dialogue of the preface is over"},
    {"TutorialUtil", "void CheckNewPlayerAndStartTutorial()", "the puzzle levels of the preface are over"},

    {"UpdateFacade", "void RemoveFrameUpdatorsWhenBattle()", "a puzzle level opens"},
    {"UpdateFacade", "void AddFrameUpdatorsWhenLeaveBattle()", "a puzzle level closes, and at its return button"},
    {"EventCoverManager", "void ClearRemoveData()", "at the return button of a puzzle level"},
    {"MiniTowerProxy", "void showMiniPuzzleResult()",
     "a NORMAL level is won, and goes on at ZEraseMapController::ResultAnmiEndCallBack"},
    {"AudioUtils", "void PlayAudio(const List@ name, bool loops)", "the music or a sound of a puzzle story"},
    {"AudioUtils", "void PlayCityBgM()", "the music of a puzzle story ends"},

    {"NoviceGuideUtils", "void StartGuideById(int guide)", "a puzzle story opens"},
    {"NoviceGuideUtils", "void AddTimelineGuideAndPlay(List@ guides)", "from a time line"},
    {"DialogHelper", "void EasyStart(int talkGroup, Action@ ended)", "from an animation"},
    {"DialogHelper", "void StartAuto(List@ groups, const Value&in secondsEach, Action@ ended, bool)",
     "lists of StoryDialogueMeta; with an int for the seconds each line waits for the player"},
    {"DialogHelper", "void ClearDialog()", "its time line has ended first"},
    {"TimelineDialogFactory", "void ShowDialog(SceneObject@ figure, TimelineDialogContext@ context)",
     "a bubble above the figure"},
    {"TimelineDialogFactory", "void HideDialog(SceneObject@ figure)", "also when it has none"},
    {"TimelineDialogFactory", "void ClearDialog()", "its time line has ended first"},
    {"CityWallHelper", "void CityWallDoorChange(int state)", "1 opens the door, 0 shuts it"},

    {"HeroHotfix", "int64 GetWorkBuilding(const Value&in workingQueue)", "a hero begins to work"},
    {"HeroHotfix", "HeroWorkType GetHeroWorkType(const Value&in workingQueue)", "the same, and when he talks of it"},
    {"HeroHotfix", "int64 GetRandBuildingIdByGroupId(const string&in group)", "a hero shall carry oil from there"},
    {"HeroHotfix", "void ClearLand(List@ estimate)", "hero, land, milliseconds of the way"},
    {"HeroHotfix", "void HeroBuildAccPerformanceOver(const string&in hero)", "what Perform began is over"},
    {"BehaviourTreeHelper", "MapLandVO@ GetLandByGatherVo(const Value&in gatherQueueVo)", "a hero goes to clear it"},
    {"BehaviourTreeHelper", "void NpcArrivedTileNodeNotify(List@ arrival)", "hero, 66, cell, -1: the land is cleared"},
    {"BehaviourTreeHelper", "float GetExploreRemainTime(const Value&in workingQueue)", "in each tick"},
    {"BehaviourTreeHelper", "const MapCell@ GetExploreCell(const Value&in workingQueue)", "where to vanish"},
    {"BehaviourTreeHelper", "Vector3 GetExplorePos(const Value&in workingQueue)",
     "where to turn up, a local point; (-1, -1, -1) for where he is"},
    {"WorkQueueUtils", "void RecyleWorker(int64 building)", "a worker is home"},
};

// One of scriptMethods, written "Class::Method". Any other doesn't compile.
struct ScriptCall {
    consteval ScriptCall(const char* fullName) {
        const std::string_view name = fullName;
        const size_t colons = name.find("::");
        className = name.substr(0, colons);
        methodName = name.substr(colons + 2);
        const bool isListed = std::ranges::any_of(scriptMethods, [this](const ScriptMethod& method) {
            return method.className == className && method.Name() == methodName;
        });
        if (!isListed) throw "scriptMethods has no such method";
    }

    std::string_view className, methodName;
};

}  // namespace game
