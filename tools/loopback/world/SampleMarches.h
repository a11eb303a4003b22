#pragma once

#include "loopback/world/SampleWorld.h"

#include <random>

namespace loopback {

// The marches of the sample: those that the player sends, and enough others to keep busy the land that he looks at.
// Each goes out, stays a while, and returns. content/scripts/map/Marches.as is the other side, and has the layout of
// the messages.
class SampleMarches {
public:
    enum Code : uint16_t { MarchesRequest = 20, SendMarchRequest, MarchList };

    // All marches, if the request is one of the two.
    std::optional<GameFrame> Handle(const GameFrame& request, const SampleWorld& world);

private:
    struct March {
        int id;
        int type;  // the army type
        SampleWorld::Relation relation;
        engine::Vector2Int from, to;
        int64_t leftAt;

        int64_t Travel() const;  // milliseconds, one way
        int64_t TurnsAt() const;
        int64_t HomeAt() const;
        engine::Bytes Encode(int64_t now) const;
    };

    void Send(const SampleWorld& world, engine::Vector2Int target, int64_t now);
    void AddTraffic(const SampleWorld& world, engine::Vector2Int centre, int64_t now);

    std::vector<March> _marches;
    int _lastId = 0;
    int64_t _now = 0;  // as it was last told
    std::minstd_rand _random{22};
};

}  // namespace loopback
