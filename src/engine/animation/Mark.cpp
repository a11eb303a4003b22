#include "engine/animation/Mark.h"

#include "engine/scene/ComponentTypes.h"

namespace engine {

void Mark::CallOn(SceneObject& object) const {
    ComponentTypes::Send(object, method, [this](const Shape& parameter) -> Value {
        if (parameter.plain != ValueKind::Float) return argument;
        if (const auto* whole = argument.If<int32_t>()) return static_cast<float>(*whole);
        if (const auto* number = argument.If<double>()) return static_cast<float>(*number);
        return argument;
    });
}

}  // namespace engine
