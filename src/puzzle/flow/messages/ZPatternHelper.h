#pragma once

#include "puzzle/flow/messages/ZEraseMsg.h"

#include <optional>
#include <span>

namespace game {

class ZEraseCurtainElement;
class ZEraseMap;
class ZEraseMsgResponse;
struct ZErasePattern;

// Builds the messages of each event: which cells it reaches, in which order, and after how many ticks.
class ZPatternHelper {
public:
    using Cells = std::vector<ZCoordinate>;

    static uint32_t GetUniqueId();  // a new group; the first is 1
    static uint32_t GetCurrentId();

    // Between levels: groups begin anew, and ResetData.
    static void Reset();
    static void ResetData();  // empties these four
    static const Cells& curGenElementList();
    static const Cells& sandEraseElementList();
    static const Cells& curTargets();
    static const ILDictionary<ZElementName, Ref<ZEraseCurtainElement>>& curCurtainInfo();

    static ZEraseMsg GetOneMsg() { return {}; }
    static ZEraseMsg CreateEraseMsg(std::string_view name, Cells cells, int segDelay, int segCount,
                                    std::string extraMsg = {}, std::function<void()> segAction = {});

    // Matches

    // For each its own message, and behind it that of its jam.
    static ZEraseMsgs PatternMsgs(ZEraseMap& map, std::span<const ZErasePattern> patterns);
    static ZEraseMsg CombieErasePattern(const ZErasePattern& pattern);
    static std::optional<ZEraseMsg> AddMatchJamPattern(ZEraseMap& map, const ZErasePattern& pattern);
    static ZEraseMsgs DelayErasePattern(const ZErasePattern& pattern);  // cell after cell
    static bool HasJamsInElements(ZEraseMap& map, std::span<ZEraseElement* const> elements);

    // Single messages

    static ZEraseMsg HoldElementMsg(ZCoordinate cell, int segCount);
    static ZEraseMsg SameLevelPattern(ZCoordinate cell, uint32_t groupId);
    static ZEraseMsg NeighborPattern(Cells cells, uint32_t groupId, int color);
    static ZEraseMsg SwapPattern(ZEraseMap& map, ZEraseElement& from, ZEraseElement& to);  // to the special
    static ZEraseMsg SwapPattern(ZEraseElement& from, ZEraseElement& to);                  // to both
    static ZEraseMsg DoubleTapPattern(ZCoordinate cell);
    static ZEraseMsg SpadeTapPattern(ZCoordinate cell, int delay);
    static ZEraseMsg BoomSetTapPattern(ZCoordinate cell);
    static ZEraseMsg SpadeItemNormalPattern(ZCoordinate cell, int delay);
    static ZEraseMsg NotifyOtherLevel(Cells cells, ZCoordinate center);
    static ZEraseMsg BonusTime(Cells cells);
    static ZEraseMsg SquareCombPattern(Cells cells, ZCoordinate center, std::string_view name, int delay);
    static ZEraseMsg EraseSquareSquare_SingleCell(ZCoordinate cell, int delay);  // where a plane lands
    static ZEraseMsg EraseBombColor(Cells cells, ZCoordinate center);
    static ZEraseMsg GenIce(Cells cells);                                                        // without a name
    static void EraseLineColor(const Cells& cells, ZCoordinate center, ZEraseMsgResponse& rsp);  // three at a time

    // Jam

    static ZEraseMsg CreateJamPattern(Cells cells, ZCoordinate center, int delay);
    static std::optional<ZEraseMsg> CreateJamH(ZEraseMap& map, ZCoordinate center, float delay);
    static std::optional<ZEraseMsg> CreateJamV(ZEraseMap& map, ZCoordinate center, float delay);
    static std::optional<ZEraseMsg> CreateJamArea(ZEraseMap& map, ZCoordinate center, int delay, Cells area,
                                                  bool hasJam);
    static std::optional<ZEraseMsg> CreateJamBombColor(Cells cells, ZEraseMap& map, ZCoordinate center);
    static ZEraseMsgs CreateJamFullScreen(const Cells& cells, ZCoordinate center, bool hasJam);
    static ZEraseMsgs CreateJamThreeLine(ZEraseMap& map, ZCoordinate center);

    // Lines and areas: a message for each cell, so that the blast runs outwards as a wave

    struct Sweep {
        ZEraseMsgs messages;
        ZCoordinate firstEnd, secondEnd;  // left and right, or upper and lower; far outside where nothing stops it

        BOOST_DESCRIBE_CLASS(Sweep, (), (messages, firstEnd, secondEnd), (), ())
    };
    static Sweep EraseH(ZEraseMap& map, ZCoordinate center, bool hasJam, bool ignoreCenter, bool isBooster);
    static Sweep EraseV(ZEraseMap& map, ZCoordinate center, bool hasJam, bool ignoreCenter, bool isBooster);

