/*
 * Copies an engine object in the way its class needs. Scene objects go through World::Copy, and
 * components do too, with the matching one picked from the new object. Anything else is treated as
 * an asset: copied, renamed and handed to the store, which then owns it.
 */
#include "engine/scene/templates/Duplicate.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Material.h"
#include "engine/core/types/TypeInfo.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

Component* CopyComponent(const Component& source) {
    const auto siblings = source.sceneObject->Components();
    // The component is matched by position: the one at place 2 in the source gives the one at
    // place 2 in the copy. This relies on the copy keeping the order of components.
    const size_t place = std::ranges::find(siblings, &source, &Ref<Component>::Get) - siblings.begin();
    const auto copies = World::Copy(*source.sceneObject)->Components();
    return place < copies.size() ? copies[place].Get() : nullptr;
}

Ref<EngineObject> CopyAsset(const EngineObject& source) {
    // These two hold more than their descriptions show.
    if (const auto* material = dynamic_cast<const Material*>(&source)) return MakeRef<Material>(*material);
    if (const auto* texture = dynamic_cast<const Texture2D*>(&source)) return MakeRef<Texture2D>(*texture);
    return RefCast<EngineObject>(CopyDescribed(source));
}

}  // namespace

EngineObject* Duplicate(const EngineObject& source) {
    if (const auto* object = dynamic_cast<const SceneObject*>(&source)) return World::Copy(*object);
    if (const auto* component = dynamic_cast<const Component*>(&source)) return CopyComponent(*component);

    const Ref<EngineObject> copy = CopyAsset(source);
    copy->name = source.name + "(Clone)";
    Assets::Adopt(copy);
    return copy.Get();
}

Ref<Object> CopyDescribed(const Object& source) {
    // The typeid is that of the actual object, so a subclass passed as its base is copied as the
    // subclass.
    const TypeInfo* type = Types::Find(typeid(source));
    if (!type) throw std::invalid_argument(NameOf(typeid(source)) + " isn't listed, and can't be copied");
    const Ref<Object> copy = type->Make();
    for (const FieldInfo& field : type->Fields()) {
        // Static fields belong to the class, not to the copy, and fields that can't be written
        // keep what Make gave them.
        if (field.isStatic || !field.Writable()) continue;
        type->Set(type->AddressOf(*copy), field, type->Get(type->AddressOf(source), field));
    }
    return copy;
}

}  // namespace engine
