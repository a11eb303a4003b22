#pragma once

#include "engine/core/math/Bounds.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "engine/widgets/pictures/TextureWidget.h"
#include "foundation/Engine.h"

namespace engine {
class ScrollView;
class Toggle;
}  // namespace engine

namespace game {

// Chores of an interface that is built from the kit. A "kit position" is local to UIContainer's root; what needs the
// root or a camera throws while there is none.
class UIUtil {
public:
    using Widget = engine::Widget;
    using SpriteWidget = engine::SpriteWidget;
    using TextureWidget = engine::TextureWidget;
    using ScrollView = engine::ScrollView;
    using Tween = engine::Tween;

    // ---- Coordinates

    // Of a point of the scene: where the UI covers it, in the world and as a kit position.
    static Vector3 GetScreenWorldPosition(Vector3 worldPos);
    static Vector3 GetKitPosition(Vector3 worldPos);
    static Vector3 GetKitPositionOfSceneObject(const SceneObject& object);

    // Of what lies in the UI itself.
    static Vector3 GetKitPosition(const Widget& widget) { return GetKitPosition(*widget.transform); }
    static Vector3 GetKitPosition(const SceneObject& uiObject) { return GetKitPosition(*uiObject.transform); }
    static Vector3 GetKitPosition(const Transform& transform);
    static Vector3 GetKitPositionWithUIWorldPos(Vector3 worldPos);
    static Vector3 GetUIWorldPosWithKitPosition(Vector3 kitPos);
    static bool IsPositionAtScreenTop(Vector3 position);

    // Between pixels and units.
    static Vector3 ScreenPositionToLocalKit(Vector3 screenPos);  // from the bottom left of the design area, fitted in
    static Vector3 ScreenPositionToLocalCenterPivotKit(Vector3 screenPos);  // from the middle; kept on the screen
    static Vector3 LocalKitToScreenPosition(Vector3 kitScreenPos);          // from the screen's bottom left

    static Vector3 GetRandomEndPos(Vector3 fixedEndPos, float range);  // scattered along x

    // ---- Widgets

    // The middle of that edge.
    static Vector3 GetKitWidgetTopPosition(const Widget& widget, engine::Space relativeTo);
    static Vector3 GetKitWidgetBottomPosition(const Widget& widget, engine::Space relativeTo);

    static void SetPivot(Widget* widget, engine::Pivot pivot, bool keepChildPosition);
    static void IncreaseDepth(Widget& widget, int depth, bool recursively);  // does nothing unless `recursively`
    static void MoveParentTo(Transform& parent, Vector3 position);  // its children stay; without any, so does it
    static void SetUIParent(Component& component, Transform* parent);
    static void ForceToggle(engine::Toggle& toggle, bool value);  // the callbacks run also when nothing changes

    // Each goes from the present value, or from the one that is given.
    static Ref<Tween> DOColor(TextureWidget& widget, Colour to, float during);
    static Ref<Tween> DOColor(SpriteWidget& widget, engine::Colour32 to, float during);
    static Ref<Tween> DOColor(Widget& widget, Colour from, Colour to, float during);
    static Ref<Tween> DOAlpha(Widget& widget, float to, float during);
    static Ref<Tween> DOAlpha(Widget& widget, float from, float to, float during);
    static Ref<Tween> DOWidth(Widget& widget, int to, float during);
    static Ref<Tween> DOWidth(Widget& widget, int from, int to, float during);

    // ---- Scrolling

    static void SpringInView(ScrollView& scrollView, Vector3 localPosition);    // by so much, at once
    static void SpringInView(ScrollView& scrollView, const Transform& target);  // as little as will show it
    static void SpringPosInView(ScrollView& scrollView, Vector3 pos);

    // A top or bottom pivot lines that edge of the target up with the view's, a left or right one the opposite edge.
    // Without `animationMode` it moves at once, and doesn't call `onFinished`.
    static void SpringInView(ScrollView& scrollView, const Transform& target, engine::Pivot pivot,
                             bool withinPanel = false, std::function<void()> onFinished = {},
                             bool animationMode = true);

    // Flat, and in the transform's units but not from its origin: only differences between them mean something.
    static engine::Bounds GetTargetBounds(const Transform& relativeTo, const Transform& target);
    static engine::Bounds GetScrollViewBounds(const ScrollView& scrollView);

