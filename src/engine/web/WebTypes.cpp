#include "engine/web/WebTypes.h"

#include "engine/assets/Texture.h"
#include "engine/core/types/TypeOf.h"
#include "engine/web/WebRequest.h"

namespace engine {

void AddWebTypes() {
    Types::Add<WebRequest, WebResult>();
}

}  // namespace engine
