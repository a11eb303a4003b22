#include "foundation/device/BiUtil.h"

#include "foundation/text/NumberText.h"

#include <mutex>

namespace game::Framework::Utils {
namespace {

struct Wiring {
    BiUtil::Sender send;
    BiUtil::BaseInfo baseInfo;
};

std::mutex wiringMutex;  // guards the pointer, which a second Init replaces while the network's threads report
std::shared_ptr<const Wiring> wiring;

std::shared_ptr<const Wiring> CurrentWiring() {
    const std::lock_guard lock(wiringMutex);
    return wiring;
}

}  // namespace

void BiUtil::Init(Sender sendMsg, BaseInfo getBaseInfo) {
    auto fresh = std::make_shared<const Wiring>(Wiring{std::move(sendMsg), std::move(getBaseInfo)});
    const std::lock_guard lock(wiringMutex);
    wiring.swap(fresh);
}

void BiUtil::SendMsg(std::string_view actionId, std::span<const Value> paramArray) {
    const auto current = CurrentWiring();
    if (!current || !current->send) return;

    constexpr int noResultCode = INT32_MIN;
    const Ref<engine::Map> parameters = current->baseInfo(noResultCode);
    for (size_t i = 0; i < paramArray.size(); ++i) {
        if (!paramArray[i].IsNone()) parameters->Set("param" + FormatNumber(i + 1), paramArray[i].ToText());
    }
    current->send(actionId, parameters);
}

}  // namespace game::Framework::Utils
