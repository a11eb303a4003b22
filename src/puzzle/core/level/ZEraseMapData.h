#pragma once

#include "collections/ILDictionary.h"
#include "foundation/Engine.h"
#include "puzzle/core/board/ZCoordinate.h"
#include "puzzle/core/elements/ZEraseKinds.h"

namespace game {

// A level that can't be played. Its text names the file and the place.
class LevelError : public std::runtime_error {
public:
    using runtime_error::runtime_error;
};

BOOST_DEFINE_FIXED_ENUM_CLASS(ZMapMode, uint16_t, MOVE, TIME)
BOOST_DEFINE_ENUM_CLASS(CreatorType, Default, Special)

enum class ZMapLevelType : uint16_t { NORMAL = 1, KING, STORY, Unlock };
BOOST_DESCRIBE_ENUM(ZMapLevelType, NORMAL, KING, STORY, Unlock)

// Names or numbers; else std::invalid_argument.
std::vector<ZElementName> ParseKinds(const std::vector<std::string>& names);

// A level file: one page of a level, as a JSON object with these fields. Kinds, layers and targets stand by name.
class ZEraseMapData : public Object {
public:
    static constexpr int MAP_VERSION = 3;

    struct propItem {
        std::string propId;  // a booster
        bool isHide = false;

        BOOST_DESCRIBE_CLASS(propItem, (), (propId, isHide), (), ())
    };

    struct LevelProperty {
        int dropDirection = 4;  // where pieces come from: 0 nowhere, 1 the right, 2 the left, 3 below, 4 above
        ZMapLevelType levelType = ZMapLevelType::NORMAL;
        int levelBgType = 0;
        std::vector<propItem> hidePropList;
        bool isGenNewUnit = true;
        bool isAutoShuffle = true;
        bool isComposeTNT = true;  // false: matches leave no specials
        bool isUsePrompt = true;   // false: no hints, and the clock stands
        std::vector<bool> levelItems = {false, false, false};

        void Reset() { *this = {.levelBgType = 1}; }
        bool CheckPropIsHide(std::string_view boosterId) const;

        BOOST_DESCRIBE_CLASS(LevelProperty, (),
                             (dropDirection, levelType, levelBgType, hidePropList, isGenNewUnit, isAutoShuffle,
                              isComposeTNT, isUsePrompt, levelItems, Reset, CheckPropIsHide),
                             (), ())
    };

    struct LayerData {
        std::string layer;
        std::vector<std::string> elements;   // at x + y * width
        std::vector<std::string> eleParams;  // the same, or empty

        std::vector<ZElementName> GetElements() const { return ParseKinds(elements); }

        BOOST_DESCRIBE_CLASS(LayerData, (), (layer, elements, eleParams, GetElements), (), ())
    };

    struct PrePlaceList {
        std::vector<std::string> elements;  // in the order of dropping

        static PrePlaceList Make(std::vector<std::string> elements) { return {std::move(elements)}; }
        std::vector<ZElementName> GetElements() const { return ParseKinds(elements); }

        BOOST_DESCRIBE_CLASS(PrePlaceList, (), (elements, Make, GetElements), (), ())
    };

    struct KeyValue {
        std::string k;  // a kind
        int v = 0;      // its weight; for jelly its chance in percent

        static KeyValue Make(std::string k, int v) { return {std::move(k), v}; }

        BOOST_DESCRIBE_CLASS(KeyValue, (), (k, v, Make), (), ())
    };

    struct CreatorData {
        std::vector<KeyValue> elements;
        CreatorType creatorType;  // with an initialiser, clang takes the optional below as impossible to make

        BOOST_DESCRIBE_CLASS(CreatorData, (), (elements, creatorType), (), ())
    };

    struct GenPos {
        int x = 0;
        int y = 0;
        int creator = 0;

        static GenPos Make(int x, int y, int creator) { return {x, y, creator}; }

        BOOST_DESCRIBE_CLASS(GenPos, (), (x, y, creator, Make), (), ())
    };

    struct Target {
        std::string name;
        int count = 0;
        bool autoCount = false;

        BOOST_DESCRIBE_CLASS(Target, (), (name, count, autoCount), (), ())
    };

    // Pieces that are brought down to an exit.
    struct CollectionTarget {
        bool isTarget = false;
        int total = 0;  // over the whole page
        int min = 0;    // on the board, while more are to come
        std::vector<std::string> elements;
        std::vector<ZCoordinate> genPos;
        std::vector<ZCoordinate> collectPos;

        BOOST_DESCRIBE_CLASS(CollectionTarget, (), (isTarget, total, min, elements, genPos, collectPos), (), ())
    };

    struct CoordinatePair {
        ZCoordinate from;
        ZCoordinate to;

        BOOST_DESCRIBE_CLASS(CoordinatePair, (), (from, to), (), ())
    };

    // A weight for each cell; special2 goes before special1.
    struct ItemBoosterConfig {
        int normal = 0;
        int special1 = 0;
        int special2 = 0;
        std::vector<ZCoordinate> special1Cells;
        std::vector<ZCoordinate> special2Cells;

        BOOST_DESCRIBE_CLASS(ItemBoosterConfig, (), (normal, special1, special2, special1Cells, special2Cells), (), ())
    };

    struct MapElement {
        int x = 0;
        int y = 0;
        std::string name;

        BOOST_DESCRIBE_CLASS(MapElement, (), (x, y, name), (), ())
    };

    // What is different from a number of plays on.
    struct ExtraConfig {
        int playCount = 0;
        std::vector<MapElement> elements;
        std::vector<CreatorData> creators;

        bool hasCfg() const { return !elements.empty() || !creators.empty(); }

