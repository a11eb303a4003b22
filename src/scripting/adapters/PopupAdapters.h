#pragma once

namespace engine {
class Domain;
}

namespace game {

// A part of AddUiAdapters: dialogs, their actions, and tap menus.
void AddPopupAdapters(engine::Domain& domain);

}  // namespace game
