#pragma once

#include "foundation/text/DateTime.h"

namespace game {

// Reads "2024-03-01 08:30:00". The date may use '/' instead, 'T' may stand for the blank, and the seconds or the whole
// time may be left out. No zone is applied. Throws FormatError, also for a day that the calendar doesn't have.
DateTime ParseDateTime(std::string_view text);

}  // namespace game
