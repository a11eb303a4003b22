#pragma once

#include "map/framework/core/changes/ChangeBatch.h"
#include "map/framework/core/changes/PropertyBag.h"

namespace game::ZIV::Framework::Map {

// The base of the city's value objects: observed fields, and loose properties beside them. Main thread only.
class MapFieldUpdateVO : public ObservedElement, public PropertyOwner {
public:
    // Delivers the changes of all at once.
    static void NotifyChanged();

    // Drops listeners, pending changes and properties, then calls DoDispose. So does Recycle.
    void Dispose();

protected:
    void OnRecycle() override { Dispose(); }
    virtual void DoDispose() {}

private:
    ChangeBatch& Batch() const final;

    BOOST_DESCRIBE_CLASS(MapFieldUpdateVO, (ObservedElement, PropertyOwner), (NotifyChanged, Dispose), (DoDispose), ())
};

}  // namespace game::ZIV::Framework::Map