    // One half of a line. Its firstEnd is the cell that stopped it, or invalid.
    static Sweep FillInLineMsgByDirection(ZEraseMap& map, ZCoordinate start, ZDirection direction, uint32_t groupId,
                                          bool hasJam, bool isBooster);

    // Leave one cell of each safe box and garden: a line keeps its order, an area comes row by row.
    static Cells GetCFilterSafeBox(ZEraseMap& map, Cells line, ZDirection direction);
    static Cells GetCFilterSafeBox(ZEraseMap& map, const Cells& area);

    static bool InList(ZCoordinate cell, const Cells& cells);
    static Cells GetListRemoveList(Cells cells, const Cells& removed);

    struct Blast {
        ZEraseMsgs messages;
        Cells cells;

        BOOST_DESCRIBE_CLASS(Blast, (), (messages, cells), (), ())
    };
    static ZEraseMsgs EraseBomb(ZEraseMap& map, ZCoordinate center, const Cells& cells, bool hasJam);
    static ZEraseMsgs EraseSuperBomb(ZEraseMap& map, ZCoordinate center, const Cells& cells, bool hasJam);
    static ZEraseMsgs EraseFullScreen(ZEraseMap& map, const Cells& cells, ZCoordinate center);
    static Blast EraseThreeLine(ZEraseMap& map, ZCoordinate center);
    static Blast EraseSquare(ZEraseMap& map, ZEraseElement& square, int delay);  // the small cross
    static ZEraseMsg EraseSpreadSandJar(ZEraseMap& map, ZCoordinate center);
    static ZEraseMsg EraseGarden(ZEraseMap& map, ZEraseElement& garden);

    // Lowers at once the count of each energy bomb of the erased piece's colour.
    static ZEraseMsgs EnergyBomb(ZEraseMap& map, ZEraseElement& erased);

    // Rays: from one piece to many cells. Without targets all is empty or 0.

    struct Rays {
        ZEraseMsgs messages;
        Cells targets;
        std::vector<int> delays, flyTimes;  // one for each target
        int rayFinishTime = 0;
        int triggerFinishTime = 0;  // when the last of the pieces that were turned goes off
        int color = 0;

        BOOST_DESCRIBE_CLASS(Rays, (), (messages, targets, delays, flyTimes, rayFinishTime, triggerFinishTime, color),
                             (), ())
    };
    // To the colour of `target`, or to the most frequent one if it has none. Makes no messages.
    static Rays EraseColorBase(ZEraseMap& map, ZEraseElement& source, ZEraseElement& target);
    static Rays EraseColor(ZEraseMap& map, ZEraseElement& source, ZEraseElement& target, bool hasJam);
    static Rays MagicTurnSpecial(std::string_view turnMessage, ZEraseMap& map, ZEraseElement& source,
                                 ZEraseElement& target, bool hasJam);
    static Rays UniversalGen(ZEraseElement& generator, int limit, ZElementName item, ZEraseMap& map);

    BOOST_DESCRIBE_CLASS(ZPatternHelper, (),
                         (GetUniqueId, GetCurrentId, Reset, ResetData, curGenElementList, sandEraseElementList,
                          curTargets, curCurtainInfo, GetOneMsg, CreateEraseMsg, PatternMsgs, CombieErasePattern,
                          AddMatchJamPattern, DelayErasePattern, HasJamsInElements, HoldElementMsg, SameLevelPattern,
                          NeighborPattern, (ZEraseMsg(ZEraseMap&, ZEraseElement&, ZEraseElement&))SwapPattern,
                          (ZEraseMsg(ZEraseElement&, ZEraseElement&))SwapPattern, DoubleTapPattern, SpadeTapPattern,
                          BoomSetTapPattern, SpadeItemNormalPattern, NotifyOtherLevel, BonusTime, SquareCombPattern,
                          EraseSquareSquare_SingleCell, EraseBombColor, GenIce, EraseLineColor, CreateJamPattern,
                          CreateJamH, CreateJamV, CreateJamArea, CreateJamBombColor, CreateJamFullScreen,
                          CreateJamThreeLine, EraseH, EraseV, FillInLineMsgByDirection,
                          (Cells(ZEraseMap&, Cells, ZDirection))GetCFilterSafeBox,
                          (Cells(ZEraseMap&, const Cells&))GetCFilterSafeBox, InList, GetListRemoveList, EraseBomb,
                          EraseSuperBomb, EraseFullScreen, EraseThreeLine, EraseSquare, EraseSpreadSandJar, EraseGarden,
                          EnergyBomb, EraseColorBase, EraseColor, MagicTurnSpecial, UniversalGen),
                         (), ())
};

}  // namespace game
