#pragma once

#include "foundation/Engine.h"

namespace game::Framework::Utils {

// Analytics events with numbered parameters, for code that shouldn't know where they go. Any thread.
class BiUtil {
public:
    using Sender = std::function<void(std::string_view actionId, const Ref<engine::Map>& paramMap)>;
    using BaseInfo = std::function<Ref<engine::Map>(int ret)>;  // makes a fresh map

    // Both are called on the thread that reports.
    static void Init(Sender sendMsg, BaseInfo getBaseInfo);

    // Sends the base parameters, then the elements' texts as "param1", "param2" …; an element that is none is left out
    // with its number. Does nothing before Init.
    static void SendMsg(std::string_view actionId, std::span<const Value> paramArray);
    static void SendMsg(std::string_view actionId, std::initializer_list<Value> paramArray = {}) {
        SendMsg(actionId, std::span(paramArray));
    }

    BOOST_DESCRIBE_CLASS(BiUtil, (), ((void(std::string_view, std::span<const Value>))SendMsg), (), ())
};

}  // namespace game::Framework::Utils

namespace game {
using Framework::Utils::BiUtil;
}
