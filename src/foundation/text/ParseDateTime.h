#pragma once

#include "foundation/text/DateTime.h"

namespace game {

// Reads "2024-03-01 08:30:00", "2024-03-01T08:30:00.000Z" and "3/1/2024 8:30:00 AM": the month stands before the day,
// '-' and '/' mean the same, and the seconds or the whole time may be left out. Fractions are cut off, and no zone is
// applied. Throws FormatError, also for a day that the calendar doesn't have.
DateTime ParseDateTime(std::string_view text);

}  // namespace game
