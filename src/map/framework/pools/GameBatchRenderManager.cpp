#include "map/framework/pools/GameBatchRenderManager.h"

#include "config/ClientConfig.h"

namespace game {

void GameBatchRenderManager::OnRender() {
    const Ref<GameBatchRenderManager> self(this);
    const size_t count = _renderBatches.size();  // those posted meanwhile begin with the next pass
    for (size_t i = 0; i < count && i < _renderBatches.size(); ++i) {
        const Ref batch = _renderBatches[i];
        if (!batch->active()) continue;
        if (ClientConfig::supportGPUInstance && batch->supportGPUInstance()) {
            batch->OnGPUInstanceRender();
        } else {
            batch->OnNormalRender();
        }
    }
}

}  // namespace game
