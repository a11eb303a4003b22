#include "engine/animation/ClipRun.h"

#include "engine/core/Log.h"
#include "engine/core/types/TypeInfo.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Clock.h"

#include <fmt/format.h>

namespace engine {
namespace {

constexpr int lapsPerStepLimit = 100;  // so that a very short loop can't hold up a frame

Vector4 NumbersOfKey(const std::vector<float>& key) {
    Vector4 numbers;
    for (size_t axis = 0; axis < 4; ++axis) numbers[axis] = key[std::min(axis + 1, key.size() - 1)];
    return numbers;
}

// Scripts may change a clip while it plays.
void RequireKeys(const ClipCurve& curve) {
    if (curve.keys.empty() || std::ranges::any_of(curve.keys, [](const auto& key) { return key.size() < 2; })) {
        throw std::runtime_error(fmt::format("the keys of {} need a time and a value", curve.member));
    }
}

Vector4 NumbersOfCurve(const ClipCurve& curve, float time, bool holds) {
    RequireKeys(curve);
    const auto& keys = curve.keys;
    const auto next = std::ranges::find_if(keys, [time](const auto& key) { return key[0] > time; });
    if (next == keys.begin()) return NumbersOfKey(*next);
    const auto& before = next[-1];
    if (holds || next == keys.end()) return NumbersOfKey(before);
    const float share = Eased(curve.ease, InverseLerp(before[0], next->front(), time));
    return LerpUnclamped(NumbersOfKey(before), NumbersOfKey(*next), share);
}

Value ValueOfNumbers(Vector4 numbers, ValueKind kind) {
    switch (kind) {
        case ValueKind::Bool: return numbers.x != 0;
        case ValueKind::Int32: return Round(numbers.x);
        case ValueKind::Vector2: return numbers.XYZ().XY();
        case ValueKind::Vector3: return numbers.XYZ();
        case ValueKind::Vector4: return numbers;
        case ValueKind::Colour: return Colour::FromVector(numbers);
        default: return numbers.x;
    }
}

using PoseSetter = void (Transform::*)(Vector3);

// Most curves write one of these, and are spared the way through the description.
PoseSetter PoseSetterOf(const EngineObject& object, std::string_view member) {
    if (typeid(object) != typeid(Transform)) return nullptr;
    if (member == "LocalPosition") return &Transform::SetLocalPosition;
    if (member == "LocalAngles") return &Transform::SetLocalAngles;
    return member == "LocalScale" ? &Transform::SetLocalScale : nullptr;
}

}  // namespace

// What a curve writes to. The keys stay in the clip: a crowd shares them, and so finds them in the cache.
struct ClipRun::Target {
    Target(const ClipCurve& curve, size_t curveIndex, EngineObject& found)
        : index(curveIndex),
          object(&found),
          poseSetter(PoseSetterOf(found, curve.member)),
          type(&TypeOf(static_cast<const Object&>(found))),
          self(type->AddressOf(found)),
          setter(type->FindMethod("Set" + curve.member, 1)),
          field(type->FindField(curve.member)) {
        if (!setter && !field) throw std::runtime_error(fmt::format("{} has no {}", type->Name(), curve.member));
        RequireKeys(curve);
        kind = (setter ? setter->parameters[0] : field->shape)->plain;
        if (field) before = type->Get(self, *field);
        for (const std::string& getter : {curve.member, "Get" + curve.member, curve.member + "Self"}) {
            if (type->HasMethod(getter, 0)) before = type->Call(self, getter, {});
        }
    }

    void Show(const AnimationClip& clip, float time) const {
        if (!object) return;
        const Vector4 numbers = NumbersOfCurve(clip.curves.at(index), time, kind == ValueKind::Bool);
        if (!poseSetter) return Write(ValueOfNumbers(numbers, kind));
        (static_cast<Transform*>(self)->*poseSetter)(numbers.XYZ());
    }

    void Write(const Value& value) const {
        if (!object || value.IsNone()) return;
        if (!setter) return type->Set(self, *field, value);
        type->Call(self, *setter, {&value, 1});
    }

    size_t index;  // of its curve
    Weak<EngineObject> object;
    PoseSetter poseSetter;
    const TypeInfo* type;
    void* self;  // the object, as that type
    const MethodInfo* setter;
    const FieldInfo* field;
    ValueKind kind;
    Value before;
};

ClipRun::ClipRun(Ref<AnimationClip> clip, SceneObject* object, bool loop, double time)
    : _clip(std::move(clip)), _object(object), _time(time), _loop(loop) {}

ClipRun::~ClipRun() = default;

int ClipRun::Advance(double seconds) {
    const Ref<ClipRun> self(this);
    const double length = _clip->length;
    const bool repeats = _loop && length > 0;
    const double from = std::exchange(_time, _time + seconds);
    if (_over) return 0;

    const auto lapOf = [length](double time) { return std::floor((time + 1e-5) / length); };
    _over = !_loop && (seconds < 0 ? _time <= 0 : Clock::Reached(_time, length));
    const int ends = repeats ? Truncate(std::abs(lapOf(_time) - lapOf(from))) : _over;
    const bool fresh = std::exchange(_fresh, false);
    Pose();
    if (seconds >= 0) CallMarks(from, from + seconds, fresh);
    return std::min(ends, lapsPerStepLimit);
}

void ClipRun::Pose() {
    if (!std::exchange(_searched, true)) FindTargets();
    const Ref<ClipRun> self(this);
    const double length = _clip->length;
    const auto time = static_cast<float>(_loop && length > 0 ? _time - std::floor(_time / length) * length : _time);
    for (Target& target : _targets) {
        if (!Guarded([&] { target.Show(*_clip, time); })) target.object = nullptr;
    }
}

void ClipRun::Restore() {
    const Ref<ClipRun> self(this);
    for (const Target& target : _targets) Guarded([&target] { target.Write(target.before); });
}

void ClipRun::SetTime(double seconds) {
    _time = seconds;
    _fresh = true;
    _over = false;
    ++_jumps;
}

void ClipRun::FindTargets() {
    _targets.reserve(_clip->curves.size());
    for (size_t index = 0; index < _clip->curves.size(); ++index) {
        const ClipCurve& curve = _clip->curves[index];
        const Transform* place = _object ? _object->transform->Find(curve.path) : nullptr;
        if (!place) continue;
        EngineObject* found = place->sceneObject;
        if (curve.component != "SceneObject") found = place->sceneObject->Get(curve.component);
        try {
            if (found) _targets.emplace_back(curve, index, *found);
        } catch (const std::exception& error) {
            Log::Error(fmt::format("clip \"{}\": {}", _clip->name, error.what()));
        }
    }
}

void ClipRun::CallMarks(double from, double to, bool withFirst) {
    if (_clip->marks.empty()) return;
    const double length = _clip->length;
    const int jumps = _jumps;
    const int laps = _loop && length > 0 ? lapsPerStepLimit : 1;
    double start = laps > 1 ? std::floor(from / length) * length : 0;
    for (int lap = 0; lap < laps && Clock::Reached(to, start); ++lap, start += length) {
        for (size_t at = 0; at < _clip->marks.size(); ++at) {
            const double time = start + _clip->marks[at].time;
            const bool behind = withFirst ? !Clock::Reached(time, from) : Clock::Reached(from, time);
            if (behind || !Clock::Reached(to, time)) continue;
            if (_stopped || _jumps != jumps || !_object) return;
            const Mark mark = _clip->marks[at];
            _object->Send(mark.method, mark.argument);
        }
    }
}

}  // namespace engine
