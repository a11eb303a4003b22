#include "puzzle/core/board/Ranking.h"

#include "puzzle/core/level/ZEraseRandom.h"

namespace game::match3::tools {
namespace {

std::vector<int> ValuesOf(const MathUtil::ScoresByCell& scores, int component) {
    std::vector<int> values;
    for (const auto& [cell, score] : scores) values.push_back(score.at(component));
    return values;
}

std::optional<int> Winner(const std::vector<std::vector<int>>& components) {
    std::vector<int> selection;
    for (const std::vector<int>& values : components) {
        std::vector<int> leaders = MathUtil::GetMax(values, selection);
        if (leaders.size() == 1) return leaders[0];
        if (leaders.empty() && !selection.empty()) break;
        selection = std::move(leaders);
    }
    if (selection.empty()) return std::nullopt;
    return ZEraseRandom::RandomElement(selection);
}

}  // namespace

std::vector<int> MathUtil::GetMax(const std::vector<int>& scores, const std::vector<int>& selection) {
    std::vector<int> leaders;
    int best = 1;
    for (int i = 0; i < std::ssize(scores); ++i) {
        if (scores[i] < best || (!selection.empty() && std::ranges::count(selection, i) == 0)) continue;
        if (scores[i] > best) leaders.clear();
        best = scores[i];
        leaders.push_back(i);
    }
    return leaders;
}

std::vector<ZCoordinate> MathUtil::GetMax(const ScoresByCell& scores, int component,
                                          const std::vector<ZCoordinate>& selection) {
    std::vector<int> values = ValuesOf(scores, component);
    for (int i = 0; i < scores.Count(); ++i) {
        if (!selection.empty() && std::ranges::count(selection, scores.Key(i)) == 0) values[i] = 0;
    }
    std::vector<ZCoordinate> leaders;
    for (const int i : GetMax(values, {})) leaders.push_back(scores.Key(i));
    return leaders;
}

int MathUtil::GetMaxIndex(const std::vector<std::vector<int>>& components) {
    return Winner(components).value_or(0);
}

ZCoordinate MathUtil::GetMaxIndex(const ScoresByCell& scores) {
    std::vector<std::vector<int>> components;
    for (int i = 0; i < std::ssize(scores.At(0)); ++i) components.push_back(ValuesOf(scores, i));
    const std::optional<int> winner = Winner(components);
    return winner ? scores.Key(*winner) : ZCoordinate::zero;
}

}  // namespace game::match3::tools
