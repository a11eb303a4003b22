#pragma once

namespace engine {
class Domain;
}

namespace game {

// Parts of AddUiAdapters.
void AddPopupAdapters(engine::Domain& domain);
void AddPopupMenuAdapters(engine::Domain& domain);

}  // namespace game
