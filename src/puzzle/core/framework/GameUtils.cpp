#include "puzzle/core/framework/GameUtils.h"

#include "engine/text/Text.h"
#include "foundation/text/Parse.h"

#include <numeric>

namespace game::ZGame {

int32_t GameUtils::ParseEnumerator(std::span<const engine::Enumerator> all, std::string_view text, bool ignoreCase) {
    const std::string_view name = engine::Trim(text);
    const auto fold = [ignoreCase](char letter) {
        return ignoreCase && letter >= 'a' && letter <= 'z' ? letter - 'a' + 'A' : letter;
    };
    for (const engine::Enumerator& enumerator : all) {
        if (std::ranges::equal(enumerator.name, name, {}, fold, fold)) return int32_t(enumerator.value);
    }
    if (const std::optional<int32_t> number = TryParse<int32_t>(name)) return *number;
    throw std::invalid_argument(fmt::format("\"{}\" is no known name", text));
}

int GameUtils::RandomIndexByWeight(std::span<const int> weights) {
    float rest = engine::Random::Float(0, float(std::accumulate(weights.begin(), weights.end(), int64_t())));
    for (int i = 0; i < std::ssize(weights); ++i) {
        if (rest < float(weights[i])) return i;
        rest -= float(weights[i]);
    }
    return int(weights.size()) - 1;
}

}  // namespace game::ZGame
