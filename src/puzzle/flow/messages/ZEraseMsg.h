#pragma once

#include "puzzle/core/elements/ZEraseElement.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

// Something that happens to a list of cells: a match, a blast, a tap, spreading jam. Times are ticks.
struct ZEraseMsg {
    std::string msg;                    // its name, a column of m3_msg
    std::vector<ZCoordinate> elements;  // the cells, in the order of delivery
    ZCoordinate center;                 // of a match: where the special is made
    int segDelay = 0;                   // until it is delivered
    int segCount = 0;                   // how long its cells stay blocked after that
    uint32_t group_id = 0;              // shared by all messages of one event, to which a piece reacts once; 0: none
    uint32_t ignore_begin = 0;          // the groups that a special made by this message counts as handled,
    uint32_t ignore_end = 0;            // both ends included
    PatternName name = PatternName::NONE;
    ZCellShape shape = ZCellShape::CENTER;
    bool hasJam = false;
    int color = 0;                     // of the piece that told its neighbours
    ZElementName genElementName{};     // what a universal generator sends,
    Ref<ZEraseElement> zEraseElement;  // and that generator
    std::string extraMsg;
    std::function<void()> segAction;  // run after the delivery, if this follows up another delivery
};
BOOST_DESCRIBE_STRUCT(ZEraseMsg, (),
                      (msg, elements, center, segDelay, segCount, group_id, ignore_begin, ignore_end, name, shape,
                       hasJam, color, genElementName, zEraseElement, extraMsg, segAction))

using ZEraseMsgs = std::vector<ZEraseMsg>;

}  // namespace game
