#pragma once

// The pieces with a state of their own, which they read from their parameter.

#include "puzzle/core/elements/ZEraseElement.h"
#include "puzzle/core/level/ZEraseMapData.h"

namespace game {

class ZDataParseUtil {
public:
    // "3:2|5:1" appends 3, 3 and 5. The values before a FormatError stay.
    static void ParseEleParam(std::string_view param, std::vector<int>& values);

    BOOST_DESCRIBE_CLASS(ZDataParseUtil, (), (ParseEleParam), (), ())
};

// "charge"
class ZEraseEnergyBombElement : public ZEraseElement {
public:
    ZEraseEnergyBombElement(ZElementName name, std::string param, ZCellShape shape);

    int energy = 0;

    BOOST_DESCRIBE_CLASS(ZEraseEnergyBombElement, (ZEraseElement), (energy), (), ())
};

// "count"; else 1 to 5 by its kind.
class ZEraseSafeBoxElement : public ZEraseElement {
public:
    ZEraseSafeBoxElement(ZElementName name, std::string param, ZCellShape shape);

    int SafeBoxCount = 0;

    BOOST_DESCRIBE_CLASS(ZEraseSafeBoxElement, (ZEraseElement), (SafeBoxCount), (), ())
};

// A plane helps it down by hitting what lies under it.
class ZEraseCollection1Element : public ZEraseElement {
public:
    using ZEraseElement::ZEraseElement;

    ZEraseElement* GetSquareEraseCoordinate(const ZEraseMapBase& map) override;

    BOOST_DESCRIBE_CLASS(ZEraseCollection1Element, (ZEraseElement), (), (), ())
};

// "count"; else 4.
class ZEraseDishElement : public ZEraseElement {
public:
    ZEraseDishElement(ZElementName name, std::string param, ZCellShape shape);

    int dishCount = 0;

    BOOST_DESCRIBE_CLASS(ZEraseDishElement, (ZEraseElement), (dishCount), (), ())
};

// The rainbow cake: "colour:count|colour:count…"
class ZEraseTowelElement : public ZEraseElement {
public:
    ZEraseTowelElement(ZElementName name, std::string param, ZCellShape shape);

    // Strikes one entry of that colour off, and says whether none is left.
    bool Calc(int color);
    void Order();

    std::vector<int> towelList;  // -1: struck off

    BOOST_DESCRIBE_CLASS(ZEraseTowelElement, (ZEraseElement), (Calc, Order, towelList), (), ())
};

struct PageContext;

// "width:height:code:count". It hides its cells until that many pieces of the coded kind were erased.
class ZEraseCurtainElement : public ZEraseElement {
public:
    ZEraseCurtainElement(ZElementName name, std::string param, ZCellShape shape);

    static ZElementName CheckCurtainElementName(int code);
    void CheckCurtainWidthOrHeight();  // takes CurtainWidth and CurtainHeight as its size

    int width() const override { return _width; }
    int height() const override { return _height; }
    void set_width(int width) override { _width = width; }
    void set_height(int height) override { _height = height; }

    int CurtainWidth = 0;
    int CurtainHeight = 0;
    ZElementName curtainEraseElement{};
    int curtainEraseElementNumber = 0;
    int ticksToOpen = 0;     // while it opens
    Weak<PageContext> page;  // which it has entered

    // For the view, once it has opened. Kept here, since that one may be made anew meanwhile.
    std::function<void(ZEraseCurtainElement*)> eraseAction;

private:
    int _width = 0;
    int _height = 0;

    BOOST_DESCRIBE_CLASS(ZEraseCurtainElement, (ZEraseElement),
                         (CheckCurtainElementName, CheckCurtainWidthOrHeight, CurtainWidth, CurtainHeight,
                          curtainEraseElement, curtainEraseElementNumber),
                         (), ())
};

// "true" or "false": whether it is active, that is shut.
class ZEraseFlapElement : public ZEraseElement {
public:
    ZEraseFlapElement(ZElementName name, std::string param, ZCellShape shape);

    int currentRound = 0;  // the operation round of its last turn

    BOOST_DESCRIBE_CLASS(ZEraseFlapElement, (ZEraseElement), (currentRound), (), ())
};

// A head or a stretch of the ropes that the level lists.
class ZEraseRopeElement : public ZEraseElement {
public:
    using RopeData = ZEraseMapData::RopeData;

    struct RopeCellInfo {
        int ropeIndex = 0;
        int ropeCellIndex = 0;
        bool isEnd = false;
        bool isFirst = false;

        BOOST_DESCRIBE_CLASS(RopeCellInfo, (), (ropeIndex, ropeCellIndex, isEnd, isFirst), (), ())
    };

