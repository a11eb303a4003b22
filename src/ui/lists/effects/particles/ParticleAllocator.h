#pragma once

#include "ui/lists/effects/particles/ParticleAnimation.h"

namespace game {

// Takes particles from SceneObjectPool2, and gives them back. The initializer, if there is one, is called for each.
// A missing template gives null, or an empty list. Copies of a template that is named by its path are pooled by that.
class ParticleAllocator {
public:
    using Initializer = ParticleEffect::SceneObjectAction;
    using Particles = ParticleEffect::Particles;

    static Particles Allocator(SceneObject* source, int count, Initializer initializer);  // active
    static SceneObject* Allocator(SceneObject* source, Initializer initializer, bool autoActive);
    static SceneObject* Allocator(SceneObject* source, std::string_view cacheName, Initializer initializer,
                                  bool autoActive);
    static SceneObject* Allocator(std::string_view templatePath, Initializer initializer, bool autoActive);
    static Particles Allocator(std::string_view templatePath, int count, Initializer initializer, bool autoActive);

    static void Recyle(SceneObject* go);
    static void Recyle(const Particles& goList, bool moveToPoolParent = true);
    static void Recyle(Value /*data*/, const Particles& goList) { Recyle(goList); }  // an emission's onAllComplete

private:
    using Text = std::string_view;

    // clang-format off
    BOOST_DESCRIBE_CLASS(ParticleAllocator, (),
                         ((Particles (SceneObject*, int, Initializer)) Allocator,
                          (SceneObject* (SceneObject*, Initializer, bool)) Allocator,
                          (SceneObject* (SceneObject*, Text, Initializer, bool)) Allocator,
                          (SceneObject* (Text, Initializer, bool)) Allocator,
                          (Particles (Text, int, Initializer, bool)) Allocator, (void (SceneObject*)) Recyle,
                          (void (const Particles&, bool)) Recyle, (void (Value, const Particles&)) Recyle),
                         (), ())
    // clang-format on
};

}  // namespace game
