#include "engine/scene/templates/TreeCopy.h"

#include "engine/scene/ForeignComponent.h"
#include "engine/scene/Lifecycle.h"

#include <boost/unordered/unordered_flat_map.hpp>

namespace engine {
namespace {

class Copier {
public:
    Ref<SceneObject> Copy(const SceneObject& source, SceneObject* parent) {
        Ref<SceneObject> root = MakeObjects(source, parent);
        for (const auto& [from, to] : _components) CopyComponent(*from, *to);
        return root;
    }

private:
    Ref<SceneObject> MakeObjects(const SceneObject& source, SceneObject* parent) {
        Ref<SceneObject> copy = Lifecycle::MakeObject(source.name, parent);
        copy->flags = source.flags;
        copy->layer = source.layer;
        copy->tag = source.tag;
        copy->SetActive(source.ActiveSelf());
        _copies.emplace(&source, copy.Get());

        for (const Ref<Component>& component : source.Components()) {
            const bool isThere = typeid(*component) == typeid(Transform);
            Component* made = isThere ? copy->transform.Get() : copy->Attach(Lifecycle::MakeAnother(*component));
            made->SetEnabled(component->Enabled());
            _copies.emplace(component.Get(), made);
            if (!isThere) _components.emplace_back(component.Get(), made);
        }
        Lifecycle::CopyPose(*source.transform, *copy->transform);
        for (const Transform* child : source.transform->Children()) MakeObjects(*child->sceneObject, copy.Get());
        return copy;
    }

    void CopyComponent(const Component& from, Component& to) {
        CopyFields(from, to);
        if (const auto* foreign = dynamic_cast<const ForeignComponent*>(&from)) {
            for (const ForeignComponent::Field& field : foreign->Fields()) {
                if (field.shape->kind == ShapeKind::Callback) continue;
                dynamic_cast<ForeignComponent&>(to).SetField(field.name, Copied(foreign->GetField(field.name)));
            }
        }
    }

    void CopyFields(const Object& from, Object& to) {
        const TypeInfo& type = TypeOf(from);
        const void* source = type.AddressOf(from);
        void* target = type.AddressOf(to);
        for (const FieldInfo& field : type.Fields()) {
            if (field.isStatic || !field.Writable() || field.shape->kind == ShapeKind::Callback) continue;
            type.Set(target, field, Copied(type.Get(source, field), field.shape));
        }
    }

    // Lists, maps, records and the described objects that a field holds by Ref are copied. Assets, and whatever else
    // lies outside the tree, are shared.
    Value Copied(Value value, const Shape* shape = nullptr) {
        const Object* object = value.If<Object>();
        if (!object) return value;
        if (const auto known = _copies.find(object); known != _copies.end()) return known->second;

        while (shape && shape->kind == ShapeKind::Optional) shape = shape->element;
        const Shape* element = shape ? shape->element : nullptr;
        if (const List* list = value.If<List>()) {
            const auto copy = Remember(*list, MakeRef<List>());
            for (const Value& item : list->items) copy->items.push_back(Copied(item, element));
            return copy;
        }
        if (const Map* map = value.If<Map>()) {
            const auto copy = Remember(*map, MakeRef<Map>());
            for (const auto& [key, item] : map->Entries()) copy->Set(Copied(key), Copied(item, element));
            return copy;
        }

        const Ref<Object> copy = Blank(*object, shape && shape->owning);
        if (!copy) return value;
        CopyFields(*object, *Remember(*object, copy));
        return copy;
    }

    static Ref<Object> Blank(const Object& like, bool owned) {
        if (const auto* record = dynamic_cast<const RecordBox*>(&like)) return MakeRef<RecordBox>(*record);
        if (!owned || dynamic_cast<const EngineObject*>(&like)) return nullptr;
        const TypeInfo* type = Types::Find(typeid(like));
        return type && type->Own().makeObject && !type->Fields().empty() ? type->Make() : nullptr;
    }

    // The source is kept too: were it a temporary, another could get its address.
    template <class T>
    Ref<T> Remember(const Object& source, Ref<T> copy) {
        _sources.emplace_back(&source);
        _copies.emplace(&source, copy);
        return copy;
    }

    boost::unordered_flat_map<const Object*, Ref<Object>> _copies;
    std::vector<Ref<const Object>> _sources;
    std::vector<std::pair<const Component*, Component*>> _components;
};

}  // namespace

Ref<SceneObject> CopyTree(const SceneObject& source, SceneObject* parent) {
    if (source.Destroyed()) throw std::invalid_argument("\"" + source.name + "\" is destroyed, and can't be copied");
    return Copier().Copy(source, parent);
}

}  // namespace engine
