#pragma once

#include "foundation/Engine.h"

#include <span>
#include <string_view>

namespace game {

class ZEraseElement;
class ZEraseFlow;
class ZEraseMsgResponse;
struct ZEraseMsg;

// Decides by the table m3_swap what a swap does.
class ZSwapOverUtil {
public:
    static constexpr std::string_view DEFAULT_ACTION = "Default";

    // DEFAULT_ACTION where the table says nothing. The text lasts until the table is loaded again.
    static std::string_view GetActionName(std::string_view firstGroup, std::string_view secondGroup);

    // The two pieces have changed places already, `from` being the one that the player moved; `patterns` are the
    // messages of the matches that this makes. An unknown action is logged, and the swap stays INVAILD.
    static ZEraseMsgResponse& DoSwap(ZEraseElement& from, ZEraseElement& to, std::span<const ZEraseMsg> patterns,
                                     ZEraseFlow& flow, ZEraseMsgResponse& rsp);

    BOOST_DESCRIBE_CLASS(ZSwapOverUtil, (), (DEFAULT_ACTION, GetActionName, DoSwap), (), ())
};

}  // namespace game
