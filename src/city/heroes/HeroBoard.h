#pragma once

// All that is said about a hero stands on his blackboard: the keys, and the kinds of their values.

#include "city/heroes/looks/MainNpcConst.h"
#include "city/paths/MapCell.h"
#include "engine/behaviour/Blackboard.h"

namespace game {

class HeroEntity;
class MapLandVO;

using engine::behaviour::Blackboard;

enum class HeroState {
    Idle,
    Born,
    Hide,
    Station = 10,
    StationFarm,
    StationWater,
    StationWood,
    StationIron,
    StationOilPower,
    StationHospital,
    StationInfantryTrainCamp,
    StationArcherTrainCamp,
    StationCavalryTrainCamp,
    StationVehicleTrainCamp,
    StationEnd,
    Working = 100,
    ClearLand,
    Transporting,
    Building,
    TrainInfantry,
    TrainArcher,
    TrainRider,
    Exploring,
    Researching,
    WorkingEnd,
    Performing,
    UnderControll = 200,
    Ragdoll,
    EnforceMove,
};
BOOST_DESCRIBE_ENUM(HeroState, Idle, Born, Hide, Station, StationFarm, StationWater, StationWood, StationIron,
                    StationOilPower, StationHospital, StationInfantryTrainCamp, StationArcherTrainCamp,
                    StationCavalryTrainCamp, StationVehicleTrainCamp, StationEnd, Working, ClearLand, Transporting,
                    Building, TrainInfantry, TrainArcher, TrainRider, Exploring, Researching, WorkingEnd, Performing,
                    UnderControll, Ragdoll, EnforceMove)

enum class HeroQueueStatus {
    None,
    Battling,
    Formation,
    Working,
    Stationed,
    Exploring,
    Gathering,
    FogExploring,
    WorldStationed,
    CityMining,
    Idle = 999,
};
BOOST_DESCRIBE_ENUM(HeroQueueStatus, None, Battling, Formation, Working, Stationed, Exploring, Gathering, FogExploring,
                    WorldStationed, CityMining, Idle)

BOOST_DEFINE_ENUM_CLASS(HeroWorkType, None, Build, Tech, Cure, Train)
BOOST_DEFINE_ENUM_CLASS(HeroControlledType, Move, PlayAnim)

// How an enforced command has ended. It fails only by being replaced: a walk that found no way is a success.
struct HeroControlledContext {
    using Callback = std::function<void(const HeroControlledContext&)>;

    static HeroControlledContext Make(HeroControlledType type, bool success) { return {type, success}; }

    HeroControlledType type = HeroControlledType::Move;
    bool success = false;
};
BOOST_DESCRIBE_STRUCT(HeroControlledContext, (), (Make, type, success))

// A key with the type of its value. To scripts it is its text.
template <class T>
struct BoardKey {
    using ShownAs = std::string;

    T Of(const Blackboard& board) const;  // T's default without a value; one of another kind throws, and names whose
    void Set(Blackboard& board, const T& value) const;

    operator std::string_view() const { return text; }
    operator std::string() const { return std::string(text); }

    std::string_view text;
};

// Classes that read and write many keys derive from it, privately.
struct BlackboardName {
    using Cell = std::optional<MapCell>;

    static constexpr BoardKey<HeroEntity*> ENTITY{"entity"};
    static constexpr BoardKey<HeroState> HERO_STATE{"heroState"};
    static constexpr BoardKey<bool> VISIBLE{"visible"}, ALL_VISIBLE{"allVisible"};  // the second is shared by all
    static constexpr BoardKey<bool> B_INTERRUPT{"interrupt"};                       // makes the tree choose anew
    static constexpr BoardKey<Value> BUBBLE_VO{"bubbleVo"};

    // His first appearance. The place is a tile, as "12,30".
    static constexpr BoardKey<bool> B_BORN{"born"}, B_BORN_COMPLETE{"bornComplete"}, B_FIXED_POSITION{"fixedPosition"};
    static constexpr BoardKey<std::string> B_SET_BORN_POSITION{"SetBornPostition"};

    // Walks
    static constexpr BoardKey<Cell> V_TARGET_CELL{"targetCell"}, V_CLICK_CELL{"vClickCell"};
    static constexpr BoardKey<bool> B_CLICK_CELL{"clickCell"};
    static constexpr BoardKey<CellPath> L_PATH{"path"};

