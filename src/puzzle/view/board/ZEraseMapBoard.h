#pragma once

#include "engine/render/renderers/SpriteRenderer.h"
#include "puzzle/view/anim/ZAnimationPlayer.h"
#include "puzzle/view/board/ZEraseDropDriver.h"
#include "puzzle/view/board/ZEraseInputBoard.h"
#include "puzzle/view/board/ZEraseMapGrid.h"

#include <array>

namespace engine {
class Panel;
}

namespace game {

class ZPredefinedAnim;

// The board on the screen, with a grid for each page. It is added to an instance of "Match/Dialogs/Game_Map_Board";
// what that lacks throws when it is used.
class ZEraseMapBoard : public Component {
public:
    ZEraseMapBoard();
    ~ZEraseMapBoard() override;

    // Once: the grounds of all pages, then their pieces.
    void InitMap(const std::vector<Ref<ZEraseMapData>>& pages);
    void FullFillMap(const std::vector<Ref<ZEraseMap>>& pages);

    // Fits nine by nine cells into a widget of that middle, in the world, and size.
    void FixBoardIntoRect(Vector3 centre, int width, int height);
    void SetBgSize();  // as wide as the screen
    // From 1 on the board is drawn as one thing in that order, or just above the panel, which may be null, once that
    // one's queue changes.
    void SetOrderLayer(int orderLayer, engine::Panel* topPanel);

    void SetCurrentPage(int page);
    void MoveToPage(int page, std::function<void()> callback);  // to the current page nothing happens at all
    void Wander(std::function<void()> callback);                // over all pages, and back to the first
    bool isMoving() const { return _isMoving; }

    // Of the current page.
    ZEraseMapGrid& currentMapGrid() const { return *_mapGrids.at(_currentPage); }
    ZEraseElementView* CreateElement(ZEraseElement* piece);  // or of the page on which it lies
    void ReFillElements(const ZEraseMap& map) { currentMapGrid().ReFillElements(map); }
    void ReleaseAllElement() { currentMapGrid().ReleaseAllElement(); }
    SceneObject* GetSpecialCreator(ZCoordinate cell) const;

    void ReleaseAllPages();

    // Board units count from the lower left corner of the current page. A cell stands for its middle.
    static Vector2 Coordinate2Pos(ZCoordinate cell) { return cell.ToMapPosition(); }
    static Vector2 Coordinate2Pos(float x, float y);
    Vector3 Coordinate2WordPos(ZCoordinate cell) const { return Coordinate2WordPos(cell.x, cell.y); }
    Vector3 Coordinate2WordPos(float x, float y) const;
    Vector3 World2Local(Vector3 world) const;
    bool IsWorldPosOnBoard(Vector3 world) const;
    std::array<Vector3, 4> GetMapBoardRect() const;  // its corners in the world
    Vector2 GetMapBoardCenter() const;               // in board units

    ZEraseInputBoard& input() const { return *_input; }
    ZPredefinedAnim& prefinedAnim() const;
    ZAnimationPlayer& animPlayer() const { return *_animPlayer; }
    ZEraseDropDriver& dropDriver() const { return *_dropDriver; }
    float contentScale() const { return _contentScale; }
    engine::SpriteRenderer* bgSpriteRenderer() const { return _background; }

private:
    void OnCreated() override;
    float PageStep() const;
    Ref<engine::Tween> SlideTo(float offset, float seconds) const;
    std::function<void()> ArrivalAt(int page, std::function<void()> callback);

    Weak<ZEraseInputBoard> _input;
    Ref<ZPredefinedAnim> _prefinedAnim;
    Weak<ZAnimationPlayer> _animPlayer;
    Weak<ZEraseDropDriver> _dropDriver;
    std::vector<Weak<ZEraseMapGrid>> _mapGrids;
    int _currentPage = 0;
    bool _isMoving = false;

    Weak<Transform> _content;
    Weak<engine::SpriteRenderer> _background;
    float _contentScale = 1;
    Vector3 _contentBasePos;
    Subscription _topPanelMoved;

    BOOST_DESCRIBE_CLASS(ZEraseMapBoard, (Component),
                         (InitMap, FullFillMap, FixBoardIntoRect, SetBgSize, SetCurrentPage, MoveToPage, Wander,
                          isMoving, currentMapGrid, CreateElement, ReFillElements, ReleaseAllElement, GetSpecialCreator,
                          (Vector2(ZCoordinate))Coordinate2Pos, (Vector2(float, float))Coordinate2Pos,
                          (Vector3(ZCoordinate) const)Coordinate2WordPos,
                          (Vector3(float, float) const)Coordinate2WordPos, World2Local, IsWorldPosOnBoard,
                          GetMapBoardRect, GetMapBoardCenter, input, prefinedAnim, animPlayer, dropDriver, contentScale,
                          bgSpriteRenderer),
                         (), ())
};

}  // namespace game
