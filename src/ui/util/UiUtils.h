#pragma once

#include "engine/core/types/TypeArgument.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

#include <optional>

namespace engine {
class Button;
class Table;
class WidgetRoot;
}  // namespace engine

namespace game {

// Small chores of the chat's views.
class UiUtils {
public:
    static constexpr float tweenTime = 0.26f;

    // The first that was enabled; throws when there is none.
    static engine::WidgetRoot& root();

    // What a notch leaves of the screen, in units of the root.
    static int screenWidth();
    static int screenHeight();

    // Look and collider, at once. A button that has a disabled sprite stays white.
    static void disabledButton(engine::Button* button, Colour disabledColor = Colour::Grey());
    static void enabledButton(engine::Button* button);

    static void Clear(Transform& transform);  // destroys its children inside the call

    // Each descendant's component of that class, depth first.
    template <class T>
    static void TraverseChild(const Transform& transform, const std::function<void(T*)>& callback) {
        Traverse(transform, [&](SceneObject& object) {
            if (T* component = object.Get<T>()) callback(component);
        });
    }
    static void TraverseChild(const engine::TypeArgument& type, const Transform& transform,
                              std::function<void(Component*)> callback);

    static Ref<engine::Steps> Resposition(engine::Table& table);  // a routine: lays it out at the frame's end

    // "[first]second", or the second alone when the first is empty.
    static std::string AddBrackets(std::string_view first, std::string_view second);
    static std::string GetUserNameWithAllianceTag(std::string_view name, std::string_view tag);
    static std::string GetUserNameWithAllianceTagWithK(std::string_view name, std::string_view tag, int k);
    static std::string GetUserNameWithAllianceTagWithK(std::string_view, std::string_view, int64_t /*uid*/) {
        return {};
    }
    static std::string GetKXY(int k, int x, int y, bool underline);
    static std::string ConstNumber(int num) { return std::to_string(num); }  // so short a text needs no memory

    // The address of the last link in a text with markup.
    static std::optional<std::string> GetUrlFromText(std::string_view text);

    // 1, and the repeats that a press of so many seconds has earned: they come ever faster.
    static int GetPressCount(float pressTime);

private:
    static void Traverse(const Transform& transform, const std::function<void(SceneObject&)>& visit);

    BOOST_DESCRIBE_CLASS(UiUtils, (),
                         (tweenTime, root, screenWidth, screenHeight, disabledButton, enabledButton, Clear,
                          (void(const engine::TypeArgument&, const Transform&,
                                std::function<void(Component*)>))TraverseChild,
                          Resposition, AddBrackets, GetUserNameWithAllianceTag,
                          (std::string(std::string_view, std::string_view, int))GetUserNameWithAllianceTagWithK,
                          (std::string(std::string_view, std::string_view, int64_t))GetUserNameWithAllianceTagWithK,
                          GetKXY, ConstNumber, GetUrlFromText, GetPressCount),
                         (), ())
};

}  // namespace game
