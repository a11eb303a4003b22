#include "engine/script/Members.h"

#include "engine/script/Domain.h"
#include "engine/script/machine/Properties.h"

#include <fmt/format.h>

namespace engine {

Value ScriptMemberOf(Object& object, std::string_view name, bool variablesOnly) {
    for (const script::Property& property : script::PropertiesOf(object)) {
        if (property.isPublic && property.name == name) return property.Get();
    }
    const script::asIScriptObject* scripted = variablesOnly ? nullptr : script::Machine::ScriptHalf(&object);
    if (!scripted) return {};
    for (const std::string& reader : {fmt::format("get_{}", name), std::string(name)}) {
        const script::asIScriptFunction* method = scripted->GetObjectType()->GetMethodByName(reader.c_str());
        if (!method || method->GetParamCount() > 0 || method->IsPrivate() || method->IsProtected()) continue;
        if (method->IsReadOnly() || reader != name) return Domain::ClassOf(object)->Find(reader, 0).Call(&object);
    }
    return {};
}

}  // namespace engine
