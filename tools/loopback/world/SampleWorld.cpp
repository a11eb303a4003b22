/*
 * Computes a world map from a hash instead of storing its nodes: NodeOfSector tells what a part of
 * the map holds, and Age what time has made of it. What carries over between requests is the start
 * and the present time. A WorldRequest sets the start once; it and the ticks move the present on.
 * Tick compares the same nodes before and after that step and pushes those that differ.
 * Strongholds go out with the WorldReply and the ticks, not with viewports.
 */
#include "loopback/world/SampleWorld.h"

#include "loopback/world/Fields.h"

namespace loopback {
namespace {

using engine::Vector2Int;
using WorldNode = SampleWorld::Node;
using enum SampleWorld::Kind;
using enum SampleWorld::Relation;

constexpr uint32_t worldSeed = 2257;
constexpr int worldSide = 1200, sectorSide = 4;
constexpr int64_t roundMilliseconds = 24'000;  // each node changes once in that time, at a moment of its own
constexpr int allianceList = FieldWriter::firstList, nodeList = 63;

enum BuildingState { Constructing = 1, Complete, Repairing, Garrison = 6 };
enum CastleState { Closed = 1, Pve, Truce, Pvp };

constexpr SampleWorld::Alliance theAlliances[] = {{1, "Oakguard", "OAK", "country_a", 0, 6},
                                                  {2, "Grey Wolves", "WLF", "country_b", 1, 15},
                                                  {3, "Sunriders", "SUN", "country_c", 2, 12}};
constexpr std::string_view playerOfRelation[] = {"", "Ingrid", "Ragnar", "You"};

// Cells count from the home, and avoid the mountains that `pack scenery` puts there.
constexpr WorldNode theStrongholds[] = {
    // kind, cell, level, look, alliance, state, building type, territory, attacker
    {Building, {-2, 4}, 1, "fort", 1, Garrison, 1, 5},      {Building, {2, -9}, 1, "tower", 1, Complete, 2, 5},
    {Building, {-5, -11}, 1, "farm", 1, Complete, 12},      {Building, {-8, 1}, 1, "hospital", 1, Complete, 17},
    {Building, {6, -1}, 1, "tower", 1, Constructing, 2, 3}, {Building, {18, -4}, 1, "fort", 2, Complete, 1, 6},
    {Building, {27, -1}, 1, "tower", 2, Repairing, 2, 4},   {Building, {15, -14}, 1, "tower", 2, Garrison, 2, 4},
    {Building, {-20, 0}, 1, "fort", 3, Complete, 1, 6},     {Building, {-28, 6}, 1, "tower", 3, Complete, 2, 4},
    {Castle, {4, 21}, 4, "castle", 2, Pvp, 0, 5, 1},        {Castle, {-18, 21}, 3, "castle", 1, Truce, 0, 6},
    {Castle, {30, 15}, 5, "castle", 0, Closed, 0, 6},       {Castle, {-15, 38}, 2, "castle", 0, Pve, 0, 6},
    {Castle, {-20, -14}, 3, "castle", 3, Truce, 0, 4}};

// Cells count from the home here too, so the village at {0, 0} is the home itself.
constexpr WorldNode theNeighbours[] = {{Village, {0, 0}, 8, "city"},
                                       {Field, {-2, -3}, 3, "wheat"},
                                       {Field, {2, 3}, 2, "timber"},
                                       {Mine, {-3, 0}, 4, "gold"},
                                       {Mine, {2, -2}, 5, "gems"},
                                       {Camp, {0, -4}, 6},
                                       {Camp, {2, 10}, 9},
                                       {LoneCamp, {3, -5}, 4, "tents"},
                                       {Event, {3, 0}, 1, "chest"},
                                       {Nest, {-8, 16}, 12, "nest"},
                                       {Boss, {4, 13}, 20, "lair"},
                                       {LoneBoss, {8, 4}, 25, "dragon"},
                                       {Rover, {-5, -2}, 7, "rover"},
                                       {Palace, {-8, 30}, 1, "palace"}};

struct Commonness {
    SampleWorld::Kind kind;
    std::string_view look;
    uint32_t percent;  // of the sectors
};
// The percents add up to 56, so the draw leaves 44 of 100 sectors empty. Beyond a sum of 100 the
// last rows would not come up.
constexpr Commonness theScattered[] = {
    {Field, "wheat", 8}, {Field, "timber", 7},   {Field, "ore", 5},       {Mine, "gold", 4},   {Mine, "gems", 3},
    {Camp, "", 13},      {LoneCamp, "tents", 4}, {Village, "village", 5}, {Event, "chest", 2}, {Nest, "nest", 2},
    {Rover, "rover", 1}, {Boss, "lair", 1},      {LoneBoss, "dragon", 1}};

// The same cell and purpose give the same 24 bits each time, which lets nodes be computed anew for
// each request. The purpose separates the draws: 1 to 4 are taken for a sector, 5 and 6 for a
// cell. The arithmetic is unsigned and wraps by definition.
uint32_t ChanceAt(Vector2Int cell, int64_t purpose) {
    uint32_t bits = worldSeed + uint32_t(purpose) * 0x27D4EB2Fu + cell.x * 0x85EBCA6Bu + cell.y * 0xC2B2AE35u;
    for (const uint32_t factor : {0x7FEB352Du, 0x846CA68Bu}) bits = (bits ^ bits >> 15) * factor;
    return bits >> 8;
}

bool IsWithin(Vector2Int offset, Vector2Int half) {
    return std::abs(offset.x) <= half.x && std::abs(offset.y) <= half.y;
}

WorldNode AtHome(WorldNode node) {
    node.cell = node.cell + SampleWorld::home;
    return node;
}

// Offsets run from 0 to 2 in a sector of 4 cells, which leaves at least one free row or column
// between the nodes of adjacent sectors. A cell within 2 of a placed node, on both axes, gets
// nothing.
std::optional<WorldNode> NodeOfSector(Vector2Int sector) {
    const Vector2Int cell =
        sector * sectorSide + Vector2Int{int(ChanceAt(sector, 1) % 3), int(ChanceAt(sector, 2) % 3)};
    const auto isNear = [&](const WorldNode& placed) { return IsWithin(AtHome(placed).cell - cell, {2, 2}); };
    if (std::ranges::any_of(theStrongholds, isNear) || std::ranges::any_of(theNeighbours, isNear)) return std::nullopt;
    uint32_t percent = ChanceAt(sector, 3) % 100;
    // Each row takes its share off the draw: 17 passes wheat with 9 left, passes timber with 2
    // left, and falls to ore, as 2 is below 5.
    for (const Commonness& row : theScattered) {
        if (percent < row.percent) return WorldNode{row.kind, cell, int(1 + ChanceAt(sector, 4) % 9), row.look};
        percent -= row.percent;
    }
    return std::nullopt;
}

// The map is not const because operator[] turns an absent field into 0.
Vector2Int CentreOf(std::map<int, int64_t>& request) {
    const auto onMap = [](int64_t cell) { return int(std::clamp<int64_t>(cell, 0, worldSide - 1)); };
    return {onMap(request[2]), onMap(request[3])};
}

}  // namespace

engine::Bytes SampleWorld::Node::Encode() const {
    FieldWriter fields;
    fields.Number(1, kind).Number(2, cell.x).Number(3, cell.y).Number(4, level).Text(5, look).Number(6, relation);
    fields.Text(7, owner).Text(8, gatherer).Number(9, gone).Number(10, state).Number(11, alliance);
    fields.Number(12, buildingType).Number(13, territory).Number(14, attacker).Number(15, status).Number(16, endsAt);
    return fields.Take();
}

std::span<const SampleWorld::Alliance> SampleWorld::alliances() {
    return theAlliances;
}

std::optional<GameFrame> SampleWorld::Handle(const GameFrame& request) {
    if (request.code != WorldRequest && request.code != ViewportRequest && request.code != WorldTick)
        return std::nullopt;
    std::map<int, int64_t> fields = ReadNumbers(request.body);
    const int64_t now = std::clamp<int64_t>(fields[1], 0, INT64_MAX / 2);
    if (request.code == WorldRequest) return Begin(now);
    const Vector2Int centre = CentreOf(fields);
    if (request.code == WorldTick) return Tick(now, centre);
    // The present time is not moved here, so a change that is due remains a difference for the
    // next tick to find.
    return GameFrame{ViewportReply, EncodeViewport(centre, NodesAround(centre))};
}

GameFrame SampleWorld::Begin(int64_t now) {
    // Set once, so that a client that connects again finds the rounds going on.
    if (_start == 0) _start = now;
    _now = std::max(_now, now);
    FieldWriter reply;
    reply.Number(1, ownAlliance);
    for (const Alliance& alliance : theAlliances) {
        FieldWriter fields;
        fields.Number(1, alliance.id).Text(2, alliance.name).Text(3, alliance.alias).Text(4, alliance.country);
        reply.Record(allianceList, fields.Number(5, alliance.style).Number(6, alliance.colour).Take());
    }
    for (const Node& node : strongholds()) reply.Record(nodeList, node.Encode());
    return {WorldReply, reply.Take()};
}

std::optional<GameFrame> SampleWorld::Tick(int64_t now, Vector2Int centre) {
    const auto all = [&] {
        std::vector<Node> nodes = NodesAround(centre);
        std::ranges::copy(strongholds(), std::back_inserter(nodes));
        return nodes;
    };
    const std::vector<Node> before = all();
    _now = std::max(_now, now);
    FieldWriter changes;
    size_t i = 0;
    // Both lists have the same length and order, as Age alters nodes but removes none: a camp that
    // is gone is still listed, with its flag. So the index pairs a node with its former self.
    for (const Node& node : all()) {
        if (node != before[i++]) changes.Record(nodeList, node.Encode());
    }
    GameFrame push{NodesChanged, changes.Take()};
    return push.body.empty() ? std::nullopt : std::optional(std::move(push));
}

engine::Bytes SampleWorld::EncodeViewport(Vector2Int centre, std::span<const Node> nodes) {
    FieldWriter reply;
    reply.Number(2, centre.x).Number(3, centre.y);
    for (const Node& node : nodes) {
        if (!node.gone) reply.Record(nodeList, node.Encode());
    }
    return reply.Take();
}

std::vector<WorldNode> SampleWorld::strongholds() const {
    std::vector<Node> nodes;
    for (const Node& placed : theStrongholds) Age(nodes.emplace_back(AtHome(placed)));
    return nodes;
}

std::vector<WorldNode> SampleWorld::NodesAround(Vector2Int centre) const {
    std::vector<Node> nodes;
    const auto add = [&](std::optional<Node> node) {
        if (node && IsWithin(node->cell - centre, halfWindow)) Age(nodes.emplace_back(*node));
    };
    for (const Node& placed : theNeighbours) add(AtHome(placed));
    // Clamping before the division keeps sectors between 0 and 299 when the window reaches over
    // the edge of the map.
    const auto sectorOf = [](int cell) { return std::clamp(cell, 0, worldSide - 1) / sectorSide; };
    for (int y = sectorOf(centre.y - halfWindow.y); y <= sectorOf(centre.y + halfWindow.y); ++y) {
        for (int x = sectorOf(centre.x - halfWindow.x); x <= sectorOf(centre.x + halfWindow.x); ++x) {
            add(NodeOfSector({x, y}));
        }
    }
    return nodes;
}

// What its present round has made of it.
void SampleWorld::Age(Node& node) const {
    // A node's first round begins up to 18 seconds before the start, so first changes are spread
    // from 6 to 24 seconds after it.
    const int64_t begun = _start - ChanceAt(node.cell, 5) % (roundMilliseconds * 3 / 4);
    const int64_t round = (_now - begun) / roundMilliseconds;
    // The round is added, not hashed, so remainders go up one by one: a field that begins with a
    // remainder of 2 has the relations 2, 3, 0, 0, 0, 1 in successive rounds.
    const uint32_t chance = ChanceAt(node.cell, 6) + uint32_t(round);
    const bool isNeighbour = IsWithin(node.cell - home, {4, 14});
    if (node.kind == Field || node.kind == Mine) {
        node.relation = Relation(chance % 6 < 4 ? chance % 6 : 0);
        if (node.kind == Mine) node.owner = playerOfRelation[node.relation];
        // For a mine, chance / 6 changes every six rounds: for six it can have a gatherer, for the
        // next six just an owner.
        if (node.kind == Field || chance / 6 % 2 == 0) node.gatherer = playerOfRelation[node.relation];
    }
    if (node.kind == Camp) node.gone = !isNeighbour && chance % 8 == 0;
    if (node.kind == Event) node.state = round % 3 == 2;
    if (node.kind == Building && node.alliance != ownAlliance) node.status = chance % 3;
    // The node is a fresh copy of the table's row, so swaps do not add up: odd rounds show the
    // sides exchanged, even ones as in the table.
    if (node.kind == Castle && node.state == Pvp && round % 2 == 1) std::swap(node.alliance, node.attacker);
    if (node.kind >= Palace && node.kind <= Castle) {
        // The end of the present round, or for a building 6 seconds before it: with begun at
        // 100000, round 0 gives 124000, and 118000 for a building.
        node.endsAt = begun + (round + 1) * roundMilliseconds - (node.kind == Building ? roundMilliseconds / 4 : 0);
    }
}

}  // namespace loopback
