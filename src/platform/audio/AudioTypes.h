#pragma once

namespace game {

void AddAudioTypes();

}  // namespace game
