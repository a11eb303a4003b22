/*
 * Fills a pooled node from the server's data, mirrors what the view needs into its display data,
 * and cleans it up before reuse. All nodes share one change batch and one edition counter.
 */
#include "map/nodes/MapNodeVO.h"

#include "collections/Singleton.h"
#include "config/ClientConfig.h"
#include "map/framework/layout/MapUtils.h"
#include "ui/util/pictures/WebTexture.h"
#include "ui/widgets/input/ValidationUtil.h"

namespace game {
namespace {

struct NodeChanges : ChangeBatch, Singleton<NodeChanges> {};

// Rises with each reinitialisation of whichever node, so a pooled object carries a new edition in
// each of its lives.
int64_t lastNodeEdition = 0;

}  // namespace

// Holds the node weakly: the node owns this view, and a strong reference back would keep both
// alive for ever.
class MapNodeVO::MapNodeCoordinate final : public ICoordinateVO {
public:
    explicit MapNodeCoordinate(MapNodeVO& node) : _node(&node) {}

    int x() const override { return _node->x; }
    int y() const override { return _node->y; }
    int type() const override { return _node->type(); }
    int menuType() const override { return _node->menuType; }

private:
    Weak<MapNodeVO> _node;
};

void MapNodeVO::UpdateBaseInfo(int index, int x, int y, int type, uint8_t displayType, int menuType) {
    this->x = x;
    this->y = y;
    set_index(index);
    Vector2 centre;
    MapUtils::GlobalGridToPosition(x, y, centre.x, centre.y);
    set_position(centre);
    set_type(type);
    set_displayType(displayType);
    this->menuType = menuType;
}

// Call it after UpdateBaseInfo, whose index and cell it copies into the display data.
void MapNodeVO::UpdateMetaInfo(int level, std::string name, std::string metaId, std::string asset,
                               std::string smallasset, std::string showedName, std::string showedIcon) {
    this->level = level;
    this->name = std::move(name);
    this->metaId = std::move(metaId);
    this->asset = std::move(asset);
    smallAsset = std::move(smallasset);
    this->showedName = std::move(showedName);
    this->showedIcon = std::move(showedIcon);

    _displayData->centerIndex = index();
    _displayData->centerX = x;
    _displayData->centerY = y;
    _displayData->set_context(this);
}

void MapNodeVO::UpdateDisplayInfo(float width, float height, uint8_t maxLodLevel) {
    set_width(width);
    set_height(height);
    set_maximumLevel(maxLodLevel);
}

// Made on first use and kept through pooling, so a view held from an earlier life reads the node's
// new data.
ICoordinateVO& MapNodeVO::coordinate() {
    if (!_coordinate) _coordinate = MakeRef<MapNodeCoordinate>(*this);
    return *_coordinate;
}

void MapNodeVO::OnReinitialise() {
    _displayData->edition = ++lastNodeEdition;
}

void MapNodeVO::Dispose() {
    // Keeps the node alive to the end, even if a step below drops the last other reference.
    const Ref<MapNodeVO> self(this);
    ClearFieldChange();
    metaId.clear();
    DoDispose();
}

ChangeBatch& MapNodeVO::Batch() const {
    return NodeChanges::Instance();
}

// An address is used as it is, a packaged name is looked up in the folder, and an upload's name is
// appended to the storage host.
void MapNodeUtil::SetHeadToWebTexture(WebTexture& texture, std::string_view head, std::string_view folder,
                                      bool isETC1) {
    if (ValidationUtil::IsUrl(head)) return texture.SetTexture(head);
    if (!ValidationUtil::IsWebHead(head)) return texture.SetTexture(folder, head, isETC1);
    texture.SetTexture(ClientConfig::GetStorageHost().append(head), folder, "ui_wanjia_touxiang", isETC1);
}

}  // namespace game
