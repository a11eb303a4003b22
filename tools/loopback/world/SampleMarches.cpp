/*
 * Answers both march requests with the list of marches as they stand at the time the client gives.
 * Handle first drops those that are over or far away, then takes the player's order, then adds
 * traffic around the view, and encodes what there is. A march stores where and when it left; its
 * direction and remaining time are computed from that, so nothing has to run between requests.
 */
#include "loopback/world/SampleMarches.h"

#include "loopback/world/Fields.h"

namespace loopback {
namespace {

using engine::Vector2Int;

enum ArmyType { Raiders = 1, Gatherers, Explorers = 5, MineRaiders = 34, AttackWave = 37 };

constexpr float millisecondsPerCell = 1600;
constexpr int64_t stayMilliseconds = 2500;
constexpr int64_t resultMilliseconds = 5000;  // that the client's battle and cheering take once it knows the result
constexpr size_t trafficCount = 7, marchLimit = 40;
// Traffic is added within 8 cells of the view's centre but forgotten only beyond 24, so a short
// move of the view does not lose it.
constexpr float trafficReach = 8, forgottenBeyond = 24;

float CellsBetween(Vector2Int a, Vector2Int b) {
    return Distance(a.ToFloat(), b.ToFloat());
}

bool Fights(int type) {
    return type != Gatherers && type != Explorers;
}

// The home is asked for first, whatever the kind of its node. The range from Camp to LoneBoss
// relies on the order of the Kind enumerators.
ArmyType ArmyAgainst(const SampleWorld::Node& target) {
    if (target.cell == SampleWorld::home) return AttackWave;
    if (target.kind == SampleWorld::Field) return Gatherers;
    if (target.kind == SampleWorld::Mine) return MineRaiders;
    return target.kind >= SampleWorld::Camp && target.kind <= SampleWorld::LoneBoss ? Raiders : Explorers;
}

}  // namespace

int64_t SampleMarches::March::Travel() const {
    return engine::Round<int64_t>(CellsBetween(from, to) * millisecondsPerCell);
}

int64_t SampleMarches::March::TurnsAt() const {
    return leftAt + Travel() + stayMilliseconds;
}

// Ten cells take 16000 ms. Raiders that leave at 0 turn at 18500 and are home at 39500; gatherers,
// with no result to wait for, at 34500.
int64_t SampleMarches::March::HomeAt() const {
    return TurnsAt() + (Fights(type) ? resultMilliseconds : 0) + Travel();
}

engine::Bytes SampleMarches::March::Encode(int64_t now) const {
    const bool returns = now >= TurnsAt();
    const Vector2Int start = returns ? to : from, end = returns ? from : to;
    // While a march stays at its target the difference is negative, hence the lower bound.
    const int64_t remaining = std::max<int64_t>((returns ? HomeAt() : leftAt + Travel()) - now, 0);
    FieldWriter fields;
    fields.Number(1, id).Number(2, type).Number(3, relation).Number(4, returns ? 2 : 1);
    fields.Number(5, start.x).Number(6, start.y).Number(7, end.x).Number(8, end.y);
    fields.Number(9, remaining).Number(10, Travel());
    if (relation != SampleWorld::Self) return fields.Take();
    if (returns && Fights(type)) fields.Number(11, id % 3 == 0 ? 2 : 1);
    if (!returns && remaining < 6000) fields.Text(12, Fights(type) ? "march_charges" : "march_arrives");
    return fields.Take();
}

std::optional<GameFrame> SampleMarches::Handle(const GameFrame& request, const SampleWorld& world) {
    if (request.code != MarchesRequest && request.code != SendMarchRequest) return std::nullopt;
    std::map<int, int64_t> fields = ReadNumbers(request.body);
    const auto cellAt = [&](int field) {
        const auto onMap = [](int64_t cell) { return static_cast<int>(std::clamp<int64_t>(cell, 0, 1199)); };
        return Vector2Int{onMap(fields[field]), onMap(fields[field + 1])};
    };
    // Half the range leaves room for the durations that are added to it.
    const int64_t told = std::clamp<int64_t>(fields[1], 0, INT64_MAX / 2);
    // An order that is sent again after a break may be older than what came before it.
    const int64_t now = request.code == SendMarchRequest ? std::max(told, _now) : told;
    _now = now;
    const Vector2Int centre = cellAt(2);

    std::erase_if(_marches, [&](const March& march) {
        return now >= march.HomeAt() ||
               (march.relation != SampleWorld::Self && CellsBetween(march.to, centre) > forgottenBeyond);
    });
    if (request.code == SendMarchRequest) Send(world, cellAt(4), now);
    AddTraffic(world, centre, now);

    FieldWriter list;
    for (const March& march : _marches) list.Record(FieldWriter::firstList, march.Encode(now));
    return GameFrame{MarchList, list.Take()};
}

void SampleMarches::Send(const SampleWorld& world, Vector2Int target, int64_t now) {
    if (target == SampleWorld::home || _marches.size() >= marchLimit) return;
    const std::vector<SampleWorld::Node> nodes = world.NodesAround(target);
    // NodesAround leaves the strongholds out, so a march to one goes as Explorers, like one to
    // empty ground.
    const auto node = std::ranges::find(nodes, target, &SampleWorld::Node::cell);
    const ArmyType type = node == nodes.end() || node->gone ? Explorers : ArmyAgainst(*node);
    _marches.push_back({++_lastId, type, SampleWorld::Self, SampleWorld::home, target, now});
}

// One march to a node at a time. Where the land was empty, they are on their way already.
void SampleMarches::AddTraffic(const SampleWorld& world, Vector2Int centre, int64_t now) {
    const auto busy = [&] {
        return static_cast<size_t>(std::ranges::count_if(
            _marches, [&](const March& march) { return CellsBetween(march.to, centre) <= trafficReach; }));
    };
    const bool wasEmpty = busy() < trafficCount / 2;
    std::vector<SampleWorld::Node> nodes = world.NodesAround(centre);
    std::ranges::stable_sort(nodes, {}, [&](const SampleWorld::Node& node) { return CellsBetween(node.cell, centre); });
    for (const SampleWorld::Node& target : nodes) {
        if (busy() >= trafficCount || _marches.size() >= marchLimit) return;
        // The nodes are sorted by distance, so the first one beyond the reach ends the search.
        if (CellsBetween(target.cell, centre) > trafficReach) return;
        if (target.gone || std::ranges::count(_marches, target.cell, &March::to)) continue;

        const ArmyType type = ArmyAgainst(target);
        const Vector2Int from = nodes[_random() % std::min<size_t>(nodes.size(), 24)].cell;
        // Braced values are evaluated from left to right, so the new id decides the relation: 0, 1
        // or 2 in turn.
        March march{++_lastId, type, SampleWorld::Relation(_lastId % 3), from, target.cell, now};
        if (type == AttackWave) march.relation = SampleWorld::Enemy;
        if (type == Raiders && CellsBetween(target.cell, SampleWorld::home) <= trafficReach) {
            march.relation = SampleWorld::Self;
            march.from = SampleWorld::home;
        }
        // The start drawn above may be the target itself. It then moves some 8.6 cells away, to
        // one side for odd ids and to the other for even ones.
        if (CellsBetween(march.from, march.to) < 4) march.from = march.to + Vector2Int{_lastId % 2 ? 7 : -7, 5};
        // Sets the departure back until about 5 to 9 seconds remain: with 16000 ms of travel and a
        // random 1000, 10000 have passed and 6000 are left. On short ways 1500 have passed.
        if (wasEmpty) march.leftAt -= std::max<int64_t>(march.Travel() - 5000 - _random() % 4000, 1500);
        _marches.push_back(march);
    }
}

}  // namespace loopback
