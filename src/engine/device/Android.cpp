#include "engine/device/Android.h"

#include "engine/device/AndroidTable.h"

namespace engine {
namespace {

class AndroidProxy final : public AndroidObject {
public:
    AndroidProxy(std::string_view interface, Android::ProxyHandler handler)
        : AndroidObject(std::string(interface)), _handler(std::move(handler)) {}

    Value Invoke(std::string_view method, std::span<const Value> arguments) override {
        const Ref<AndroidProxy> self(this);
        return _handler(method, arguments);
    }

private:
    const Android::ProxyHandler _handler;
};

std::unique_ptr<AndroidSide> sideInUse;

}  // namespace

Value AndroidObject::Invoke(std::string_view method, std::span<const Value> arguments) {
    return Android::Side().Call(*this, method, arguments);
}

Value AndroidObject::Get(std::string_view field) {
    return Android::Side().Get(*this, field);
}

Ref<AndroidObject> Android::Proxy(std::string_view interface, ProxyHandler handler) {
    return MakeRef<AndroidProxy>(interface, std::move(handler));
}

void Android::Use(std::unique_ptr<AndroidSide> side) {
    sideInUse = std::move(side);
}

AndroidTable& Android::Table() {
    auto* table = dynamic_cast<AndroidTable*>(&Side());
    if (!table) throw AndroidError("the Android side in use is no table");
    return *table;
}

AndroidSide& Android::Side() {
    if (!sideInUse) sideInUse = std::make_unique<AndroidTable>();
    return *sideInUse;
}

}  // namespace engine
