#include "net/http/HttpTypes.h"

#include "engine/assets/Texture.h"
#include "engine/core/types/TypeOf.h"
#include "net/http/EngineWebHttp.h"
#include "net/http/WWWRequest.h"

namespace game {

void AddHttpTypes() {
    engine::Types::Add<WWWResponse::WWWTool, WWWResponse, WWWRequest, Pylon::Http::EngineWebHttp>();
}

}  // namespace game
