#include "map/framework/scenery/MapWorldBlock.h"

#include "engine/assets/Asset.h"
#include "engine/core/Log.h"
#include "engine/time/Clock.h"
#include "foundation/log/OutputLogger.h"
#include "map/framework/scenery/MapWorldContent.h"
#include "map/framework/scenery/MapWorldTool.h"
#include "resources/ResourceFacade.h"

namespace game {
namespace {

constexpr double retrySeconds = 10;

SceneryBlockData DecodeOrNothing(ByteSpan file) {
    if (file.empty()) return {};
    try {
        return SceneryBlockData::Decode(file);
    } catch (const engine::DataError& damage) {
        OutputLogger::Error(fmt::format("A block of scenery is damaged: {}", damage.what()));
        return {};
    }
}

}  // namespace

MapWorldBlock::MapWorldBlock(MapWorldContent& content) : _content(&content) {}

void MapWorldBlock::Initialise(int blockX, int blockY) {
    x = blockX;
    y = blockY;
    identity = MapWorldContent::GetBlockIdentity(x, y);
    _state = BlockState::Init;
    _failedAt.reset();
    LoadData();
}

void MapWorldBlock::LoadData() {
    if (!MoveToNextState(BlockState::LoadingData)) return OnBlockRecycle();
    constexpr int fileCount = MapWorldContent::BlockRow * MapWorldContent::BlockRow;
    const std::string path = fmt::format("{}{}", MapWorldTool::MapPrefix, identity % fileCount);
    const std::string fileName = path.substr(path.rfind('/') + 1).append(MapWorldTool::MapExtension);
    OutputLogger::Log("path " + path);
    OutputLogger::Log("resFileName " + fileName);

    const auto download = ResourceFacade::MainProjectDownloadResCustomize;
    if (!download) return LoadFile(path);
    const auto waiting = std::make_shared<Ref<MapWorldBlock>>(this);  // a second call would meet its next use
    const auto finished = [waiting, path](GameUpdate::Result result, int64_t, const Value&) {
        const auto block = std::exchange(*waiting, nullptr);
        if (!block) return;
        if (result != GameUpdate::Result::Succeed) block->_failedAt = engine::Clock::UnscaledNow();
        block->LoadFile(path);
    };
    const auto begin = [&] { download({fileName}, nullptr, finished, "C_Map_Custom_" + fileName); };
    if (!engine::Guarded(begin)) finished(GameUpdate::Result::Failed, 0, {});
}

void MapWorldBlock::LoadFile(const std::string& path) {
    const auto request = ResourceFacade::instance().LoadObjectAsync(path, typeid(engine::TextAsset));
    request->set_callback([self = Ref(this)](IAsyncResourceRequest& done) { self->OnLoadDataDone(done); });
    OutputLogger::Log("path1111 " + path);
}

void MapWorldBlock::OnLoadDataDone(IAsyncResourceRequest& request) {
    const auto* text = dynamic_cast<const engine::TextAsset*>(request.asset());
    Bytes file = text ? text->bytes : Bytes();
    if (text) _failedAt.reset();
    ResourceFacade::instance().Unload(request.asset());
    if (!_content || !MoveToNextState(BlockState::LoadingElement)) return OnBlockRecycle();

    auto load = [this, file = std::move(file), placement = SceneryPlacement::Current(), names = _content->_assetNames](
                    MapWorldContent& content) { LoadElements(content, file, placement, *names); };
    _content->OnWorker(*this, std::move(load), [this] { ElementLoaded(); });
}

void MapWorldBlock::LoadElements(MapWorldContent& content, ByteSpan file, const SceneryPlacement& placement,
                                 const SceneryAssetNames& names) {
    const auto reference = [&](int id, const auto& load) {
        const auto [created, element] = content.CreateOrRetrieve(id);
        _elements.push_back(id);
        if (created) return load(*element);
        if (!element->IsAttached()) element->EndLoad();  // it may date from before the tree was cleared
    };
    const SceneryBlockData block = DecodeOrNothing(file);
    for (const World3DElemData& object : block.objects) {
        const std::string asset = std::string(MapWorldTool::MapStoreFolder) + names.At(object.assetId);
        reference(object.id, [&](MapWorldElement& element) { element.Load(object, placement, asset); });
    }
    for (const World2DElemData& group : block.groups) {
        reference(group.id, [&](MapWorldElement& element) { element.Load(group, placement); });
    }
}

void MapWorldBlock::ElementLoaded() {
    if (!MoveToNextState(BlockState::LoadDone)) return DoRecycle();
    MapWorldContent::AnnounceBlock();
}

bool MapWorldBlock::MayTryAgain() const {
    return _state == BlockState::LoadDone && _failedAt && engine::Clock::UnscaledNow() > *_failedAt + retrySeconds;
}

void MapWorldBlock::Destroy() {
    if (_state == BlockState::LoadDone) return DoRecycle();
    MoveToNextState(BlockState::NeedDestroy);
}

void MapWorldBlock::DoRecycle() {
    _state = BlockState::Destroying;
    _content->OnWorker(*this, std::bind_front(&MapWorldBlock::Recycle, this), [this] { OnBlockRecycle(); });
}

void MapWorldBlock::Recycle(MapWorldContent& content) {
    for (const int id : _elements) content.Destroy(id);
    _elements.clear();
}

void MapWorldBlock::OnBlockRecycle() {
    if (_content) _content->RecycleBlock(*this);
    _state = BlockState::Destroyed;
}

bool MapWorldBlock::MoveToNextState(BlockState next) {
    if (_state >= BlockState::NeedDestroy) return false;
    _state = next;
    return true;
}

}  // namespace game
