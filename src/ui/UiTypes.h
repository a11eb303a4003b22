#pragma once

namespace game {

void AddUiTypes();

// Its parts, each in a file of its own since listing compiles slowly.
void AddUiRootTypes();
void AddUiViewTypes();
void AddUiUtilTypes();
void AddUiListTypes();

}  // namespace game
