/*
 * Registers the puzzle's types with the tables and completes their records as rows are read. The
 * steps named UpdatePropertyFrom rely on the plain columns being filled already: they derive
 * further fields from them, read cells that need special treatment, and enter records in the
 * indexes. The static lookups then answer from those indexes, so they are of use only after
 * loading.
 */
#include "config/tables/puzzle/PuzzleTables.h"

#include "config/records/BindTables.h"
#include "engine/core/Random.h"
#include "foundation/log/OutputLogger.h"

namespace game {
namespace {

// Parts after the second are ignored, and z is always `rest`: with a rest of 1, "2|3" gives (2, 3,
// 1), while "2" alone gives (1, 1, 1).
Vector3 PlaneVectorOr(std::string_view text, float rest) {
    const std::vector<std::string> parts = Split(text, '|');
    return parts.size() < 2 ? Vector3{rest, rest, rest} : Vector3{Parse<float>(parts[0]), Parse<float>(parts[1]), rest};
}

}  // namespace

void BindPuzzleTables(TableRegistry& tables) {
    tables.Add<PuzzleMiniLevel_QRVMeta, PuzzleMiniEvent_QRVMeta, PuzzleMiniBehaviour_QRVMeta, PuzzleMiniEventMetaData,
               MiniLevelType, MiniLevelReward, MiniLevelData, PuzzleLevel_QRVMeta, PuzzleChessBoard_QRVMeta,
               PuzzleChessPieces_QRVMeta, PuzzleCheckerboard_QRVMeta, PuzzleResult_QRVMeta, PuzzleMiniItemBuy_QRVMeta,
               PuzzleMiniLevelList_QRVMeta, PuzzleMiniStarBox_QRVMeta, PuzzleMiniBattleMeta, PuzzleMiniElement_QRVMeta,
               PuzzleMiniGoal_QRVMeta, PuzzleMiniSwap_QRVMeta>();
}

void PuzzleLevel_QRVMeta::UpdatePropertyFrom(const MetaRow&) {
    isBoss = challenge != 0;
    // Any other count of numbers leaves the level without a lock.
    if (unlock.size() == 2) miniLock = MiniLockState{MiniTowerLockType(unlock[0]), unlock[1]};
    // The first follower stays: if levels 5 and 6 both name 4 as `before`, 4 leads to 5.
    Indexes().following.Add(before, sn);
}

std::vector<MiniLevelType> PuzzleLevel_QRVMeta::GetMiniLevelTypes() const {
    std::vector<MiniLevelType> types;
    // The cast checks nothing, so a number above 4 passes through as a value without a name.
    for (const int number : type) types.push_back(MiniLevelType(number));
    return types;
}

std::string PuzzleLevel_QRVMeta::GetRewardId(const std::vector<MiniLevelReward>& rewards, std::string_view star) {
    const auto found = std::ranges::find(rewards, star, &MiniLevelReward::star);
    return found == rewards.end() ? "" : found->rewardId;
}

void PuzzleChessBoard_QRVMeta::UpdatePropertyFrom(const MetaRow& row) {
    // The field cannot bear the column's name, a C++ keyword, so the cell is read by hand.
    ReadCell(row, "template", template_);
}

Vector3 PuzzleChessBoard_QRVMeta::GetPosByString(std::string_view text) {
    return PlaneVectorOr(text, 0);
}

Vector3 PuzzleChessBoard_QRVMeta::GetScaleByString(std::string_view text) {
    return PlaneVectorOr(text, 1);
}

void PuzzleCheckerboard_QRVMeta::UpdatePropertyFrom(const MetaRow&) {
    victoryStatsCondition = GetConditionShowData(victoryStats);
    failStatsCondition = GetConditionShowData(failStats);
    limitStatsCondition = GetConditionShowData(limitStats);
}

auto PuzzleCheckerboard_QRVMeta::GetConditionShowData(const std::vector<std::string>& names)
    -> std::optional<ConditionShowData> {
    if (names.size() < 2) return std::nullopt;
    return ConditionShowData{names[0], names[1]};
}

void PuzzleResult_QRVMeta::UpdatePropertyFrom(const MetaRow& row) {
    if (resultType < 1 || resultType > 3) return;
    // The range check above keeps this index within the array: 2 picks dicTaskParamFailure.
    ILDictionary<int, int>& params =
        *std::array{&dicTaskParamSuccess, &dicTaskParamFailure, &dicTaskParamChoice}[resultType - 1];
    for (const auto& [task, value] : ParseGoodItems<std::pair<int, int>>(row.ReadString("taskParam"))) {
        if (params.ContainsKey(task)) throw std::invalid_argument(fmt::format("taskParam has {} twice", task));
        params.Add(task, value);
    }
}

void PuzzleMiniBattleMeta::UpdatePropertyFrom(const MetaRow&) {
    intId = Parse<int>(id);
    // Refuses a repeated number before Add, so that the error names it.
    if (Indexes().byIntId.ContainsKey(intId)) throw std::invalid_argument(fmt::format("{} is there twice", intId));
    Indexes().byIntId.Add(intId, this);
}

const PuzzleMiniBattleMeta* PuzzleMiniBattleMeta::GetMeta(int intId) {
    const PuzzleMiniBattleMeta* battle = Indexes().byIntId[intId];
    if (!battle) OutputLogger::Error(fmt::format("Meta [PuzzleMiniBattleMeta] does not have an id: {}", intId));
    return battle;
}

const PuzzleMiniBattleMeta* PuzzleMiniBattleMeta::GetRandomMeta() {
    // Draws a position among the records, not an intId, so the ids may have gaps.
    return Indexes().byIntId.At(engine::Random::Int(0, Indexes().byIntId.Count()));
}

}  // namespace game
