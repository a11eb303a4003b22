#pragma once

#include "collections/ResetAtEnd.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"
#include "foundation/geometry/ColorUtil.h"

namespace game {

// What shows where a building may be put: tinted squares under it, and the grid over the city. Main thread only.
class CityTileHighLighter {
public:
    // One square. Hiding it hands it back: the next one that is asked for may be this one.
    class TileHighLightObject : public Object {
    public:
        static constexpr Colour availableCol = HexColour(0x808080, 128 / 255.0f);
        static constexpr Colour inavailableCol = HexColour(0xFF0000, 128 / 255.0f);

        explicit TileHighLightObject(Transform* parent);

        void Reset(Transform* parent);  // hides it there
        void SetWidth(int width);       // in tiles
        void SetArrow(bool addArrow);

        Vector3 localPosition() const { return _localPosition; }
        void set_localPosition(Vector3 position);
        bool available() const { return _available; }
        void set_available(bool value);
        bool visable() const { return _instance && _instance->ActiveSelf(); }
        void set_visable(bool shown);

        bool isSceneObjectAvailable() const { return _instance != nullptr; }
        void Dispose();

    private:
        Weak<SceneObject> _instance;
        std::vector<Weak<engine::Renderer>> _renderers;
        Vector3 _localPosition;
        bool _available = false, _hadParent = false;
        int _oldWidth = -1;

        BOOST_DESCRIBE_CLASS(TileHighLightObject, (),
                             (availableCol, inavailableCol, Reset, SetWidth, SetArrow, localPosition, set_localPosition,
                              available, set_available, visable, set_visable, isSceneObjectAvailable, Dispose),
                             (), ())
    };

    // The grid, which is loaded when it is first shown.
    class CityGridObject : public Object {
    public:
        void Initialze();
        void ShowGrid(Vector3 postion);
        void HideGrid();

    private:
        Weak<SceneObject> _instance;

        BOOST_DESCRIBE_CLASS(CityGridObject, (), (Initialze, ShowGrid, HideGrid), (), ())
    };

    // Corners that pulse round a building, green or red. The highlighter itself never shows them.
    class BuildingSelecter : public Object {
    public:
        static constexpr std::string_view SELECTER_PATH = "CityBuilding/BuildingSelectTriangle";

        SceneObject* sceneObject();  // loads it
        engine::SpriteRenderer* renderer() const { return _renderer; }
        bool Available() const { return _available; }
        void set_Available(bool value);
        void PlayAnim(float startWidth, float endWidth);
        void Hide(Transform* newParent);
        void Dispose();

    private:
        void StopAnim();

        Weak<SceneObject> _instance;
        Weak<engine::SpriteRenderer> _renderer;
        Ref<engine::Tween> _tweener;
        bool _available = true;

        BOOST_DESCRIBE_CLASS(BuildingSelecter, (),
                             (SELECTER_PATH, sceneObject, renderer, Available, set_Available, PlayAnim, Hide, Dispose),
                             (), ())
    };

    using Square = Ref<TileHighLightObject>;

    // Null without a parent. The first, with arrows, lies under a building of that width; the second where it is put.
    static Square AddHighLight(SceneObject* parent, int width);
    static Square AddHightLighter(SceneObject* parent, int width, Vector3 localPos, bool available);
    static void ChangeHighLightColor(bool available);  // of all that show

    // All squares, one, or some.
    static void Reset(Transform* newParent);
    static void Reset(TileHighLightObject* highLighter, Transform* newParent);
    static void Reset(const std::vector<Square>& highLighters, Transform* newParent);
    static void Dispose();  // the grid stays

    static void ShowCityGrid(Vector3 postion);
    static void HideGrid();

    // Scripts call these; there is no selector.
    static void ShowSelector(int /*width*/, Vector3 /*buildingLocalPos*/, Transform* /*parent*/) {}
    static void SetSelectorColor(bool /*available*/) {}
    static void HideSelector(Transform* /*newParent*/) {}

    static Square GetTileEffect(Transform* parent);  // the first hidden one, else a new one
    static Square AllocateHighlighter(Transform* parent);

private:
    static Square Show(const SceneObject* parent, int width, Vector3 localPos, bool withArrows);

    static inline std::vector<Square> _tileEffects;
    static inline Ref<CityGridObject> _gridObject;
    static inline const ResetAtEnd _reset{_tileEffects, _gridObject};

    // clang-format off
    BOOST_DESCRIBE_CLASS(CityTileHighLighter, (),
                         (AddHighLight, AddHightLighter, ChangeHighLightColor, (void (Transform*)) Reset,
                          (void (TileHighLightObject*, Transform*)) Reset,
                          (void (const std::vector<Square>&, Transform*)) Reset,
                          Dispose, ShowCityGrid, HideGrid, ShowSelector, SetSelectorColor, HideSelector, GetTileEffect,
                          AllocateHighlighter),
                         (), ())
    // clang-format on
};

// The parts of a display of the tiles' coordinates, for whoever draws one.
class CityGridCoordDisplay : public Component {
public:
    Transform* coordsParent();  // made when it is first asked for
    engine::MeshHolder* mesh() const;

    int gridWidth = 68;
    float charSize = 0.002f;
    int fontSize = 25;

private:
    Weak<Transform> _coordsParent;

    BOOST_DESCRIBE_CLASS(CityGridCoordDisplay, (Component), (coordsParent, mesh, gridWidth, charSize, fontSize), (), ())
};

}  // namespace game