        BOOST_DESCRIBE_CLASS(ExtraConfig, (), (playCount, elements, creators, hasCfg), (), ())
    };

    struct RopeData {
        int ropeIndex = 0;
        int color = 0;
        std::vector<ZCoordinate> ropeCells;  // from the head on

        BOOST_DESCRIBE_CLASS(RopeData, (), (ropeIndex, color, ropeCells), (), ())
    };

    // What the text leaves out keeps its default. A LevelError when it is no such JSON.
    static Ref<ZEraseMapData> FromText(std::string_view json, std::string_view fileName);

    // Runs a step of reading this level, and turns what it throws into a LevelError about that place.
    template <class Step>
    auto At(std::string_view place, Step&& step) const {
        try {
            return step();
        } catch (const LevelError&) {
            throw;
        } catch (const std::exception& fault) {
            Refuse(place, fault.what());
        }
    }
    [[noreturn]] void Refuse(std::string_view place, std::string_view fault) const;
    void Warn(std::string_view place, std::string_view fault) const;  // in the log

    const LayerData* FindLayer(ZElementLayer layer) const;  // the first, or null
    std::optional<std::vector<std::string>> GetLayer(ZElementLayer layer) const;
    std::vector<ZElementLayer> GetAllLayers() const;
    ZElementName GetElement(ZCoordinate at) const;  // of the layer OBJECT; NONE outside

    ZLvTarget KindOf(const Target& target) const;
    bool HasTarget(ZLvTarget kind) const;
    bool IsJamLevel() const { return HasTarget(ZLvTarget::JAM); }
    bool IsCoinLevel() const { return HasTarget(ZLvTarget::COIN); }

    // For files of version 2 and before, whose jam targets were counted otherwise.
    void VersionFix();
    void FixJamTarget();

    int version = MAP_VERSION;
    int width = 9;
    int height = 9;
    ZMapMode mode = ZMapMode::MOVE;
    int limit = 25;  // moves or seconds
    bool manualCount = false;
    LevelProperty levelProperty;
    std::vector<LayerData> layers;
    std::vector<PrePlaceList> prePlacedElement;  // by column
    std::vector<CreatorData> creators;           // the first is the default one
    std::optional<CreatorData> magicBoxCreator;  // of gift boxes
    int jamBagCountLimit = -1;
    std::vector<GenPos> genPositions;
    std::vector<Target> targets;
    CollectionTarget collectionTarget;
    std::vector<CoordinatePair> wormHole;
    ItemBoosterConfig itemBoosterConfig;
    ItemBoosterConfig cellWeightConfig{10, 1};
    ItemBoosterConfig collectionWeightConfig{10, 1};
    ItemBoosterConfig giftBoxWeightConfig{10, 1};
    std::vector<ZCoordinate> introCells;  // filled by the first burst of a bubble machine
    std::vector<ExtraConfig> difficultyConfig;
    std::vector<RopeData> ropeList;
    int mouseRefreshCount = 0;

private:
    ZElementName KindAt(ZElementLayer layer, ZCoordinate at) const;

    std::string _fileName = "level";

    BOOST_DESCRIBE_CLASS(ZEraseMapData, (),
                         (MAP_VERSION, FromText, GetLayer, GetAllLayers, GetElement, IsJamLevel, IsCoinLevel,
                          VersionFix, FixJamTarget, version, width, height, mode, limit, manualCount, levelProperty,
                          layers, prePlacedElement, creators, magicBoxCreator, jamBagCountLimit, genPositions, targets,
                          collectionTarget, wormHole, itemBoosterConfig, cellWeightConfig, collectionWeightConfig,
                          giftBoxWeightConfig, introCells, difficultyConfig, ropeList, mouseRefreshCount),
                         (), ())
};

// What one play changes about its level.
class ZEraseMapExtraData : public Object {
public:
    explicit ZEraseMapExtraData(ZEraseMapData& firstPage) : _mapData(&firstPage) {}
    static Ref<ZEraseMapExtraData> Make(ZEraseMapData& firstPage) { return MakeRef<ZEraseMapExtraData>(firstPage); }

    // Chooses difficultyCfg among the page's entries, never the first.
    void SetPlayCount(int count);
    int playCount() const { return _playCount; }

    // Makes the targets' colours fall more often. Once only.
    void OpenProtect();
    void AdjustMove(int delta) { moveDelta = delta; }

    std::string GetM3ElementResource(ZElementName kind) const { return m3ElementResourceDic[kind]; }
    void SetM3ElementResource(ZElementName kind, std::string resource) { m3ElementResourceDic.Set(kind, resource); }

    std::optional<ZEraseMapData::ExtraConfig> difficultyCfg;
    ILDictionary<ZElementName, float> defaultDropWeightModify;
    bool hasLevelProtect = false;
    int difficulty = 0;
    int moveLeft = 0;
    int moveDelta = 0;  // added to the last page's moves
    std::string festivalId;
    int currencyId = 0;       // above 0 during a festival
    int currencyPercent = 0;  // of the new normal pieces on the last page
    std::string currencyIcon;
    ILDictionary<ZElementName, std::string> m3ElementResourceDic;

private:
    Ref<ZEraseMapData> _mapData;
    int _playCount = 0;

    BOOST_DESCRIBE_CLASS(ZEraseMapExtraData, (),
                         (Make, SetPlayCount, playCount, OpenProtect, AdjustMove, GetM3ElementResource,
                          SetM3ElementResource, difficultyCfg, defaultDropWeightModify, hasLevelProtect, difficulty,
                          moveLeft, moveDelta, festivalId, currencyId, currencyPercent, currencyIcon,
                          m3ElementResourceDic),
                         (), ())
};

}  // namespace game
