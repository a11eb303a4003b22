#include "foundation/events/ZNotification.h"

#include "engine/core/json/Json.h"
#include "foundation/text/DateTime.h"

namespace game::ZNotification {
namespace {

// As ZTimeUtils::GetLocalNowTime, by which scripts set the time that a notification is due.
int64_t LocalNow() {
    return DateTime::FromEpochSeconds(0).ToLocal().MillisecondsUntil(DateTime::Now()) / 1000;
}

}  // namespace

sNotification::sNotification(int id, int seqId, int endTime, std::string title, std::string text, int intervalSeconds)
    : id(id),
      seqId(seqId),
      endTime(endTime),
      seconds(static_cast<int>(endTime - LocalNow())),
      title(std::move(title)),
      text(std::move(text)),
      intervalSeconds(intervalSeconds) {
    extra = engine::ToJson(*this);
}

}  // namespace game::ZNotification
