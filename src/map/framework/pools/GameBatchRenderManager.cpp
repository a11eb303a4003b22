#include "map/framework/pools/GameBatchRenderManager.h"

#include "config/ClientConfig.h"
#include "engine/core/Log.h"

namespace game {

void GameBatchRenderManager::OnRender() {
    const Ref<GameBatchRenderManager> self(this);
    const size_t count = _renderBatches.size();  // those posted meanwhile begin with the next pass
    for (size_t i = 0; i < count && i < _renderBatches.size(); ++i) {
        engine::Guarded([batch = Ref(_renderBatches[i])] {
            if (!batch->active()) return;
            if (ClientConfig::supportGPUInstance && batch->supportGPUInstance()) {
                batch->OnGPUInstanceRender();
            } else {
                batch->OnNormalRender();
            }
        });
    }
}

}  // namespace game