    // A piece of rope that the rules are about to erase.
    struct EraseRope {
        bool isHead = false;
        int ropeIndex = 0;
        int ropeCellIndex = 0;
        int animationType = 0;
        Ref<ZEraseRopeElement> e;

        BOOST_DESCRIBE_CLASS(EraseRope, (), (isHead, ropeIndex, ropeCellIndex, animationType, e), (), ())
    };

    using ZEraseElement::ZEraseElement;

    void Init(int color, const std::vector<RopeData>& ropes, ZEraseMapBase& page);
    void Init(const ZEraseRopeElement& replaced);

    bool InRope() const;
    // The ropes on which no other piece is a head.
    std::vector<RopeData> GetRopeWithHead() const;

    int ropeColor = 0;
    std::vector<RopeData> ropeList;  // all of the page
    Weak<ZEraseMapBase> map;
    ILDictionary<int, RopeCellInfo> ropeCellInfos;  // of the ropes through its cell, by their index
    // Its neighbours when the page was built. The page keeps them, also once they have left it.
    Weak<ZEraseRopeElement> left, right, top, bottom;

    BOOST_DESCRIBE_CLASS(ZEraseRopeElement, (ZEraseElement),
                         ((void(int, const std::vector<RopeData>&, ZEraseMapBase&))Init,
                          (void(const ZEraseRopeElement&))Init, InRope, GetRopeWithHead, ropeColor, ropeList, map,
                          ropeCellInfos, left, right, top, bottom),
                         (), ())
};

// "1" when the mouse is out.
class ZEraseMouseHoleElement : public ZEraseElement {
public:
    enum class HoleState { MOUSE, EMPTY, WAIT };
    BOOST_DESCRIBE_NESTED_ENUM(HoleState, MOUSE, EMPTY, WAIT)

    ZEraseMouseHoleElement(ZElementName name, std::string param, ZCellShape shape);

    void SetHoleState(HoleState state) { holeState = state; }

    HoleState holeState = HoleState::EMPTY;

    BOOST_DESCRIBE_CLASS(ZEraseMouseHoleElement, (ZEraseElement), (SetHoleState, holeState), (), ())
};

// A log: "_:_:direction:length". It covers length + 1 cells, upwards or to the right of where it is placed. Its anchor
// is the end from which it points: 0 up, 1 down, 2 left, 3 right.
class ZEraseLoggersElement : public ZEraseElement {
public:
    ZEraseLoggersElement(ZElementName name, std::string param, ZCellShape shape);

    void CheckLoggersWidthOrHeight();
    ZCoordinate CalculatePos(ZCoordinate placed) const;  // the anchor
    void SetCoordinate(ZCoordinate placed) override;     // only the first call counts

    // One hit. The covered cells are the caller's to shorten.
    void EraseLoggers();

    int width() const override { return _width; }
    int height() const override { return _height; }
    void set_width(int width) override { _width = width; }
    void set_height(int height) override { _height = height; }

    int direction = 0;
    int plaidNumber = 0;
    bool changeCoordinate = false;  // it has been placed

private:
    int _width = 0;
    int _height = 0;

    BOOST_DESCRIBE_CLASS(ZEraseLoggersElement, (ZEraseElement),
                         (CheckLoggersWidthOrHeight, CalculatePos, EraseLoggers, direction, plaidNumber,
                          changeCoordinate),
                         (), ())
};

// "kind:count:limit:defaultLimit:message", or nothing.
class ZEraseUniversalGenElement : public ZEraseElement {
public:
    ZEraseUniversalGenElement(ZElementName name, std::string param, ZCellShape shape);

    void SetCoordinate(ZCoordinate anchor) override;

    // Lowers the limit in the piece's parameter, for the piece that will be made from it. Its fields stay.
    ZEraseElement& SetUniversalGenLimit(ZEraseElement& piece) const;
    // Brings the limit back to this one's default, in the parameter and the field.
    ZEraseUniversalGenElement& ResetUniversalGenLimit(ZEraseUniversalGenElement& piece) const;
    static void PlayAnim(ZEraseElement& generator);

    ZElementName genElement{};
    int genElementNum = 0;
    int genCountLimit = 0;
    int defaultLimit = 0;
    std::string msg;

    BOOST_DESCRIBE_CLASS(ZEraseUniversalGenElement, (ZEraseElement),
                         (SetUniversalGenLimit, ResetUniversalGenLimit, PlayAnim, genElement, genElementNum,
                          genCountLimit, defaultLimit, msg),
                         (), ())
};

}  // namespace game
