#pragma once

#include "foundation/Engine.h"

namespace game {

class IAsyncResourceRequest;
class MapWorldContent;
struct SceneryAssetNames;
struct SceneryPlacement;

// The scenery of 40 by 40 cells: has its file downloaded and loaded, and its elements set up on the map's worker. A
// file that is missing or damaged makes a block without scenery. Main thread only; the worker has only the list of ids.
class MapWorldBlock : public Object {
public:
    enum class BlockState { Init, LoadingData, LoadingElement, LoadDone, NeedDestroy, Destroying, Destroyed };
    BOOST_DESCRIBE_NESTED_ENUM(BlockState, Init, LoadingData, LoadingElement, LoadDone, NeedDestroy, Destroying,
                               Destroyed)

    explicit MapWorldBlock(MapWorldContent& content);

    // Takes the place and loads. At the end it sends "RefreshScreen".
    void Initialise(int blockX, int blockY);
    void LoadData();

    // Gives its elements back, then itself to the provider. One that is loading does so at its next step.
    void Destroy();

    BlockState state() const { return _state; }

    // Whether it is bare because its download has failed, and that is a while ago.
    bool MayTryAgain() const;

    int x = 0, y = 0;
    int identity = 0;

private:
    friend class MapWorldContent;

    bool MoveToNextState(BlockState next);
    void LoadFile(const std::string& path);
    void OnLoadDataDone(IAsyncResourceRequest& request);
    void ElementLoaded();
    void DoRecycle();
    void OnBlockRecycle();

    // On the worker.
    void LoadElements(MapWorldContent& content, ByteSpan file, const SceneryPlacement& placement,
                      const SceneryAssetNames& names);
    void Recycle(MapWorldContent& content);

    const Weak<MapWorldContent> _content;
    BlockState _state = BlockState::Init;
    std::optional<double> _failedAt;  // its download, and no earlier file is there
    std::vector<int> _elements;

    BOOST_DESCRIBE_CLASS(MapWorldBlock, (), (Initialise, LoadData, Destroy, state, x, y, identity), (), ())
};

}  // namespace game