    // Work. The three records are the scripts' own, and a station of -1 is none.
    static constexpr BoardKey<HeroQueueStatus> WORK_QUEUE_STATE{"workQueueState"};
    static constexpr BoardKey<Value> WORKING_QUEUE{"workingQueue"}, EXPLORE_QUEUE_VO{"exploreQueueVo"},
        GATHER_QUEUE_VO{"gatherQueueVo"};
    static constexpr BoardKey<int64_t> STATION_LAND{"stationLand"}, BUILDING_ID{"buildingId"}, OIL_TILE_ID{"oilTileId"};
    static constexpr BoardKey<MapLandVO*> V_TARGET_LAND{"targetLand"}, PERFORMANCE_TARGET_LAND{"performanceTargetLand"};
    static constexpr BoardKey<float> CLEAR_LAND_PROGRESS{"claerLandProgress"};
    static constexpr BoardKey<bool> B_TRANSPORT_OIL{"transportOil"}, B_PERFORMING{"performing"},
        B_FIRST_GO_STATION{"firstGoStation"};

    // These count by being set, without a value.
    static constexpr BoardKey<Value> B_IS_WORKING{"isWorking"}, B_IS_WORKER{"isWorker"},
        WORKER_GOTO_WORK{"workerGoToWork"}, WORKER_GOTO_HOME{"workerGotoHome"},
        PERFORMANCE_STOPPED{"performanceStopped"};

    // Enforced commands. Positions are in the city's local frame.
    static constexpr BoardKey<bool> B_UNDER_CONTROL{"underControl"}, B_IS_CTRL_MOVING{"isCtrlMoveing"};
    static constexpr BoardKey<HeroControlledType> HERO_CONTROLLED_TYPE{"heroControlledType"};
    static constexpr BoardKey<Cell> ENFORCE_MOVE_TO_CELL{"enforceMoveToCell"};
    static constexpr BoardKey<Vector3> ENFORCE_MOVE_TO_POS{"enforceMoveToPos"},
        ENFORCE_MOVE_TO_POS_CACHE{"enforceMoveToPosCache"};
    static constexpr BoardKey<NpcAnimateType> ENFORCE_ANIMATION{"enforceAnimation"};
    static constexpr BoardKey<float> ENFORCE_ANIMATION_TIME{"enforceAnimationTime"};
    static constexpr BoardKey<HeroControlledContext::Callback> ENFORCE_COMPLETE_CALLBACK{"enforceCompleteCallback"};
};
BOOST_DESCRIBE_STRUCT(BlackboardName, (),
                      (ENTITY, HERO_STATE, VISIBLE, ALL_VISIBLE, B_INTERRUPT, BUBBLE_VO, B_BORN, B_BORN_COMPLETE,
                       B_FIXED_POSITION, B_SET_BORN_POSITION, V_TARGET_CELL, V_CLICK_CELL, B_CLICK_CELL, L_PATH,
                       WORK_QUEUE_STATE, WORKING_QUEUE, EXPLORE_QUEUE_VO, GATHER_QUEUE_VO, STATION_LAND, BUILDING_ID,
                       OIL_TILE_ID, V_TARGET_LAND, PERFORMANCE_TARGET_LAND, CLEAR_LAND_PROGRESS, B_TRANSPORT_OIL,
                       B_PERFORMING, B_FIRST_GO_STATION, B_IS_WORKING, B_IS_WORKER, WORKER_GOTO_WORK, WORKER_GOTO_HOME,
                       PERFORMANCE_STOPPED, B_UNDER_CONTROL, B_IS_CTRL_MOVING, HERO_CONTROLLED_TYPE,
                       ENFORCE_MOVE_TO_CELL, ENFORCE_MOVE_TO_POS, ENFORCE_MOVE_TO_POS_CACHE, ENFORCE_ANIMATION,
                       ENFORCE_ANIMATION_TIME, ENFORCE_COMPLETE_CALLBACK))

bool IsHeroShown(const Blackboard& board);  // by his own key and the shared one

// Tells the callback of the enforced command, if there is one. It is off the board by then, and may give the next.
void ReportEnforcedCommand(Blackboard& board, bool success);

}  // namespace game
