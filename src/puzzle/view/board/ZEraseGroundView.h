#pragma once

#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/render/renderers/TextMesh.h"
#include "puzzle/core/level/ZEraseElementCreator.h"
#include "puzzle/view/board/ZEraseGroundMesh.h"
#include "puzzle/view/elements/ZEraseBaseView.h"

#include <unordered_map>

namespace game {

// An end of a worm hole.
class ZEraseWormHoleView : public ZEraseBaseView {
public:
    void PlayEffect();  // from its start

    Weak<SceneObject> effectOnce;

    BOOST_DESCRIBE_CLASS(ZEraseWormHoleView, (ZEraseBaseView), (PlayEffect, effectOnce), (), ())
};

// Marks a cell at which collectibles leave.
class ZEraseCollectorPointView : public ZEraseBaseView {
    void OnStarted() override;

    BOOST_DESCRIBE_CLASS(ZEraseCollectorPointView, (ZEraseBaseView), (), (), ())
};

// Shows what a generator drops beside normal pieces.
class ZEraseSpecialCreatorView : public Component {
public:
    using Items = std::vector<Weak<engine::SpriteRenderer>>;

    void Init(const std::vector<ZElementName>& kinds);
    Items SetupDisplay(int count);  // shows only the places for so many kinds, and gives them
    static float GetResRotate(ZElementName kind);

    Items items1, items2, items3;
    Weak<SceneObject> itemRoot;

    BOOST_DESCRIBE_CLASS(ZEraseSpecialCreatorView, (Component),
                         (Init, SetupDisplay, GetResRotate, items1, items2, items3, itemRoot), (), ())
};

// The floor of a page, drawn by the ZEraseGroundMesh beside it, and the marks on it. Where there is none, or its
// template is missing, a mark reads as null.
class ZEraseGroundView : public Component {
public:
    void Init(const ZEraseMapData& page);
    void CreateAir(const ZEraseMapData& page, ZCoordinate cell);  // only between two cells of its column
    static void PutItem(Transform& item, ZCoordinate cell, float yOffset, float xOffset = 0);

    void AddSpecialGenPos(ZCoordinate cell, const CreatorNormal& creator);
    SceneObject* GetSpecialCreator(ZCoordinate cell) const { return MarkAt(_specialCreators, cell); }
    void RemoveSpecialGenPos(ZCoordinate cell) { Remove(_specialCreators, cell); }

    void AddWormHole(ZCoordinate cell, bool isHead);  // a head is where pieces go in
    ZEraseWormHoleView* GetWormHoleView(ZCoordinate cell) const;
    void SetWormHoleColor(ZCoordinate cell, int index);  // writes index + 1 on it
    void RemoveWormHole(ZCoordinate cell) { Remove(_wormHoles, cell); }
    void ClearWormWole();

    static engine::TextMesh* CreateLabel(std::string text, Transform* parent, Vector2 position, float offset);

private:
    using Marks = std::unordered_map<ZCoordinate, Weak<SceneObject>>;

    void OnCreated() override;
    SceneObject* AddMark(std::string_view name, ZCoordinate cell, float yOffset);
    static SceneObject* MarkAt(const Marks& marks, ZCoordinate cell);
    static void Remove(Marks& marks, ZCoordinate cell);

    Weak<ZEraseGroundMesh> _groundMesh;
    Marks _wormHoles, _specialCreators;

    BOOST_DESCRIBE_CLASS(ZEraseGroundView, (Component),
                         (Init, CreateAir, PutItem, AddSpecialGenPos, GetSpecialCreator, RemoveSpecialGenPos,
                          AddWormHole, GetWormHoleView, SetWormHoleColor, RemoveWormHole, ClearWormWole, CreateLabel),
                         (), ())
};

}  // namespace game
