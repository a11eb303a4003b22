#pragma once

#include "engine/core/math/Scalar.h"
#include "foundation/text/NumberText.h"

#include <stdexcept>

namespace game {

// Halves go to the even neighbour. Throws std::overflow_error where engine::Round would saturate.
inline int RoundChecked(double value) {
    const int rounded = engine::Round(value);
    if (rounded != std::rint(value)) throw std::overflow_error(FormatNumber(value) + " doesn't fit into 32 bits");
    return rounded;
}

}  // namespace game
