#pragma once

#include "engine/core/math/Vector.h"
#include "loopback/GameServer.h"

namespace loopback {

// The world map of the sample: a few alliances with their buildings and castles, one node of each kind around the
// player's home, and others scattered from a seed. It has no clock: the client says what time it is, so that it may run
// faster, and all that changes follows from the time since the first WorldRequest. content/scripts/map/Feed.as is the
// other side, and has the layout of the messages.
class SampleWorld {
public:
    enum Code : uint16_t { WorldRequest = 10, WorldReply, ViewportRequest, ViewportReply, WorldTick, NodesChanged };
    enum Kind {
        Field = 1,
        Camp,
        LoneCamp,
        Nest,
        Boss,
        LoneBoss,
        Event,
        Village,
        Rover,
        Palace,
        Building,
        Castle,
        Mine = 15
    };
    enum Relation { Nobody, Friend, Enemy, Self };

    struct Alliance {
        int id;
        std::string_view name, alias, country;
        int style, colour;  // of its flag
    };

    struct Node {
        Kind kind;
        engine::Vector2Int cell;
        int level = 1;
        std::string_view look = {};
        int alliance = 0;
        int state = 0;  // an AllianceBuildingState or MapWorldCastleState; 1 for an event that is over
        int buildingType = 0;
        int territory = 0;  // its half-width
        int attacker = 0;   // the alliance that fights for a castle
        int status = 0;     // of a building: 1 after a victory, 2 after a defeat
        int64_t endsAt = 0;
        Relation relation = Nobody;
        std::string_view owner = {}, gatherer = {};
        bool gone = false;

        engine::Bytes Encode() const;
        bool operator==(const Node&) const = default;
    };

    static constexpr engine::Vector2Int home{600, 600};
    static constexpr engine::Vector2Int halfWindow{22, 36};
    static constexpr int ownAlliance = 1;

    static std::span<const Alliance> alliances();

    // The answer, if the request is one of the three and has one.
    std::optional<GameFrame> Handle(const GameFrame& request);

    // As of the last time that it was told. The first outlive the windows; the others include those that are gone.
    std::vector<Node> strongholds() const;
    std::vector<Node> NodesAround(engine::Vector2Int centre) const;

    static engine::Bytes EncodeViewport(engine::Vector2Int centre, std::span<const Node> nodes);

private:
    GameFrame Begin(int64_t now);
    std::optional<GameFrame> Tick(int64_t now, engine::Vector2Int centre);
    void Age(Node& node) const;

    int64_t _start = 0, _now = 0;  // server time, in milliseconds
};

}  // namespace loopback
