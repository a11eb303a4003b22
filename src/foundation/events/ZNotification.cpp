#include "foundation/events/ZNotification.h"

#include "engine/core/json/Json.h"
#include "foundation/text/DateTime.h"

namespace game::ZNotification {

sNotification::sNotification(int id, int seqId, int endTime, std::string title, std::string text, int intervalSeconds)
    : id(id),
      seqId(seqId),
      endTime(endTime),
      seconds(static_cast<int>(endTime - DateTime::Now().EpochSeconds())),
      title(std::move(title)),
      text(std::move(text)),
      intervalSeconds(intervalSeconds) {
    extra = engine::ToJson(*this);
}

}  // namespace game::ZNotification
