#include "puzzle/core/framework/GameUtils.h"

#include "engine/core/types/TypeInfo.h"
#include "engine/text/Text.h"
#include "foundation/text/Parse.h"

#include <fmt/format.h>

#include <numeric>

namespace game::ZGame {
namespace {

std::span<const engine::Enumerator> EnumeratorsOf(std::string_view enumeration) {
    for (const engine::Shape* listed : engine::Types::Enumerations()) {
        if (engine::NameOf(*listed->type) == enumeration) return listed->enumerators;
    }
    throw std::invalid_argument(fmt::format("There is no enumeration {}", enumeration));
}

}  // namespace

int32_t GameUtils::ParseEnumerator(std::span<const engine::Enumerator> all, Text text, bool ignoreCase) {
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

int GameUtils::ParseEnum(Text enumeration, Text text, bool ignoreCase) {
    return ParseEnumerator(EnumeratorsOf(enumeration), text, ignoreCase);
}

int GameUtils::TryParseEnum(Text enumeration, Text text, int fallback) {
    const std::span<const engine::Enumerator> all = EnumeratorsOf(enumeration);
    const auto found = std::ranges::find(all, text, &engine::Enumerator::name);
    return found == all.end() ? fallback : int(found->value);
}

int GameUtils::RandomIndexByWeight(std::span<const int> weights) {
    float rest = engine::Random::Float(0, float(std::accumulate(weights.begin(), weights.end(), int64_t())));
    for (int i = 0; i < std::ssize(weights); ++i) {
        if (rest < float(weights[i])) return i;
        rest -= float(weights[i]);
    }
    return int(weights.size()) - 1;
}

engine::List& GameUtils::AddRange(engine::List& set, const std::vector<Value>& block) {
    for (const Value& item : block) {
        if (std::ranges::count(set.items, item) == 0) set.items.push_back(item);
    }
    return set;
}

std::string GameUtils::ToPrettyString(const engine::Map& map) {
    std::string text = "{";
    for (const auto& [key, value] : map.Entries()) text += fmt::format(" {}={} ", key.ToText(), value.ToText());
    return text + "}";
}

Quaternion GameUtils::DirToQuat(float x, float y, float addDegrees) {
    return Quaternion::Euler(0, 0, engine::Atan2(y, x) * 57.29578f + addDegrees);
}

Vector2 GameUtils::Rotate(Vector2 vector, float radians) {
    const Vector3 turn = RotationVecZ(radians);
    return {vector.x * turn.x - vector.y * turn.y, vector.x * turn.y + vector.y * turn.x};
}

int GameUtils::FastDistance(float xDiff, float zDiff) {
    const int64_t a = engine::Truncate(std::abs(xDiff)), b = engine::Truncate(std::abs(zDiff)), least = std::min(a, b);
    return int(a + b + (least >> 4) - (least >> 1) - (least >> 2));
}

float GameUtils::CircBoth(float a, float b, float t, float factor) {
    const float twice = 2 * std::clamp(t, 0.0f, 1.0f);
    const float side = twice < 1 ? twice : twice - 2;
    const float arc = engine::Pow(1 - side * side, factor);
    return a + (b - a) * 0.5f * (twice < 1 ? 1 - arc : arc + 1);
}

Vector3 GameUtils::CalculateCubicBezierPoint(float t, Vector3 start, Vector3 control, Vector3 end) {
    return start * ((1 - t) * (1 - t)) + control * (2 * (1 - t) * t) + end * (t * t);
}

}  // namespace game::ZGame
