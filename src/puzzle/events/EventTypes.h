#pragma once

namespace game {

// Lists all events of the bus. A new event, or a new field of one, goes into its table.
void AddEventCatalogue();

}  // namespace game
