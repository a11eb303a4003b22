#include "puzzle/flow/messages/ZMsgUtil.h"

#include "engine/core/Log.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/flow/handlers/Handlers.h"

namespace game {

std::string_view ZMsgUtil::GetMsgAction(const ZEraseElement& element, std::string_view message) {
    return ZTableManager::Instance().MsgAction(element.GetGroupString(), message);
}

ZEraseMsgHandleType ZMsgUtil::MsgHandleType(const ZEraseElement& element, std::string_view message) {
    return element.HandleType(message);
}

std::string_view ZMsgUtil::SetActionName(const ZEraseElement& element, const ZEraseMsg& msg) {
    if (element.name() == ZElementName::MEDICALKIT_2 && msg.msg == ZEraseDefine::MSG_NEIGHBOR_NOTIFY) return GP_IGNORE;
    return GetMsgAction(element, msg.msg);
}

bool ZMsgUtil::ShouldNotifyOtherLv(std::string_view message) {
    return ZTableManager::Instance().MsgAction(GP_NOTIFY_OTHER_LEVEL, message) == TRUE;
}

bool ZMsgUtil::ShouldNotifyNeighbor(std::string_view message) {
    return ZTableManager::Instance().MsgAction(GP_NOTIFY_NEIGHBOR, message) == TRUE;
}

bool ZMsgUtil::IsInsertUniversalGen(std::string_view message) {
    static constexpr std::string_view names[] = {
        ZEraseDefine::MSG_UNIVERSAL_FLY_TO_TARGET,  ZEraseDefine::MSG_UNIVERSAL_CREATE_ELEMENT,
        ZEraseDefine::MSG_CREATE_UNIVERSAL_NORMALA, ZEraseDefine::MSG_CREATE_UNIVERSAL_NORMALB,
        ZEraseDefine::MSG_CREATE_UNIVERSAL_NORMALD, ZEraseDefine::MSG_CREATE_UNIVERSAL_NORMALE,
        ZEraseDefine::MSG_CREATE_UNIVERSAL_NORMALF, ZEraseDefine::MSG_CREATE_UNIVERSAL_BLUB,
        ZEraseDefine::MSG_CREATE_UNIVERSAL_LINE_H,  ZEraseDefine::MSG_CREATE_UNIVERSAL_LINE_V,
        ZEraseDefine::MSG_CREATE_UNIVERSAL_ROCKET,  ZEraseDefine::MSG_CREATE_UNIVERSAL_SAME};
    return std::ranges::find(names, message) != std::end(names);
}

ZEraseMsgResponse& ZMsgUtil::SendMsg(ZEraseElement& element, const ZEraseMsg& msg, ZEraseFlow& flow,
                                     ZEraseMsgResponse& rsp) {
    const std::string_view action = SetActionName(element, msg);
    if (action.empty() || action == GP_IGNORE) return rsp;
    if (element.currentCell() && element.currentCell()->IsUnderCurtain(element.coordinate())) return rsp;
    if (element.group() != ZElementGroup::DISH && !element.HandleMsg(msg.group_id)) return rsp;

    const bool isDefault = action == ZEraseDefine::MSG_DEFAULT;
    if (const ZMsgAction handler = isDefault ? FindGroupHandler(element.group()) : FindActionHandler(action)) {
        handler({element, msg, flow, rsp});
    } else {
        engine::Log::Error(fmt::format("No msg action: {}, group: {}", action, engine::EnumName(element.group())));
    }
    return rsp;
}

ZEraseMsgResponse& ZMsgUtil::SendUniversalMsg(std::string_view action, ZEraseElement& element, const ZEraseMsg& msg,
                                              ZEraseFlow& flow, ZEraseMsgResponse& rsp) {
    if (const ZMsgAction handler = FindActionHandler(action)) handler({element, msg, flow, rsp});
    return rsp;
}

int ZMsgUtil::GetDishRoundHitedCount(std::span<const ZCoordinate> cells, ZCoordinate dish) {
    return static_cast<int>(std::ranges::count_if(cells, [dish](ZCoordinate at) { return (at - dish).IsInBox(2, 2); }));
}

}  // namespace game