    // ---- Textures, through the resource facade. The widget keeps what is loaded, until another load, an unload or its
    // end gives that back. What others have put there is only taken off.

    static void LoadTexture(TextureWidget* uiTexture, std::string_view folder, std::string_view texName);
    static void UnloadTexture(TextureWidget* uiTexture);
    // Leaves a widget alone that shows a plain texture.
    static void LoadETC1Info(TextureWidget* uiTexture, std::string_view folder, std::string_view textureName);
    static void UnloadETC1Info(TextureWidget& uiTexture);

    // ---- Texts

    static std::string GetCoordinateString(int x, int y);  // "X:1   Y:2"
    static std::string GetCoordinateString(Vector2Int at) { return GetCoordinateString(at.x, at.y); }
    static std::string GetCommaCoordinateString(int x, int y);                  // "1,2"
    static std::string GetSpaceCoordinateString(int x, int y);                  // "X 1  Y 2"
    static std::string GetSpaceCoordinateString(int blockIndex, int x, int y);  // "# 7 X 1  Y 2"
    static std::string GetUILabelCoordinateString(int x, int y) { return GetCoordinateString(x, y); }
    static std::string GetUILabelCoordinateString(Vector2Int at) { return GetCoordinateString(at); }
    static std::string GetUILabelCommaCoordinateString(int x, int y) { return GetCommaCoordinateString(x, y); }
    static std::string GetUILabelSpaceCoordinateString(int x, int y) { return GetSpaceCoordinateString(x, y); }
    static std::string KitLabelWithColor(std::string_view str, std::string_view color);  // color: "FFD700"
    static std::string KitLabelAddUnderscore(std::string str) { return str; }

private:
    // clang-format off
    BOOST_DESCRIBE_CLASS(UIUtil, (),
        (GetScreenWorldPosition, (Vector3(Vector3)) GetKitPosition, (Vector3(const Widget&)) GetKitPosition,
         (Vector3(const SceneObject&)) GetKitPosition, (Vector3(const Transform&)) GetKitPosition,
         GetKitPositionOfSceneObject, GetKitPositionWithUIWorldPos, GetUIWorldPosWithKitPosition, IsPositionAtScreenTop,
         ScreenPositionToLocalKit, ScreenPositionToLocalCenterPivotKit, LocalKitToScreenPosition, GetRandomEndPos,
         GetKitWidgetTopPosition, GetKitWidgetBottomPosition, SetPivot, IncreaseDepth, MoveParentTo, SetUIParent,
         ForceToggle,
         (Ref<Tween>(TextureWidget&, Colour, float)) DOColor, (Ref<Tween>(SpriteWidget&, engine::Colour32, float)) DOColor,
         (Ref<Tween>(Widget&, Colour, Colour, float)) DOColor,
         (Ref<Tween>(Widget&, float, float)) DOAlpha, (Ref<Tween>(Widget&, float, float, float)) DOAlpha,
         (Ref<Tween>(Widget&, int, float)) DOWidth, (Ref<Tween>(Widget&, int, int, float)) DOWidth,
         (void(ScrollView&, Vector3)) SpringInView, (void(ScrollView&, const Transform&)) SpringInView,
         (void(ScrollView&, const Transform&, engine::Pivot, bool, std::function<void()>, bool)) SpringInView,
         SpringPosInView, GetTargetBounds, GetScrollViewBounds, LoadTexture, UnloadTexture, LoadETC1Info, UnloadETC1Info,
         (std::string(int, int)) GetCoordinateString, (std::string(Vector2Int)) GetCoordinateString,
         (std::string(int, int)) GetSpaceCoordinateString, (std::string(int, int, int)) GetSpaceCoordinateString,
         (std::string(int, int)) GetUILabelCoordinateString, (std::string(Vector2Int)) GetUILabelCoordinateString,
         GetCommaCoordinateString, GetUILabelCommaCoordinateString, GetUILabelSpaceCoordinateString, KitLabelWithColor,
         KitLabelAddUnderscore),
        (), ())
    // clang-format on
};

// A split-alpha picture, as the game's content names it.
class ETC1TextureInfo : public engine::SplitAlphaTexture {
    BOOST_DESCRIBE_CLASS(ETC1TextureInfo, (engine::SplitAlphaTexture), (), (), ())
};

}  // namespace game
