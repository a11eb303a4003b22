#include "net/game/Reports.h"

#include "engine/core/Log.h"
#include "engine/script/Domain.h"

namespace game::Communication {

std::string ClassName(const engine::Object& object) {
    const engine::ScriptClass* scripted = engine::Domain::ClassOf(object);
    return scripted ? std::string(scripted->Name()) : engine::NameOf(typeid(object));
}

std::string MessageAndTrace(const std::exception& failure) {
    return (std::string(failure.what()) + ' ').append(engine::StackTraceOf(failure));
}

}  // namespace game::Communication
