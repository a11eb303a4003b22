#include "foundation/io/IoTypes.h"

#include "engine/core/TypeOf.h"
#include "foundation/io/codecs/EncryptUtility.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/log/Storage.h"

namespace game {

void AddIoTypes() {
    engine::Types::Add<OutputLogger, LogLevel, LoggingTarget, ShareLibs::IStorage, ShareLibs::MyStorage, EncryptUtility>();
}

}  // namespace game
