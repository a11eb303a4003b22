#pragma once

// The components of the nodes' entities, each with a new getter, context or factory.

#include "map/entities/components/MapEffectComponent.h"
#include "map/entities/components/MapSpriteComponent.h"
#include "map/entities/components/MapTemplateComponent.h"

namespace game::entity_parts {

using Part = Ref<IMapEntityComponent>;

template <class Getter>
Part Model() {
    return MapTemplateComponent::Make(*MakeRef<Getter>());
}

template <class Getter>
Part Picture() {
    return MapSpriteComponent::Make(*MakeRef<Getter>());
}

// One whose name may change while it is bound.
template <class Getter>
Part ChangingPicture(Ref<MapSpriteComponent::SpriteContext> context = nullptr) {
    const auto picture = MapSpriteComponent::Make(*MakeRef<Getter>(), nullptr, /*refreshOnAppear=*/true);
    picture->spriteContext = std::move(context);
    return picture;
}

template <class Context>
Part Effect(uint8_t type) {
    return MapEffectComponent::Make(*MakeRef<Context>(), type);
}

template <class Component, class Factory>
Part Bar() {
    return Component::Make(MakeRef<Factory>());
}

}  // namespace game::entity_parts
