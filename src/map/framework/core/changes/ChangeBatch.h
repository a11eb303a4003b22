#pragma once

#include "engine/time/Timer.h"
#include "map/framework/core/MapElement.h"

namespace game::ZIV::Framework::Map {

class ChangeBatch;

// An element whose listeners hear once, after the frame's updates, which of its fields have changed. Without listeners
// nothing is recorded. Main thread only.
class ObservedElement : public MapElement {
public:
    // Stores a value that differs, and records the name. NaN always differs.
    template <class T>
    bool SetAndAddChange(std::type_identity_t<T> value, T& field, std::string_view name) {
        if (value == field) return false;
        field = std::move(value);
        ScheduleChange(name);
        return true;
    }

    // The same, as scripts know it.
    bool SetBoolAndAddChange(bool value, bool& field, std::string_view name);
    bool SetByteAndAddChange(uint8_t value, uint8_t& field, std::string_view name);
    bool SetShortAndAddChange(int16_t value, int16_t& field, std::string_view name);
    bool SetIntAndAddChange(int value, int& field, std::string_view name);
    bool SetLongAndAddChange(int64_t value, int64_t& field, std::string_view name);
    bool SetFloatAndAddChange(float value, float& field, std::string_view name);
    bool SetDoubleAndAddChange(double value, double& field, std::string_view name);
    bool SetStringAndAddChange(std::string value, std::string& field, std::string_view name);

    void ScheduleChange(std::string_view name);
    void AddChange(std::string_view name) { ScheduleChange(name); }

    // Drops its listeners and the names that they have yet to hear. Clear also drops those of its whole family.
    virtual void ClearFieldChange();
    void Clear();

    Event<const std::string&> onFieldChanged;

protected:
    // The same one for the whole family.
    virtual ChangeBatch& Batch() const = 0;

private:
    friend class ChangeBatch;

    int _notifyIdx = -1;  // its place in the batch

    BOOST_DESCRIBE_CLASS(ObservedElement, (MapElement),
                         (SetBoolAndAddChange, SetByteAndAddChange, SetShortAndAddChange, SetIntAndAddChange,
                          SetLongAndAddChange, SetFloatAndAddChange, SetDoubleAndAddChange, SetStringAndAddChange,
                          ScheduleChange, AddChange, ClearFieldChange, Clear, onFieldChanged),
                         (), ())
};

// The pending changes of a family of elements, which one delayed call delivers: elements, and the names of each, in
// the order of their first change. What a listener changes comes in the next frame. A listener's exception is logged,
// and costs the rest of the batch.
//
//     struct NodeChanges : ChangeBatch, Singleton<NodeChanges> {};
class ChangeBatch {
public:
    ~ChangeBatch() { Clear(); }

    void Deliver();
    void Clear();

private:
    friend class ObservedElement;

    struct Changes {
        Ref<ObservedElement> element;  // null when it has withdrawn
        std::vector<std::string> names;
    };

    void Record(ObservedElement& element, std::string_view name);
    std::vector<Changes> TakePending();

    std::vector<Changes> _pending;
    std::vector<std::vector<std::string>> _spareNames;  // empty, but with room
    engine::TimerHandle _delivery;
};

}  // namespace game::ZIV::Framework::Map
