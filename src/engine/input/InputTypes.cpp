#include "engine/input/InputTypes.h"

#include "engine/core/types/TypeOf.h"
#include "engine/input/Gestures.h"
#include "engine/input/Input.h"
#include "engine/input/Physics.h"

namespace engine {

void AddInputTypes() {
    Types::Add<Touch, TouchPhase, Key, Input, Collider, BoxCollider, BoxCollider2D, Hit, Physics>();
    Types::Add<Gesture, TouchCamera, Gestures, GestureRoot>();
}

}  // namespace engine
