#pragma once

#include "map/framework/pools/IBatchRenderContext.h"

namespace game {

// Has all batched drawings draw, in the order of posting. Scripts make it, and call OnRender once a frame. Main thread
// only.
class GameBatchRenderManager : public Object {
public:
    static inline Ref<GameBatchRenderManager> instance;  // the newest, if any

    GameBatchRenderManager() { instance = this; }

    // It is held until Clear. One that is posted twice draws twice.
    void PostRender(IBatchRenderContext& batch) { _renderBatches.emplace_back(&batch); }
    void OnRender();
    void Clear() { const auto dropped = std::exchange(_renderBatches, {}); }

private:
    std::vector<Ref<IBatchRenderContext>> _renderBatches;

    BOOST_DESCRIBE_CLASS(GameBatchRenderManager, (), (instance, PostRender, OnRender, Clear), (), ())
};

}  // namespace game
