#pragma once

namespace game {

// Lists the flow, its messages and its helpers, for scripts and templates.
void AddPuzzleRuleTypes();

}  // namespace game
