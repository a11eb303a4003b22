#pragma once

#include "engine/assets/Assets.h"

#include <vector>

namespace engine {

// Those of the kinds in this folder, then those that others have added.
std::vector<AssetLoader>& AssetLoaders();

// Lists the kinds, so that .asset files and scripts can name them.
void AddAssetTypes();

}  // namespace engine
