#pragma once

#include "collections/Singleton.h"
#include "config/tables/puzzle/PuzzleTables.h"
#include "engine/scene/World.h"
#include "puzzle/core/level/ZEraseGoal.h"

namespace game {

struct PuzzleMiniBattleInitData;

// The types of a level's story events, with their arguments.
struct SmallPuzzleEvent {
    static constexpr int start = 0;
    static constexpr int time = 1;            // "seconds gone:seconds left"
    static constexpr int StepCount = 2;       // "moves used:moves left"
    static constexpr int OnErase = 3;         // "a:b"
    static constexpr int GetTarget = 4;       // "target:count"
    static constexpr int CompleteTarget = 5;  // "target"
    static constexpr int Success = 6;
    static constexpr int Failure = 7;
};
BOOST_DESCRIBE_STRUCT(SmallPuzzleEvent, (),
                      (start, time, StepCount, OnErase, GetTarget, CompleteTarget, Success, Failure))

// Opens levels as a story, and finds in their rows what is to happen at an event. The board is masked from the opening
// until a script lifts the mask. Ids of events and behaviours that name no row are passed over.
class SmallPuzzleStoryControl : public Object, public Singleton<SmallPuzzleStoryControl> {
public:
    using Action = std::function<void()>;
    using LevelRow = PuzzleMiniLevel_QRVMeta;
    using Behaviours = std::vector<const PuzzleMiniBehaviour_QRVMeta*>;

    static constexpr int timelineStep = 1;  // the type of a behaviour; any other flies an effect

    // The preface's pages, and a single level. Neither does anything while a game runs. A first id without a row is a
    // std::invalid_argument.
    void OpenPuzzleMiniView(std::vector<int> levelIds, Action startgame, Action exitgame);
    void OpenPuzzleMiniStory(int id, Action exitgame, std::function<void(engine::Scene, engine::SceneLoadMode)> loadUI,
                             int layer);

    // Keeps the rows, null where there is none, and the events of the last of them.
    std::vector<const LevelRow*> GetPuzzleMiniLevelData(const std::vector<int>& ids);
    const LevelRow* CurrentMiniLevel_QRVMeta() const;  // logged when there is none

    const PuzzleMiniEvent_QRVMeta* GetTypeData(int eventType, std::string_view targetname) const;
    // Also gives the behaviours of a row whose second parameter differs.
    bool ConditionMeet(int type, std::string_view args, Behaviours& behaviours) const;
    // If that holds, `playeffect` gets "window" for each step of the time line and "name|parameter" for each effect.
    void ParseEvent(int type, std::string args, std::function<void(const std::string&)> playeffect) const;
    std::string GetAudioId(int eventIndex) const;

    void PlayBgMusic();
    static void StopBgMusic();

    // Of the running play.
    static int GetTargetIndex(ZLvTarget target);  // the last, or -1
    static ZLevelTargetData* GetZLevelTargetData(int index);
    static ZLevelTargetData* GetLevelTarget(ZLvTarget target);

    // Between the two, IncreaseTargetDisplayEvent hears the index of each target that is counted.
    static void RegistEvent();
    static void ReleaseEvent();

    static void ShowMask(bool show);
    static void SetMapBoardPos(float x, float y);

    // Scripts call these; there is nothing for them to do.
    void InitEvent() {}
    void SetGuideElements(int /*id*/) {}
    void OnRefreshErase(const Value&) {}

    std::function<void(int)> IncreaseTargetDisplayEvent;
    std::function<void(int, const std::string&)> PuzzleMiniToGameEvent;  // the scripts' own, as the next two
    Action PuzzleMiniViewInitComplete;
    std::string SmallPuzzleStoryViewPath = "UI/PuzzleMini/SmallPuzzleStoryUI";

    std::vector<const LevelRow*> puzzleMinimetaData;
    ILDictionary<int, PuzzleMiniEventMetaData> dictPuzzleminiEventMetadatas;
    std::string currentbgAudio;

    static inline Weak<SceneObject> currentMask;
    static inline bool isMask = false;  // no cell may be tapped or swapped
    static inline bool IsInMiniPuzzle = false, IsInFirstMiniPuzzle = false;

private:
    Ref<PuzzleMiniBattleInitData> Prepare(std::vector<int> levelIds, Action exitgame);

    static inline Weak<SceneObject> _eventObject;

    BOOST_DESCRIBE_CLASS(SmallPuzzleStoryControl, (Singleton<SmallPuzzleStoryControl>),
                         (OpenPuzzleMiniView, OpenPuzzleMiniStory, GetPuzzleMiniLevelData, CurrentMiniLevel_QRVMeta,
                          GetTypeData, ConditionMeet, ParseEvent, GetAudioId, PlayBgMusic, StopBgMusic, GetTargetIndex,
                          GetZLevelTargetData, GetLevelTarget, RegistEvent, ReleaseEvent, ShowMask, SetMapBoardPos,
                          InitEvent, SetGuideElements, OnRefreshErase, IncreaseTargetDisplayEvent,
                          PuzzleMiniToGameEvent, PuzzleMiniViewInitComplete, SmallPuzzleStoryViewPath,
                          puzzleMinimetaData, dictPuzzleminiEventMetadatas, currentbgAudio, currentMask, isMask,
                          IsInMiniPuzzle, IsInFirstMiniPuzzle),
                         (), ())
};

}  // namespace game
