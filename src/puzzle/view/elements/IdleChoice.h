#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Random.h"

#include <vector>

namespace game {

// One of the records by its weight `prob`; the last when none is hit. No record at all is std::out_of_range.
template <class Choice>
const Choice& ChooseByProb(const std::vector<Choice>& choices) {
    if (choices.empty()) throw std::out_of_range("There is no idle animation to choose from");
    float sum = 0;
    for (const Choice& choice : choices) sum += choice.prob;
    float left = sum * engine::Random::Float(0, 1);
    for (const Choice& choice : choices) {
        if (left < choice.prob) return choice;
        left -= choice.prob;
    }
    return choices.back();
}

// How the character on the level's display idles.
BOOST_DEFINE_ENUM_CLASS(GirlIdleState, Girl_Idle_1, Girl_Idle_2, Girl_Idle_3)
struct GirlAnim {
    GirlIdleState girlState{};
    float prob = 0;
};
BOOST_DESCRIBE_STRUCT(GirlAnim, (), (girlState, prob))

}  // namespace game
