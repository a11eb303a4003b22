#pragma once

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

namespace game::match3::tools {

class LoadUtil {
public:
    // Plays a clip of the object's ClipPlayer, or else of "Match3/Animations/"; the player is added if need be. The
    // callback comes at the clip's end, unless the object becomes inactive. A missing clip does nothing at all.
    static void PlayAnimation(Component& owner, std::string_view clip, std::function<void()> callback);
    static void PlayAnimation(SceneObject& object, std::string_view clip);

    BOOST_DESCRIBE_CLASS(LoadUtil, (),
                         ((void(Component&, std::string_view, std::function<void()>))PlayAnimation,
                          (void(SceneObject&, std::string_view))PlayAnimation),
                         (), ())
};

}  // namespace game::match3::tools
