#include "scripting/adapters/NetAdapters.h"

namespace game {

std::string_view ProtocolAdapter::signature() {
    std::string answer = Implement<std::string>(Own("signature"));
    const std::lock_guard lock(_mutex);
    return *_signatures.insert(std::move(answer)).first;
}

}  // namespace game
