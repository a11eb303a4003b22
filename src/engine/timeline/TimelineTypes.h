#pragma once

namespace engine {

void AddTimelineTypes();

}  // namespace engine
