#pragma once

#include "foundation/Engine.h"
#include "puzzle/core/board/ZCoordinate.h"
#include "puzzle/core/elements/ZEraseKinds.h"

#include <span>
#include <string_view>

namespace game {

class ZEraseElement;
class ZEraseFlow;
class ZEraseMsgResponse;
struct ZEraseMsg;

// Decides by the table m3_msg what a message does to a piece: its rows are the groups, its columns the messages, and a
// cell names the action. Handlers only write into the response; the flow changes the board.
class ZMsgUtil {
public:
    static constexpr std::string_view GP_NOTIFY_OTHER_LEVEL = "_notify_other_level";
    static constexpr std::string_view GP_NOTIFY_NEIGHBOR = "_notify_neighbor";
    static constexpr std::string_view GP_IGNORE = "ignore";
    static constexpr std::string_view TRUE = "true";

    // The table's cell; empty without row or column. It lasts until the table is loaded again.
    static std::string_view GetMsgAction(const ZEraseElement& element, std::string_view message);
    static ZEraseMsgHandleType MsgHandleType(const ZEraseElement& element, std::string_view message);

    // The action that SendMsg takes: as the table says, except that a shut medical kit ignores its neighbours.
    static std::string_view SetActionName(const ZEraseElement& element, const ZEraseMsg& msg);

    static bool ShouldNotifyOtherLv(std::string_view message);
    static bool ShouldNotifyNeighbor(std::string_view message);

    // Whether the message bypasses the table, and its own name is the action.
    static bool IsInsertUniversalGen(std::string_view message);

    // Nothing happens under a curtain, nor for a group of messages that the piece has handled already (but a dish
    // reacts every time). An action without a handler is logged.
    static ZEraseMsgResponse& SendMsg(ZEraseElement& element, const ZEraseMsg& msg, ZEraseFlow& flow,
                                      ZEraseMsgResponse& rsp);
    static ZEraseMsgResponse& SendUniversalMsg(std::string_view action, ZEraseElement& element, const ZEraseMsg& msg,
                                               ZEraseFlow& flow, ZEraseMsgResponse& rsp);

    // How many of the cells, repeats included, are among the four of the dish.
    static int GetDishRoundHitedCount(std::span<const ZCoordinate> cells, ZCoordinate dish);

    BOOST_DESCRIBE_CLASS(ZMsgUtil, (),
                         (GP_NOTIFY_OTHER_LEVEL, GP_NOTIFY_NEIGHBOR, GP_IGNORE, TRUE, GetMsgAction, MsgHandleType,
                          SetActionName, ShouldNotifyOtherLv, ShouldNotifyNeighbor, IsInsertUniversalGen, SendMsg,
                          SendUniversalMsg, GetDishRoundHitedCount),
                         (), ())
};

}  // namespace game
