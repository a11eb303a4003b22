#pragma once

#include "map/framework/core/changes/ChangeBatch.h"
#include "map/nodes/ICoordinateVO.h"

namespace game {

class WebTexture;

// What the game server has told of one thing on the world map. Scripts take it from MapNodeVOContents and fill it:
// UpdateBaseInfo, UpdateMetaInfo, the entries of its kind, UpdateDisplayInfo. It is pooled, and most of its fields stay
// as they were until its next use overwrites them. Main thread only.
class MapNodeVO : public ObservedElement {
public:
    // `type` is the kind that its store is registered under.
    void UpdateBaseInfo(int index, int x, int y, int type, uint8_t displayType, int menuType);
    void UpdateMetaInfo(int level, std::string name, std::string metaId, std::string asset, std::string smallasset,
                        std::string showedName, std::string showedIcon);
    void UpdateDisplayInfo(float width, float height, uint8_t maxLodLevel);

    // A MapObjectDisplayType. With another one the node gets another entity.
    uint8_t displayType() const { return _displayData->type; }
    void set_displayType(uint8_t value) { _displayData->type = value; }

    void GetDisplayData(VisibleQueue& queue) override { queue.Add(*_displayData); }

    // A view that reads the node at each call, and throws once the node is gone.
    ICoordinateVO& coordinate();

    // Whether it outlives its viewport window.
    virtual bool handDestroy() const { return false; }

    // Drops its listeners and what they have yet to hear, then calls DoDispose. So does Recycle.
    void Dispose();

    int x = 0, y = 0;  // its global cell
    int menuType = 0;
    int level = 0;
    std::string name, showedIcon, showedName;
    std::string metaId;      // of its row in the tables
    std::string asset;       // its model, for the near levels
    std::string smallAsset;  // its picture, for the far ones

protected:
    void OnReinitialise() override;
    void OnRecycle() override { Dispose(); }
    virtual void DoDispose() {}

    // Calls a copy of the callback, if there is one: it may replace itself or end the node.
    template <class... Parameters>
    void Raise(std::function<void(Parameters...)> callback, std::type_identity_t<Parameters>... arguments) {
        const Ref<MapNodeVO> self(this);
        if (callback) callback(arguments...);
    }

private:
    class MapNodeCoordinate;

    ChangeBatch& Batch() const final;

    const Ref<MapDisplayData> _displayData = MakeRef<MapDisplayData>();
    Ref<ICoordinateVO> _coordinate;

    BOOST_DESCRIBE_CLASS(MapNodeVO, (ObservedElement),
                         (UpdateBaseInfo, UpdateMetaInfo, UpdateDisplayInfo, displayType, set_displayType, coordinate,
                          handDestroy, Dispose, x, y, menuType, level, name, showedIcon, showedName, metaId, asset,
                          smallAsset),
                         (), ())
};

// The names of the changes that scripts report with AddChange.
struct MapNodeVOField {
    static constexpr std::string_view ARMY_INFO = "ArmyInfo", STATUS = "Status", LEADER = "Leader",
                                      COMMANDER = "Commander", TIME = "Time";
};
BOOST_DESCRIBE_STRUCT(MapNodeVOField, (), (ARMY_INFO, STATUS, LEADER, COMMANDER, TIME))

class MapNodeUtil {
public:
    static inline bool allianceShowCountry = true;  // on the bars of alliance buildings and castles

    // A player's head is an address, the name of an upload ("head-…"), or that of a packaged picture in `folder`.
    static void SetHeadToWebTexture(WebTexture& texture, std::string_view head, std::string_view folder, bool isETC1);

private:
    BOOST_DESCRIBE_CLASS(MapNodeUtil, (), (allianceShowCountry, SetHeadToWebTexture), (), ())
};

}  // namespace game
