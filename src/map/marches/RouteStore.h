#pragma once

#include "collections/ILDictionary.h"
#include "map/framework/core/MapContents.h"

#include <deque>

namespace game {

// What marches and their lines share: an id, the two cells, and one display record.
class RouteElement : public MapElement {
public:
    void GetDisplayData(VisibleQueue& queue) override { queue.Add(*_display); }

    std::string id;
    int startX = 0, startY = 0, endX = 0, endY = 0;

protected:
    RouteElement(MapObjectDisplayType displayType, int& serial);

    // Each use has an identity of its own. Else an object that is taken again before the tree has let go of it would
    // keep its entity, with the model or material of its last use.
    void OnReinitialise() override;

private:
    template <class>
    friend class RouteStore;

    const Ref<MapDisplayData> _display = MakeRef<MapDisplayData>();
    int64_t _uses = 0;
    bool _cached = false;

    BOOST_DESCRIBE_CLASS(RouteElement, (MapElement), (id, startX, startY, endX, endY), (), ())
};

// Marches or lines by their ids, and a pool of those that are out of use. To follow the server's list: MarkOld, then
// CreateOrRetrive, UpdateFrom and MarkNew for each that it names, then RemoveOld. Main thread only.
template <class Element>
class RouteStore : public IMapContent {
public:
    Element* Get(std::string_view id) const { return _stored[id].Get(); }

    // Whether it is new.
    bool CreateOrRetrive(const std::string& id, Ref<Element>& element) {
        if ((element = _stored[id])) return false;
        const Ref<Element> taken = Get();
        if ((element = _stored[id])) {  // one of its listeners has made it
            Recycle(*taken);
            return false;
        }
        element = taken;
        element->id = id;
        _stored.Set(id, element);
        return true;
    }

    void Remove(std::string id) {
        const Ref element = _stored[id];
        if (!element) return;
        BeforeRemove(*element);
        Recycle(*element);
        _stored.Remove(id);
    }

    void MarkOld() { _old = _stored; }
    void MarkNew(std::string_view id) { _old.Remove(id); }
    void RemoveOld() {
        for (const std::string& id : _old.KeyList()) Remove(id);
    }

    void Clear() override {
        for (const Ref<Element>& element : _stored.ToList()) Recycle(*element);
        _stored.Clear();
        _old.Clear();
        _caches.clear();
    }

    // The pool, also for those that aren't stored. Get gives the one that has waited longest, reinitialised; Recycle
    // ignores one that waits already.
    static Ref<Element> Create() { return MakeRef<Element>(); }
    Ref<Element> Get() {
        const Ref<Element> element = _caches.empty() ? Create() : _caches.front();
        if (!_caches.empty()) _caches.pop_front();
        element->_cached = false;
        element->Reinitialise();
        return element;
    }
    void Recycle(Element& element) {
        if (std::exchange(element._cached, true)) return;
        element.Recycle();
        _caches.emplace_back(&element);
    }

protected:
    const ILDictionary<std::string, Ref<Element>>& Stored() const { return _stored; }
    virtual void BeforeRemove(Element&) {}

private:
    ILDictionary<std::string, Ref<Element>> _stored, _old;
    std::deque<Ref<Element>> _caches;

    // clang-format off
    BOOST_DESCRIBE_CLASS(RouteStore, (IMapContent),
                         ((Element* (std::string_view) const) Get, CreateOrRetrive, Remove, MarkOld, MarkNew, RemoveOld,
                          Create, (Ref<Element> ()) Get, Recycle),
                         (), ())
    // clang-format on
};

}  // namespace game
