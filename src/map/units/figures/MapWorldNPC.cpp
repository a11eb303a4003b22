/*
 * Switches a node's troop between its own figures and a battle group, and drives the troops once a
 * frame. The manager's Update reaches each troop, which passes the frame to its members or, in
 * battle, to battleNpc, and does nothing while inactive. OnReinitialize has to come before a
 * battle can show units, since it supplies their parent and paths. OnBattle hides the members and
 * OnIdle shows them again.
 */
#include "map/units/figures/MapWorldNPC.h"

#include "foundation/device/GameMain.h"
#include "map/framework/effects/MapCloudManager.h"
#include "map/framework/layout/MapDirections.h"

namespace game {

void MapWorldNPC::SingleNPC::ChangeState(const NpcStateContext& context) {
    Enter(context);
    PlayState();
}

void MapWorldNPC::SingleNPC::Update() {
    if (state() == State::Idle) return OnNonCombatStatus(false);
    if (state() != State::Walk || !transform) return;
    if (_distance > 0) {
        return transform->SetLocalPosition(transform->LocalPosition() + ToVector3(_targetDirection * TakeStep()));
    }
    // Reached on the frame after the last step, and once for a walk, because the state then turns
    // Idle. The check for 0 keeps the unsigned count from wrapping to 255.
    if (_troop && _troop->moveCount > 0) --_troop->moveCount;
    OnNonCombatStatus(false);
}

void MapWorldNPC::OnReinitialize(Transform* parent, std::vector<std::string> battlePaths, Vector3 place,
                                 std::string_view, bool, uint8_t) {
    _parent = parent;
    monsterBattlePaths = std::move(battlePaths);
    position = place;
    scale = 1;
    moveCount = 0;
    _everInitialised = true;
    _recycle = false;
}

void MapWorldNPC::OnAddChild(Transform& child) {
    if (_recycle) return;
    SingleNPC& member = *_group.emplace_back(MakeRef<SingleNPC>(&child, this));
    child.SetLocalPosition({});
    member.OnScale(scale);
    if (active) member.OnNonCombatStatus(false);
    // A child that arrives during a battle stays hidden like the others until OnIdle.
    if (state == State::Battle) child.sceneObject->SetActive(false);
}

void MapWorldNPC::OnScale(float memberScale) {
    scale = memberScale;
    for (const Ref<SingleNPC>& member : _group) member->OnScale(scale);
    if (battleNpc) battleNpc->OnScale(scale);
}

void MapWorldNPC::OnRecycle() {
    _group.clear();
    state = State::None;
    active = false;
    moveCount = 0;
    _recycle = true;
    if (battleNpc) battleNpc->OnRecycle();
}

void MapWorldNPC::OnBattle(Vector3 targetPosition) {
    // Holds the troop through the call: switching figures off may run code that drops the last
    // other Ref to it.
    const Ref<MapWorldNPC> self(this);
    state = State::Battle;
    if (!_everInitialised) return;
    ShowMembers(false);
    if (!battleNpc) battleNpc = MakeRef<MapWorldBattleNPC>();
    battleNpc->OnBattle(_parent, monsterBattlePaths, GetBattleDirection(targetPosition),
                        GetGetBattleAngle(targetPosition), scale);
}

void MapWorldNPC::OnBattleOver() {
    if (_recycle || !battleNpc) return;
    // The local Ref keeps the group alive through OnRecycle even when battleNpc lets go of it.
    // While fighters are listed the group stays, and the next OnBattle uses it again.
    const Ref<MapWorldBattleNPC> group = battleNpc->fighter.empty() ? std::exchange(battleNpc, nullptr) : battleNpc;
    group->OnRecycle();
}

void MapWorldNPC::OnIdle() {
    if (_recycle) return;
    const Ref<MapWorldNPC> self(this);
    OnBattleOver();
    state = State::Idle;
    ShowMembers(true);
    for (const Ref<SingleNPC>& member : _group) member->OnIdle();
}

// By place, since the components of a figure may do anything.
void MapWorldNPC::ShowMembers(bool shown) {
    for (size_t i = 0; i < _group.size(); ++i) {
        if (const Transform* figure = _group[i]->transform) figure->sceneObject->SetActive(shown);
    }
}

void MapWorldNPC::Update() {
    if (!active) return;
    if (state != State::Battle) {
        for (const Ref<SingleNPC>& member : _group) member->Update();
    } else if (battleNpc) {
        battleNpc->Update();
    }
}

int MapWorldNPC::GetBattleDirection(Vector3 targetPosition) const {
    return MapDirections::GetStateIndex((targetPosition - position).XY());
}

float MapWorldNPC::GetGetBattleAngle(Vector3 targetPosition) const {
    const Vector2 way = (targetPosition - position).XY();
    const float angle = Angle(Vector2::Up(), way);
    // The sign tells the side: a target straight to the right gives -90, one straight to the left
    // 90. Straight down has x = 0 and stays at 180.
    return way.x > 0 ? -angle : angle;
}

void MapWorldNPC::AddArea(const std::string& id, Area block) {
    constexpr float edge = 0.5f;
    const auto [low, high] = block;
    // Strips from an earlier call with this id are replaced. A block from (-0.2, -0.1) to (0.3,
    // 0.2) leaves x -0.5 to -0.2 and x 0.3 to 0.5 at full height, and below and above it just the
    // span from -0.2 to 0.3, so that strips don't overlap. A side where the block reaches the edge
    // gets none.
    std::vector<Area>& strips = areasMap[id] = {};
    if (low.x > -edge) strips.push_back({{{-edge, -edge}, {low.x, edge}}});
    if (low.y > -edge) strips.push_back({{{low.x, -edge}, {high.x, low.y}}});
    if (high.x < edge) strips.push_back({{{high.x, -edge}, {edge, edge}}});
    if (high.y < edge) strips.push_back({{{low.x, high.y}, {high.x, edge}}});
}

void MapWorldNPCManager::Initialize() {
    _frames.push_back(GameMain::EachFrame([this] { Update(); }));
    MapCloudManager::instance().Initialize();
}

void MapWorldNPCManager::Dispose() {
    if (!_frames.empty()) _frames.pop_back();
    monsterMap.Clear();
    MapCloudManager::instance().Dispose();
}

// By place: a troop's update may end others.
void MapWorldNPCManager::Update() {
    for (int i = 0; i < monsterMap.Count(); ++i) {
        if (const Ref<MapWorldNPC> troop = monsterMap.At(i)) troop->Update();
    }
}

}  // namespace game
