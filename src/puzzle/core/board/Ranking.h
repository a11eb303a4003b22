#pragma once

#include "collections/ILDictionary.h"
#include "puzzle/core/board/ZCoordinate.h"

namespace game::match3::tools {

// Picks among candidates that each have a score of several components, the first being the weightiest.
class MathUtil {
public:
    using ScoresByCell = ILDictionary<ZCoordinate, std::vector<int>>;

    // Those with the greatest value above 0, among the selected ones or, without a selection, among all.
    static std::vector<int> GetMax(const std::vector<int>& scores, const std::vector<int>& selection);
    static std::vector<ZCoordinate> GetMax(const ScoresByCell& scores, int component,
                                           const std::vector<ZCoordinate>& selection);

    // The best one; a tie costs one draw of ZEraseRandom. Index 0, or cell (0, 0), when no value is above 0.
    // `components` has one list per component, with a value for each candidate. No cell at all is an error.
    static int GetMaxIndex(const std::vector<std::vector<int>>& components);
    static ZCoordinate GetMaxIndex(const ScoresByCell& scores);

    BOOST_DESCRIBE_CLASS(MathUtil, (),
                         ((std::vector<int>(const std::vector<int>&, const std::vector<int>&))GetMax,
                          (std::vector<ZCoordinate>(const ScoresByCell&, int, const std::vector<ZCoordinate>&))GetMax,
                          (int(const std::vector<std::vector<int>>&))GetMaxIndex,
                          (ZCoordinate(const ScoresByCell&))GetMaxIndex),
                         (), ())
};

}  // namespace game::match3::tools
