#pragma once

#include "engine/core/Describe.h"

#include <string>

namespace game::ZNotification {

// A local notification that the device is to show.
struct sNotification {
    sNotification() = default;
    sNotification(int id, int seqId, int endTime, std::string title, std::string text, int intervalSeconds = 0);
    static sNotification Make(int id, int seqId, int endTime, std::string title, std::string text,
                              int intervalSeconds = 0) {
        return {id, seqId, endTime, std::move(title), std::move(text), intervalSeconds};
    }

    int id = 0;
    int seqId = 0;
    int endTime = 0;  // when it is due, by ZTimeUtils::GetLocalNowTime
    int seconds = 0;  // from its making until then
    std::string title;
    std::string text;
    int intervalSeconds = 0;  // 0: not repeated
    std::string extra;        // the fields above as JSON
};
BOOST_DESCRIBE_STRUCT(sNotification, (), (Make, id, seqId, endTime, seconds, title, text, intervalSeconds, extra))

}  // namespace game::ZNotification
