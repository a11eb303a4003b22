#pragma once

#include "map/framework/core/ChangeBatch.h"
#include "map/framework/core/PropertyBag.h"

namespace game::ZIV::Framework::Map {

// The base of the city's value objects: observed fields, and loose properties beside them. Main thread only.
class MapFieldUpdateVO : public ObservedElement {
public:
    // Delivers the changes of all at once.
    static void NotifyChanged();

    // Drops listeners, pending changes and properties, then calls DoDispose. So does Recycle.
    void Dispose();

    // The properties, as scripts know them. The capacity is ignored.
    using Key = std::string_view;
    int GetIntProperty(Key key, int absent = 0) const { return _properties.Get<int>(key, absent); }
    int64_t GetLongProperty(Key key, int64_t absent = 0) const { return _properties.Get<int64_t>(key, absent); }
    int8_t GetSbyteProperty(Key key, int8_t absent = 0) const { return _properties.Get<int8_t>(key, absent); }
    bool GetBoolProperty(Key key, bool absent = false) const { return _properties.Get<bool>(key, absent); }
    std::string GetStringProperty(Key key, std::string absent = {}) const {
        return _properties.Get<std::string>(key, std::move(absent));
    }
    void SetIntProperty(Key key, int value, int /*capacity*/ = 5) { _properties.Set<int>(key, value); }
    void SetLongProperty(Key key, int64_t value, int /*capacity*/ = 5) { _properties.Set<int64_t>(key, value); }
    void SetSbyteProperty(Key key, int8_t value, int /*capacity*/ = 5) { _properties.Set<int8_t>(key, value); }
    void SetBoolProperty(Key key, bool value, int /*capacity*/ = 5) { _properties.Set<bool>(key, value); }
    void SetStringProperty(Key key, std::string value, int /*capacity*/ = 5) {
        _properties.Set<std::string>(key, std::move(value));
    }
    void RemoveIntProperty(Key key) { _properties.Remove<int>(key); }
    void RemoveLongProperty(Key key) { _properties.Remove<int64_t>(key); }
    void RemoveSbyteProperty(Key key) { _properties.Remove<int8_t>(key); }
    void RemoveBoolProperty(Key key) { _properties.Remove<bool>(key); }
    void RemoveStringProperty(Key key) { _properties.Remove<std::string>(key); }
    void ClearProperty() { _properties.Clear(); }

protected:
    void OnRecycle() override { Dispose(); }
    virtual void DoDispose() {}

private:
    ChangeBatch& Batch() const final;

    PropertyBag _properties;

    BOOST_DESCRIBE_CLASS(MapFieldUpdateVO, (ObservedElement),
                         (NotifyChanged, Dispose, GetIntProperty, GetLongProperty, GetSbyteProperty, GetBoolProperty,
                          GetStringProperty, SetIntProperty, SetLongProperty, SetSbyteProperty, SetBoolProperty,
                          SetStringProperty, RemoveIntProperty, RemoveLongProperty, RemoveSbyteProperty,
                          RemoveBoolProperty, RemoveStringProperty, ClearProperty),
                         (DoDispose), ())
};

}  // namespace game::ZIV::Framework::Map
